/*
 * Keeps two stages in one window: a native stage measured in window pixels, drawn last, and a
 * scene stage measured in design units, which init(onReady) creates. setWindow subscribes to the
 * window; size changes then go to fitView, input to the scene stage, and time to onFrame. fitView
 * works out the viewport first and the scale from it, leaving the results in static fields of
 * GameSettings. mStopped, set between suspend and resume, holds back frames, pointers, wheel and
 * keys. The native stage must exist before setWindow, and the window before init(onReady).
 */
#include "framework/shell/SceneManager.h"

#include "base/Text.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/AppManager.h"
#include "platform/KeyCodeUtils.h"

namespace {

constexpr std::uint32_t WHITE = 0xFFFFFF;  // around the splash
constexpr std::uint32_t FOREST = 0x2E5339; // for the moment between two screens
constexpr double WHEEL_STEP = 90;          // design units for a notch

} // namespace

void SceneManager::init() { mNativeStage = create<Stage>(); }

void SceneManager::setWindow(const Ref<Window>& window)
{
    mWindow = window;
    const auto listen = [&](std::string_view type, auto method) {
        window->addEventListener(type, Listener(this, method));
    };
    listen(Window::ENTER_FRAME, &SceneManager::onFrame);
    listen(Window::RESIZE, &SceneManager::fitView);
    listen(Window::FULL_SCREEN, &SceneManager::fitView);
    listen(Window::CONTEXT_CREATE, &SceneManager::fitView);
    listen(Window::TEXT_INPUT, &SceneManager::onTextInput);
    listen(Window::WHEEL, &SceneManager::onWheel);
    listen(PointerEvent::POINTER, &SceneManager::onPointer);
    listen(KeyboardEvent::KEY_DOWN, &SceneManager::onKey);
    listen(KeyboardEvent::KEY_UP, &SceneManager::onKey);
    fitView();
}

void SceneManager::init(Callback<> onReady)
{
    // Again, to come after the application's clocks.
    const Listener frame(this, &SceneManager::onFrame);
    mWindow->removeEventListener(Window::ENTER_FRAME, frame);
    mWindow->addEventListener(Window::ENTER_FRAME, frame);
    AppManager::getInstance().addEventListener(Events::SUSPEND, Listener(this, &SceneManager::onSuspend));
    AppManager::getInstance().addEventListener(Events::RESUME, Listener(this, &SceneManager::onResume));

    // A second call keeps the stage that exists, but still runs onReady.
    if (!mStage) {
        mStage = create<Stage>();
        mStage->color = WHITE;
        mStage->addEventListener("focusIn", Listener(this, &SceneManager::onFocusIn));
        mStage->addEventListener("focusOut", Listener(this, &SceneManager::onFocusOut));
        // Without a scene stage onFrame leaves mLastFrameTime alone, so it is set here; otherwise
        // the first step would span all the time since the clock's zero.
        mLastFrameTime = mWindow->clock().milliseconds();
        fitView();
    }
    onReady();
    if (GameSettings::SHOW_FPS)
        initStats();
}

void SceneManager::cleanStage()
{
    // The loop runs over a copy because removing a child changes the list. The frame counter
    // stays.
    for (const Ref<DisplayObject>& each : std::vector(mNativeStage->children()))
        if (each != mStats)
            each->removeFromParent(true);
    if (mStage)
        mStage->color = FOREST;
}

void SceneManager::fitView()
{
    const PixelArea window = mWindow->size();
    mNativeStage->setView(window.width, window.height, window);
    // The order matters: initScaleFactor reads the viewport that initViewport has just set.
    initViewport();
    initScaleFactor();
}

// The background art ends somewhere: beyond it the window shows bands.
void SceneManager::initViewport()
{
    const PixelArea window = mWindow->size();
    // At least 1, so that a window without any area doesn't lead to a division by zero.
    const double width = std::max(window.width, 1), height = std::max(window.height, 1);
    // Past the widest ratio only the background's width is shown, at the scale where GAME_HEIGHT
    // fills the window. Were BG_WIDTH 2000 and GAME_HEIGHT 1000, a window of 3000 by 1000 would
    // show 2000 pixels and leave a band of 500 on each side.
    const double seenWidth = width / height > GameSettings::MAX_WIDTH_RATIO
        ? GameSettings::BG_WIDTH * height / GameSettings::GAME_HEIGHT
        : width;
    const double seenHeight = height / width > GameSettings::MAX_HEIGHT_RATIO
        ? GameSettings::BG_HEIGHT * width / GameSettings::GAME_WIDTH
        : height;
    mViewport = {static_cast<int>(std::lround((width - seenWidth) / 2)),
                 static_cast<int>(std::lround((height - seenHeight) / 2)), static_cast<int>(std::lround(seenWidth)),
                 static_cast<int>(std::lround(seenHeight))};
}

void SceneManager::initScaleFactor()
{
    const double width = std::max(mViewport.width, 1), height = std::max(mViewport.height, 1);
    // The side that is short decides the scale, so the whole game area fits and the other side
    // gains units. Were the canvas 1000 by 500 with a ratio of 2, a viewport of 1000 by 800 would
    // give scale 1, a height of 800 units and a vertical offset of 150.
    const bool narrow = width / height < GameSettings::GAME_RATIO;
    const double scale = narrow ? width / GameSettings::GAME_WIDTH : height / GameSettings::GAME_HEIGHT;
    GameSettings::sGameWidthScreen = narrow ? GameSettings::GAME_WIDTH : width / scale;
    GameSettings::sGameHeightScreen = narrow ? height / scale : GameSettings::GAME_HEIGHT;
    GameSettings::sStageOffsetX = (GameSettings::sGameWidthScreen - GameSettings::GAME_WIDTH) / 2;
    GameSettings::sStageOffsetY = (GameSettings::sGameHeightScreen - GameSettings::GAME_HEIGHT) / 2;
    if (mStage) {
        mStage->setView(GameSettings::sGameWidthScreen, GameSettings::sGameHeightScreen, mViewport);
        onContentScale(mStage->contentScale());
    }
}

void SceneManager::onFrame()
{
    // Returns before the time is taken; onResume sets mLastFrameTime anew.
    if (mStopped)
        return;
    Renderer& renderer = mWindow->renderer();
    if (mStage) {
        const std::int64_t now = mWindow->clock().milliseconds();
        const double seconds = static_cast<double>(now - std::exchange(mLastFrameTime, now)) / 1000;
        mStage->enterFrame(seconds);
        updateStats(seconds);
        mWindow->setHandCursor(mStage->isOverHandCursor());
    }
    // Leaving out both begin and end keeps the old picture. The stage has had its enterFrame by
    // then, so its time goes on meanwhile. The counter is a child of the native stage too, hence
    // the 1.
    if (mKeepsPicture && mNativeStage->numChildren() == (mStats ? 1 : 0)) // no splash, either
        return;
    drawScene();
    renderer.end();
}

void SceneManager::drawScene()
{
    Renderer& renderer = mWindow->renderer();
    // Doesn't end the picture: onFrame does that itself, while captureScene reads the pixels
    // first.
    renderer.begin(mStage ? mStage->color : WHITE);
    if (mStage)
        mStage->drawFrame(renderer);
    mNativeStage->drawFrame(renderer);
}

Pixels SceneManager::captureScene()
{
    drawScene();
    return mWindow->renderer().capture();
}

void SceneManager::onPointer(Event& event)
{
    // Indexed by the number of the pointer's phase, so the order has to match that enum.
    static constexpr TouchPhase PHASES[] = {TouchPhase::Hover, TouchPhase::Began, TouchPhase::Moved, TouchPhase::Ended};
    const auto& pointer = static_cast<const PointerEvent&>(event);
    if (mStage && !mStopped)
        mStage->touch(pointer.id, PHASES[static_cast<int>(pointer.phase)], mStage->toStage(pointer.x, pointer.y));
}

void SceneManager::onKey(Event& event)
{
    const auto& key = static_cast<const KeyboardEvent&>(event);
    if (mStage && !mStopped)
        mStage->key(key.type(), key.charCode, key.keyCode, key.shiftKey);
    constexpr int BACKSPACE = 8;
    // mTyped holds UTF-32, so one pop takes away a whole code point.
    if (mSoftKeyboardOpen && key.type() == KeyboardEvent::KEY_DOWN && key.keyCode == BACKSPACE && !mTyped.empty()) {
        mTyped.pop_back();
        sendLastTyped();
    }
}

void SceneManager::onTextInput(Event& event)
{
    if (mStage)
        mStage->dispatchEventWith(Window::TEXT_INPUT, false, event.data());
    if (mSoftKeyboardOpen) {
        mTyped += utf32(event.data().text());
        sendLastTyped();
    }
}

void SceneManager::onWheel(Event& event)
{
    if (mStage && !mStopped)
        mStage->wheel(event.data().number() * WHEEL_STEP);
}

void SceneManager::toggleSoftKeyboard()
{
    mSoftKeyboardOpen = !mSoftKeyboardOpen;
    // Cleared on opening and on closing, so each session starts without old text.
    mTyped.clear();
    mWindow->setTextInput(mSoftKeyboardOpen);
}

// Some phones tell only the text that was typed, no keys.
void SceneManager::sendLastTyped()
{
    if (!ConfigFramework::isIos() || mTyped.empty() || !mStage)
        return;
    // A negative code means that the character has no key, and nothing is sent.
    if (const int code = KeyCodeUtils::keyCodeOf(mTyped.back()); code >= 0)
        mStage->key(KeyboardEvent::KEY_UP, code, code, false);
}

void SceneManager::onSuspend()
{
    mStopped = true;
    // onPointer passes nothing on while stopped, so a finger lifted meanwhile would stay down for
    // the stage.
    if (mStage)
        mStage->cancelTouches();
}

void SceneManager::onResume()
{
    mStopped = false;
    // Otherwise the first frame would count the whole absence as one step.
    mLastFrameTime = mWindow->clock().milliseconds();
}

void SceneManager::initStats()
{
    if (mStats)
        return;
    mStats = mNativeStage->addChild(create<TextField>(0, 0, "", "1", 24, WHITE));
    mStats->setAutoSize(AutoSize::Both);
}

void SceneManager::updateStats(double seconds)
{
    mStatsSeconds += seconds;
    ++mStatsFrames;
    constexpr double PERIOD = 0.5;
    if (!mStats || mStatsSeconds < PERIOD)
        return;
    // An average over at least half a second: 31 frames in 0.51 seconds show as 61 fps.
    mStats->setText(numberText(std::round(mStatsFrames / mStatsSeconds)) + " fps, "
                    + std::to_string(mStage->drawCalls()) + " draws");
    mStatsSeconds = mStatsFrames = 0;
}

void SceneManager::onDispose()
{
    for (const Ref<Stage>& stage : {mStage, mNativeStage})
        if (stage)
            stage->dispose();
    EventDispatcher::onDispose();
}
