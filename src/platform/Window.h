// The window that shows the game, and all that the player does to it. Those who listen can't tell a window on a
// desktop from one that only draws into memory or draws nothing.
#pragma once

#include "base/EventDispatcher.h"
#include "platform/FramePacer.h"
#include "platform/PlatformTimer.h"
#include "platform/Renderer.h"

class Window : public EventDispatcher {
public:
    // Events without data.
    static constexpr auto ENTER_FRAME = "enterFrame"; // sixty times a second, also while the window is hidden
    static constexpr auto RESIZE = "resize"; // the size in pixels has changed; the first comes with the first frame
    static constexpr auto FULL_SCREEN = "fullScreen";       // entered or left
    static constexpr auto CONTEXT_CREATE = "contextCreate"; // drawing can begin, or begin again after a loss
    static constexpr auto DEACTIVATE = "deactivate";        // put away; also before the end
    static constexpr auto ACTIVATE = "activate";            // shown again
    static constexpr auto EXITING = "exiting";
    // Also: PointerEvent::POINTER, KeyboardEvent::KEY_DOWN and KEY_UP, and
    static constexpr auto TEXT_INPUT = "textInput"; // data: the text typed or pasted
    static constexpr auto WHEEL = "wheel";          // data: notches of the mouse's wheel, downward

    struct Options {
        enum class Kind { Visible, OffScreen, Silent } kind = Kind::Visible;
        std::string title;
        int width = 640, height = 960;
        const Clock* clock = nullptr; // none: the system's; it must outlive the window
    };
    // None when there is no display to show it on, or nothing to draw with.
    static Ref<Window> open(const Options& options);
    explicit Window(const Options& options);

    virtual Renderer& renderer() = 0;
    PixelArea size() { return renderer().size(); }
    const Clock& clock() const { return mClock; }
    PlatformTimer& timer() { return mTimer; } // its calls come before a frame

    // Passes on what has happened, then a frame. False after the end.
    bool step();
    // Steps at the right moments until the end.
    void run();
    void close() { mClosing = true; } // ends with the next step

    virtual bool isFullScreen() const { return false; }
    virtual void setFullScreen(bool) {}
    virtual void setHandCursor(bool) {}
    virtual void setTextInput(bool) {} // shows a phone's keyboard; typed text is told only meanwhile

    // Loses all pictures as a phone may do in the background; they are back with the next CONTEXT_CREATE.
    virtual void dropContext() {}
    virtual void restoreContext() { dispatchEventWith(CONTEXT_CREATE); }

protected:
    virtual void passOnEvents() {}
    virtual void hide() {}
    void setActive(bool active);                     // tells of a change
    virtual double displayRate() const { return 0; } // see FramePacer

private:
    const Clock& mClock;
    PlatformTimer mTimer;
    bool mActive = true, mStarted = false, mClosing = false, mClosed = false;
};

// A finger, or the mouse as finger 0, in pixels of the window.
class PointerEvent : public Event {
public:
    static constexpr auto POINTER = "pointer";
    enum class Phase { Hover, Began, Moved, Ended };

    PointerEvent(int id_, Phase phase_, double x_, double y_) : Event(POINTER), id(id_), phase(phase_), x(x_), y(y_) {}

    const int id;
    const Phase phase;
    const double x, y;
};
