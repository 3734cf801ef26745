// A list of friends from everywhere scrolls by: what their names cost this thread, also when a script comes up for the
// first time.
#include "CpuTime.h"
#include "Figure.h"
#include "platform/Files.h"
#include "platform/Picture.h"
#include "platform/Window.h"
#include "scene/Stage.h"
#include "scene/controls/Label.h"

#include <algorithm>
#include <thread>

int main()
{
    const Ref<Window> window = Window::open({.kind = Window::Options::Kind::OffScreen});
    const std::string path = ASSETS_DIR "/640x960/fonts/640x960/MossRound70";
    const auto page = readFile(path + "_texture.pix"), description = readFile(path + ".fnt");
    if (!window || !page || !description) {
        std::puts("text: no off-screen drawing or no fonts here");
        return 1;
    }
    Renderer& renderer = window->renderer();
    // Lent until the end of main(), where it is taken back before the window goes.
    BitmapFont::borrowFromDevice(&renderer);
    double start = cpuTime();
    BitmapFont::registerFont(
        "names", BitmapFont::read(create<Texture>(renderer.createTexture(*readPicture(*page))), *description));
    noGoal("text: a font read", cpuTime() - start, "ms");

    const auto stage = create<Stage>();
    std::vector<Ref<Label>> rows;
    for (int i = 0; i < 12; ++i) {
        rows.push_back(stage->addChild(create<Label>("", TextFormat{.font = "names"})));
        rows.back()->setLimits({.maxWidth = 200});
        rows.back()->setFit(1);
        rows.back()->y = i * 60;
    }
    // A new row every other frame: a list that flies.
    constexpr const char* NAMES[] = {"Łukasz Żółty", "Ольга Петрова", "Νίκος Παππάς",
                                     "محمد علي",     "דוד לוי",       "Anna Berg"};
    constexpr int FRAMES = 1000;
    std::vector<double> times;
    for (int frame = 0; frame < FRAMES; ++frame) {
        start = cpuTime();
        // There are twelve rows and six names, so a row keeps its name and only the number grows,
        // by 2 each time its turn comes. At frame 26 the turn is 13: row 1 gets the second name
        // with a 2, after a 0 at frame 2. No row is given the text that it already shows.
        if (frame % 2 == 0)
            rows[static_cast<std::size_t>(frame / 2) % rows.size()]->setText(
                NAMES[frame / 2 % std::size(NAMES)] + std::string(" ") + std::to_string(frame / 12));
        stage->enterFrame();
        renderer.begin(0);
        stage->drawFrame(renderer);
        // Taken before end() and the pause, so neither of them counts.
        times.push_back(cpuTime() - start);
        renderer.end();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    // Only frame 0 is dropped. The Cyrillic, Greek, Arabic and Hebrew names first come up in
    // frames 2 to 8 and stay in the figures.
    times.erase(times.begin()); // the driver wakes up
    std::ranges::sort(times);
    // Of the 999 times that are left, index 499 is the middle one, with as many below it as above.
    noGoal("text: a frame of the list", times[times.size() / 2], "ms");
    atMost("text: its longest frame", times.back(), "ms", 8); // half of what a frame has
    BitmapFont::borrowFromDevice(nullptr);
}
