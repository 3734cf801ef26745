// The whole game on a device of its own, and the hand that holds it: starts it, lets time pass, finds what can be
// touched on the screen, and touches it. A finger knows nothing but places: what lies over a button keeps it away.
#pragma once

#include "app/Mossbud.h"
#include "platform/SilentDevice.h"
#include "platform/SilentSoundDevice.h"
#include "scene/Geometry.h"

class Hand {
public:
    Hand(ManualClock& clock, HttpClient& servers) : mClock(clock), mServers(servers) {}
    ~Hand() { end(); }

    // Set before the start.
    std::filesystem::path assets; // none: everything but the tables has a stand-in
    Switches switches;

    // What the game has stored outlives its end.
    void start();
    void end(); // as a phone ends it, without a word
    bool isPlaying() const { return mGame != nullptr; }
    bool hasLeft() const { return mHasLeft; } // by the game's own question

    void pass(int frames, int milliseconds = 17);
    std::function<void()> onFrame; // behind each of them

    static const Value& table(const std::string& name); // that the game ships with: "levels.json"

    // In pixels of the window.
    void touch(PointerEvent::Phase phase, Point where);
    void tap(Point where);
    void drag(Point from, Point to);
    bool pressBack(); // the phone's key; whether the game took it

    // What can be pressed, by its id or as "nameless", and a point where a finger meets it.
    struct Thing {
        std::string id;
        Point where;
    };
    std::vector<Thing> findThings() const; // the topmost last
    Thing findThing(Point where) const;    // without an id where there is none

    SilentDevice device;
    LocalStorage storage;
    Ref<Window> window;

private:
    void waitForDisk();

    ManualClock& mClock;
    HttpClient& mServers;
    Worker mWorker;
    std::optional<SilentSoundDevice> mSound; // music without an end would outlive the game in it
    Ref<Mossbud> mGame;
    int mFrames = 0;
    bool mHasLeft = false;
};
