#include "app/Mossbud.h"
#include "app/tables/RemoteConfigs.h"
#include "base/Log.h"
#include "platform/CurlHttpClient.h"
#include "platform/Files.h"
#include "platform/SystemDevice.h"

namespace {

// An installed game has its assets beside it, a built one in the folder above. Empty where there are none.
std::filesystem::path findAssets(const std::filesystem::path& program)
{
    for (const std::filesystem::path& folder : {program / "assets", program / "../assets"})
        if (std::filesystem::exists(folder / "res"))
            return folder;
    return {};
}

// Whoever started the game by a click sees no terminal.
int giveUp(const std::string& reason)
{
    trace(reason);
    SystemDevice::showMessage("Mossbud", reason);
    return 1;
}

} // namespace

int main(int count, char** arguments)
{
    RemoteConfigs::registerAll(); // the switches name settings
    Switches switches;
    if (const std::string problem = switches.read({arguments + 1, arguments + count}); !problem.empty()) {
        trace(problem);
        return 2;
    }
    SystemDevice device("mossbud");
    const std::filesystem::path assets = findAssets(device.programFolder());
    if (assets.empty())
        return giveUp("The game's pictures and sounds are missing: there is no folder \"assets\" beside the program.");
    const std::filesystem::path dataFolder = device.dataFolder();
    if (!lockFolder(dataFolder)) // each would overwrite what the other has won
        return giveUp("The game is running already.");
    Mossbud::Splash splash = Mossbud::readSplash(assets);
    LocalStorage storage(dataFolder);
    CurlHttpClient http;
    Worker worker(2);
    const Ref<Window> window = Window::open({.title = "Mossbud"});
    if (!window)
        return giveUp("There is no display to show the game on.");
    const auto sound = SoundDevice::open(window->clock());
    const Callback<const std::string&> endGame = [&window](const std::string& reason) {
        giveUp(reason);
        window->close();
    };
    const auto game = create<Mossbud>(
        Mossbud::Machine{window, device, storage, http, worker, *sound, assets, std::move(splash), switches, endGame});
    window->run();
    game->sendLast();
    game->dispose();
    return storage.flush() ? 0 : 1;
}
