#include "platform/Window.h"

#include "platform/SdlWindow.h"

#include <chrono>
#include <stdexcept>
#include <thread>

namespace {

class SilentWindow : public Window {
public:
    explicit SilentWindow(const Options& options) : Window(options), mRenderer(options.width, options.height) {}
    Renderer& renderer() override { return mRenderer; }

private:
    SilentRenderer mRenderer;
};

// Leaves out what the game never saw: while the machine slept, or a frame took far too long.
class GameClock : public SystemClock {
public:
    std::int64_t milliseconds() const override { return SystemClock::milliseconds() - mLeftOut; }
    void goOnFrom(std::int64_t milliseconds) { mLeftOut += this->milliseconds() - milliseconds; }

private:
    std::int64_t mLeftOut = 0;
};

GameClock& gameClock()
{
    static GameClock clock;
    return clock;
}

double seconds() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

} // namespace

Ref<Window> Window::open(const Options& options)
{
    if (options.kind == Options::Kind::Silent)
        return create<SilentWindow>(options);
    try {
        return create<SdlWindow>(options);
    } catch (const std::runtime_error&) {
        return nullptr;
    }
}

Window::Window(const Options& options) : mClock(options.clock ? *options.clock : gameClock()), mTimer(mClock) {}

bool Window::step()
{
    const Ref<Object> self = shared_from_this();
    if (mClosed)
        return false;
    if (!mStarted) {
        mStarted = true;
        dispatchEventWith(CONTEXT_CREATE);
        dispatchEventWith(RESIZE);
    }
    passOnEvents();
    mTimer.update();
    if (mClosing) {
        mClosed = true;
        hide(); // what is still to be done needs no player
        setActive(false);
        dispatchEventWith(EXITING);
        return false;
    }
    dispatchEventWith(ENTER_FRAME);
    return true;
}

void Window::setActive(bool active)
{
    if (std::exchange(mActive, active) != active)
        dispatchEventWith(active ? ACTIVATE : DEACTIVATE);
}

void Window::run()
{
    FramePacer pacer(displayRate());
    std::int64_t lastFrame = 0;
    for (bool goesOn = true; goesOn;) {
        // What the player does meanwhile is taken up at the last moment and shows in this very frame.
        std::this_thread::sleep_for(std::chrono::duration<double>(pacer.wait(seconds())));
        if (pacer.hasStalled(seconds())) // or the game would make up for it in one leap
            gameClock().goOnFrom(lastFrame);
        pacer.begin(seconds());
        lastFrame = gameClock().milliseconds();
        goesOn = step();
        pacer.end(seconds());
    }
}
