/*
 * Two parts run without a real display: the pacer is fed invented times in seconds, and the window
 * is fed events through SDL's own queue. Listeners write what reaches them into one list, so the
 * window tests compare both what arrives and in which order, with step() as the call that empties
 * the queue and then draws a frame. The remaining tests take something away, the video driver or
 * the graphics context, and look at what is left afterwards.
 */
#include "Canvas.h"

#include "platform/KeyCodeUtils.h"
#include "platform/KeyboardEvent.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include <cmath>

// Frames begin as often as they should, on displays that make each of them wait for their own beat and on none.
TEST(FramePacer, HoldsSixtyFramesOnEveryDisplay)
{
    for (const double rate : {0.0, 59.94, 60.0, 60.2, 75.0, 90.0, 119.9, 120.0, 144.0, 240.0}) {
        FramePacer pacer(rate);
        constexpr double SECONDS = 60, DRAWING = 0.002;
        double now = 0, longest = 0, last = 0;
        int frames = 0;
        // A round asks how long to hold off, begins a frame, spends 2 ms drawing and then waits
        // for the display. At 120 Hz a frame begun at 0 is drawn at 0.002 and let go at the next
        // beat, 0.0083, so the display alone would give 120 frames and the pacer has to hold back
        // the rest.
        while (now < SECONDS) {
            now += pacer.wait(now);
            pacer.begin(now);
            longest = std::max(longest, now - last);
            last = now;
            ++frames;
            now += DRAWING;
            // A rate of 0 stands for a display that makes nobody wait; there the frame ends as
            // soon as it is drawn.
            if (rate > 0)
                now = std::ceil(now * rate) / rate;
            pacer.end(now);
        }
        EXPECT_NEAR(frames / SECONDS, 60, 0.5) << rate;
        // One missed beat at 60 Hz would put 33 ms between two beginnings, so this limit catches a
        // single one, which the average above would hide.
        EXPECT_LT(longest, 0.0251) << rate;
    }
}

TEST(FramePacer, KnowsWhenTheProgramStoodStill)
{
    FramePacer pacer;
    EXPECT_FALSE(pacer.hasStalled(100)); // it has only begun
    pacer.begin(100);
    EXPECT_FALSE(pacer.hasStalled(101)); // a slow frame
    EXPECT_TRUE(pacer.hasStalled(110));
    // The time is measured from the latest begin(), so the long gap before it no longer counts.
    pacer.begin(110);
    EXPECT_FALSE(pacer.hasStalled(110.02));
}

TEST(Window, PassesOnEveryEventInOrder)
{
    Canvas canvas;
    Window& window = canvas.window();
    std::vector<std::string> heard;
    const auto hear = [&](std::string_view type, auto describe) {
        window.addEventListener(type, Listener([&heard, describe](Event& event) { heard.push_back(describe(event)); }));
    };
    for (const char* type :
         {Window::RESIZE, Window::ACTIVATE, Window::DEACTIVATE, Window::ENTER_FRAME, Window::EXITING})
        hear(type, [](Event& event) { return event.type(); });
    hear(Window::TEXT_INPUT, [](Event& event) { return "text " + event.data().text(); });
    hear(PointerEvent::POINTER, [](Event& event) {
        // The phase is used as an index into the letters, so the order of the enumeration matters:
        // 1 is b, 2 is m, 3 is e.
        const auto& pointer = static_cast<PointerEvent&>(event);
        return std::to_string(pointer.id) + " " + std::string("hbme")[static_cast<std::size_t>(pointer.phase)] + " "
            + std::to_string(std::lround(pointer.x)) + "," + std::to_string(std::lround(pointer.y));
    });
    hear(KeyboardEvent::KEY_DOWN,
         [](Event& event) { return "key " + std::to_string(static_cast<KeyboardEvent&>(event).keyCode); });

    const auto push = [](SDL_Event event) { SDL_PushEvent(&event); };
    const auto finger = [&](std::uint32_t type, int id, float x, float y) {
        SDL_Event event{.type = type};
        // SDL gives a finger's place as a share of the window: 0.25 and 0.5 of 640 by 960 become
        // 160,480.
        event.tfinger.fingerId = id;
        event.tfinger.x = x;
        event.tfinger.y = y;
        push(event);
    };
    const auto tellWindow = [&](SDL_WindowEventID id) {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = static_cast<std::uint8_t>(id);
        push(event);
    };
    const auto key = [&](SDL_Keycode code) {
        SDL_Event event{.type = SDL_KEYDOWN};
        event.key.keysym.sym = code;
        push(event);
    };

    window.step(); // what the window tells of its own opening
    heard.clear();
    finger(SDL_FINGERDOWN, 70, 0.5F, 0.5F);
    finger(SDL_FINGERDOWN, 80, 0.25F, 0.5F);
    for (const float x : {0.55F, 0.6F, 0.65F})
        finger(SDL_FINGERMOTION, 70, x, 0.5F);
    finger(SDL_FINGERUP, 70, 0.65F, 0.5F);
    // Finger 70 has gone, so its number 1 is free again and goes to finger 90, while finger 80
    // keeps 2.
    finger(SDL_FINGERDOWN, 90, 0.1F, 0.1F);
    key(SDLK_ESCAPE);
    key(SDLK_c);
    key(SDLK_LEFTBRACKET);
    window.step();
    EXPECT_EQ(heard,
              (std::vector<std::string>{"1 b 320,480", "2 b 160,480", "1 m 352,480", "1 m 384,480", "1 m 416,480",
                                        "1 e 416,480", "1 b 64,96", "key " + std::to_string(KeyCodeUtils::BACK),
                                        "key 67", "key 219", "enterFrame"}));

    heard.clear();
    // Losing the focus and being minimized are two events from the system but one "deactivate" for
    // the listeners.
    tellWindow(SDL_WINDOWEVENT_FOCUS_LOST);
    tellWindow(SDL_WINDOWEVENT_MINIMIZED);
    window.step();
    tellWindow(SDL_WINDOWEVENT_RESTORED);
    window.step();
    push({.type = SDL_QUIT});
    EXPECT_FALSE(window.step());
    // A second step after the end still says no, and "exiting" isn't sent again.
    EXPECT_FALSE(window.step());
    EXPECT_EQ(
        heard,
        (std::vector<std::string>{"deactivate", "enterFrame", "activate", "enterFrame", "deactivate", "exiting"}));
}

TEST(Window, LeavesNothingBehindWhenThereIsNothingToDrawWith)
{
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    EXPECT_FALSE(Window::open({}));
    // A failed open() has to shut down the video part that it started, or it would stay on for the
    // tests that follow.
    EXPECT_EQ(SDL_WasInit(SDL_INIT_VIDEO), 0U);
    unsetenv("SDL_VIDEODRIVER");
}

TEST(Renderer, APictureThatHasChangedOnTheDiskIsNotDrawn)
{
    Canvas canvas;
    const auto picture = [](int size) {
        return Pixels{size, size, std::vector<std::uint32_t>(static_cast<std::size_t>(size * size), 0xFFFFFFFF)};
    };
    // The function is asked for the picture again when the context was lost. It answers with 2 by
    // 2 pixels instead of 64 by 64.
    const auto texture = canvas.renderer().createTexture(picture(64), [&] { return picture(2); });
    const auto draw = [&] {
        const Vertex corners[] = {
            {0, 0, 255, 255, 255, 255, 0, 0}, {9, 0, 255, 255, 255, 255, 1, 0}, {0, 9, 255, 255, 255, 255, 0, 1}};
        const int indices[] = {0, 1, 2};
        canvas.renderer().begin(0);
        canvas.renderer().draw(texture.get(), {}, corners, indices);
    };
    draw(); // it reaches the graphics processor, and the copy goes
    canvas.renderer().end();
    canvas.window().dropContext();
    canvas.window().restoreContext();
    draw();
    // The mask leaves out the alpha. A drawn triangle would be white here, so 0 means that only
    // the ground given to begin() is seen.
    EXPECT_EQ(canvas.renderer().capture().colors.at(0) & 0xFFFFFF, 0U);
}
