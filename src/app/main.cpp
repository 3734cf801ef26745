#include "app/Mossbud.h"
#include "app/tables/RemoteConfigs.h"
#include "base/Log.h"
#include "metagame/profile/ProfileMossbud.h"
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
void tell(const std::string& message)
{
    trace(message);
    SystemDevice::showMessage("Mossbud", message);
}

int giveUp(const std::string& reason)
{
    tell(reason);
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
    constexpr std::chrono::seconds LONGEST_END(3); // one that was just closed may still be talking to its servers
    if (!lockFolder(dataFolder, LONGEST_END))      // each would overwrite what the other has won
        return giveUp("The game is running already.");
    Mossbud::Splash splash = Mossbud::readSplash(assets);
    const bool keepsProgress = isWritable(dataFolder);
    LocalStorage storage(dataFolder, !keepsProgress);
    if (!storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).isReadable())
        return giveUp("Your saved game can't be read.\nIt was left as it is: try again later, or see to the files in\n"
                      + dataFolder.string());
    if (!keepsProgress)
        tell("There is no place to save your progress:\nthe game will forget it when it ends.\n"
             "Files can't be written in "
             + (dataFolder.empty() ? "your home folder" : dataFolder.string()));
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
    return storage.flush() ? 0 : giveUp("Your latest progress could not be saved. Is the disk full?");
}
