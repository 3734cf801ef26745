// Shows the scene in the window: fits the canvas to any screen, passes on what the player does, and draws each frame.
#pragma once

#include "base/Singleton.h"
#include "platform/Window.h"
#include "scene/Stage.h"
#include "scene/TextField.h"

class SceneManager : public EventDispatcher, public Singleton<SceneManager> {
public:
    // From here on the window shows the native stage, which a splash can use before there is a scene.
    void setWindow(const Ref<Window>& window);
    // In pixels of the window, over the scene.
    const Ref<Stage>& getNativeStage() const { return mNativeStage; }
    void cleanStage();

    // Starts the scene; the callback hears once that it can be used. The application's clocks must run already, so
    // that they move on before the scene is drawn.
    void init(Callback<> onReady);
    const Ref<Stage>& getSceneStage() const { return mStage; }

    // Of the view, in pixels of the window.
    int getWidth() const { return mViewport.width; }
    int getHeight() const { return mViewport.height; }
    void initViewport();
    void initScaleFactor();
    Callback<double> onContentScale; // hears how many pixels make one unit of the canvas, whenever it may have changed

    void toggleFullScreen() { mWindow->setFullScreen(!isFullScreen()); }
    bool isFullScreen() const { return mWindow->isFullScreen(); }
    void goFullScreen() { mWindow->setFullScreen(true); }

    // A phone's keyboard, for the keys that makers and testers use.
    void toggleSoftKeyboard();
    void initStats();

    // While one screen has gone and the next one is on its way, the last picture stays.
    bool mKeepsPicture = false;
    // What the player sees now; empty where nothing is drawn.
    Pixels captureScene();

    void init() override;

protected:
    void onDispose() override;

private:
    void fitView();
    void onFrame();
    void onPointer(Event& event);
    void onKey(Event& event);
    void onTextInput(Event& event);
    void onWheel(Event& event);
    void onFocusIn() { mWindow->setTextInput(true); }
    void onFocusOut() { mWindow->setTextInput(mSoftKeyboardOpen); }
    void onSuspend();
    void onResume();
    void sendLastTyped();
    void drawScene();
    void updateStats(double seconds);

    Ref<Window> mWindow;
    Ref<Stage> mNativeStage, mStage;
    PixelArea mViewport;
    std::int64_t mLastFrameTime = 0;
    bool mStopped = false;

    bool mSoftKeyboardOpen = false;
    std::u32string mTyped; // since it was opened

    Ref<TextField> mStats;
    double mStatsSeconds = 0;
    int mStatsFrames = 0;
};
