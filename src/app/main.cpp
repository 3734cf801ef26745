/*
 * Puts together what the game runs on, hands it over as one Machine and runs the window until it
 * closes. Each step that can fail is checked before the next, and a failure ends the program
 * through giveUp with 1, or with 2 for bad switches. The folder is locked before the save is
 * opened, and the game is created last, so it goes first when main ends and what it uses outlives
 * it.
 */
#include "app/Mossbud.h"
#include "app/tables/RemoteConfigs.h"
#include "base/Log.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/utils/KSString.h"
#include "metagame/profile/ProfileMossbud.h"
#include "platform/CurlHttpClient.h"
#include "platform/Files.h"
#include "platform/SystemDevice.h"

namespace {

// An installed game has its assets beside it, a built one in the folder above. Empty where there are none.
std::filesystem::path findAssets(const std::filesystem::path& program)
{
    // The folder beside the program wins. An assets folder without res in it is passed over.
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

std::string text(int id) { return AssetManager::getTextFromId(id); }

int giveUp(int reasonId, const std::string& folder = {})
{
    tell(KSString::format(text(reasonId), folder));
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
        return giveUp(TextIds::ALL_START_NO_ASSETS);
    const std::filesystem::path dataFolder = device.dataFolder();
    constexpr std::chrono::seconds LONGEST_END(3); // one that was just closed may still be talking to its servers
    if (!lockFolder(dataFolder, LONGEST_END))      // each would overwrite what the other has won
        return giveUp(TextIds::ALL_START_RUNS_ALREADY);
    Mossbud::Splash splash = Mossbud::readSplash(assets);
    const bool keepsProgress = isWritable(dataFolder);
    LocalStorage storage(dataFolder, !keepsProgress);
    // Giving up here, before a game exists, keeps a new game from being saved over the unreadable
    // one.
    if (!storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).isReadable())
        return giveUp(TextIds::ALL_START_SAVE_UNREADABLE, dataFolder.string());
    // A folder that can't be written to doesn't stop the game: the storage was told so above, and
    // the player learns that progress won't last.
    if (!keepsProgress)
        tell(KSString::format(text(TextIds::ALL_START_NO_PLACE_TO_SAVE),
                              dataFolder.empty() ? text(TextIds::ALL_START_HOME_FOLDER) : dataFolder.string()));
    CurlHttpClient http;
    Worker worker(2);
    const Ref<Window> window = Window::open({.title = "Mossbud"});
    if (!window)
        return giveUp(TextIds::ALL_START_NO_DISPLAY);
    const auto sound = SoundDevice::open(window->clock());
    // Closing the window makes run() return, so an end by error also passes through the last
    // sending and the flush below.
    const Callback<const std::string&> endGame = [&window](const std::string& reason) {
        tell(reason);
        window->close();
    };
    const auto game = create<Mossbud>(
        Mossbud::Machine{window, device, storage, http, worker, *sound, assets, std::move(splash), switches, endGame});
    window->run();
    game->sendLast();
    game->dispose();
    // The flush follows dispose, so that what the game stores while ending is written as well. If
    // it fails, the exit code is 1.
    return storage.flush() ? 0 : giveUp(TextIds::ALL_END_UNSAVED);
}
