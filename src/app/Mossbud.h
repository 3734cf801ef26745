// Puts the game together on the machine that it is given, and takes it from the first frame to the first screen.
#pragma once

#include "app/Switches.h"
#include "platform/HostDevice.h"
#include "platform/HttpClient.h"
#include "platform/LocalStorage.h"
#include "platform/NativeExtensions.h"
#include "platform/SoundDevice.h"
#include "platform/Window.h"
#include "platform/Worker.h"

#include <future>

class Mossbud : public Object {
public:
    // Read while the window opens, which takes as long.
    using Splash = std::future<std::optional<Pixels>>;
    static Splash readSplash(const std::filesystem::path& assets);

    struct Machine {
        Ref<Window> window;
        HostDevice& device;
        LocalStorage& storage;
        HttpClient& http;
        Worker& worker;
        SoundDevice& sound;
        std::filesystem::path assets; // empty: everything has a stand-in
        Splash splash;
        Switches switches{};
        Callback<const std::string&> giveUp{}; // tells the player without the game's own means, and ends it
        NativeExtensions extensions{};         // a desktop has none
    };
    explicit Mossbud(Machine machine) : mMachine(std::move(machine)) {}
    void init() override;

    // After the window has closed: what is still to be sent leaves, unless that takes too long.
    void sendLast();

    // Hears the name of each step when it is done, for measuring.
    Callback<const std::string&> onStep;

protected:
    void onDispose() override;

private:
    void onFirstSize();
    void showSplash();

    void start();
    void readAndSetConfigs();
    void initServices();
    void initStateManager();
    void initErrorHandler();
    void initVersion();
    void initSwrve();
    void initAnalytics();
    void initAppManager();
    void initProfile();
    void initTables();
    void startExtensions();
    void onNotificationToken(const std::string& token);
    void initScene();
    void onSceneReady();
    void finish();

    // Some services take their time to start. The first screen waits for all that are counted.
    void startExtension(const std::string& name, std::function<void()> start);

    void onFrame();

    Machine mMachine;
    Ref<class BackendGameService> mServer;
    Ref<class ScriptedFinger> mFinger;
    Ref<class AutoTestRun> mAutoTestRun;
    int mExtCount = 0; // extensions that are still starting
    bool mSceneReady = false, mFinished = false;
};
