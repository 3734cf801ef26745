// A window of the operating system, or one that is drawn into memory.
#pragma once

#include "platform/SdlRenderer.h"
#include "platform/Window.h"

struct SDL_Cursor;
union SDL_Event;
struct SDL_KeyboardEvent;
struct SDL_WindowEvent;

class SdlWindow : public Window {
public:
    explicit SdlWindow(const Options& options); // throws when it can't be opened

    Renderer& renderer() override { return *mRenderer; }
    bool isFullScreen() const override;
    void setFullScreen(bool fullScreen) override;
    void setHandCursor(bool hand) override;
    void setTextInput(bool active) override;
    void dropContext() override { mRenderer->drop(); }
    void restoreContext() override;

protected:
    void passOnEvents() override;
    void hide() override;
    double displayRate() const override;

private:
    void passOn(const SDL_Event& event);
    void passOn(const SDL_WindowEvent& event);
    void passOn(const SDL_KeyboardEvent& event);
    void paste();
    void point(int id, PointerEvent::Phase phase, double x, double y); // in parts of the window
    void pointMouse(PointerEvent::Phase phase, int x, int y);
    int fingerId(std::int64_t finger);

    struct Closer { // of the window, and of the display with it
        void operator()(SDL_Window* window) const;
    };
    std::unique_ptr<SDL_Window, Closer> mWindow;
    std::unique_ptr<SdlRenderer> mRenderer;
    std::vector<std::int64_t> mFingers; // those that touch; a free place is -1
    SDL_Cursor* mHand = nullptr;        // belongs to the display
    bool mHandCursor = false, mMouseDown = false;
};
