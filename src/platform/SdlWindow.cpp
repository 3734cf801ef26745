/*
 * Opens an SDL window with a renderer on it and turns SDL's events into those of the game.
 * passOnEvents() empties SDL's queue, and the passOn() methods sort what comes into window
 * changes, keys, text and pointers. Mouse and fingers both reach point() as parts of the window,
 * where they become pixels of the render target; the mouse has number 0, fingers count from 1.
 */
#include "platform/SdlWindow.h"

#include "platform/KeyCodeUtils.h"
#include "platform/KeyboardEvent.h"

#include <SDL.h>

#include <algorithm>
#include <stdexcept>

namespace {

struct KeyName {
    SDL_Keycode key;
    int code;
};
constexpr KeyName OTHER_KEYS[] = {
    {SDLK_AC_BACK, KeyCodeUtils::BACK},
    {SDLK_ESCAPE, KeyCodeUtils::BACK},
    {SDLK_DELETE, 46},
    {SDLK_INSERT, 45},
    {SDLK_PAGEUP, 33},
    {SDLK_PAGEDOWN, 34},
    {SDLK_END, 35},
    {SDLK_HOME, 36},
    {SDLK_LEFT, 37},
    {SDLK_UP, 38},
    {SDLK_RIGHT, 39},
    {SDLK_DOWN, 40},
    {SDLK_LSHIFT, 16},
    {SDLK_RSHIFT, 16},
    {SDLK_LCTRL, 17},
    {SDLK_RCTRL, 17},
    {SDLK_KP_ENTER, 13},
};

// None for keys that the game has no code for.
std::optional<int> codeOf(SDL_Keycode key)
{
    // The table comes first, as Escape and Delete also have SDL codes below 128 and would go to
    // keyCodeOf().
    for (const KeyName& each : OTHER_KEYS)
        if (each.key == key)
            return each.code;
    // F5 gives 112 + 4 = 116.
    if (key >= SDLK_F1 && key <= SDLK_F12)
        return 112 + key - SDLK_F1;
    // SDL numbers the keypad from 1 to 9 and then 0, so 0 stands outside the range below.
    if (key == SDLK_KP_0)
        return 96;
    if (key >= SDLK_KP_1 && key <= SDLK_KP_9)
        return 97 + key - SDLK_KP_1;
    const int code = key > 0 && key < 128 ? KeyCodeUtils::keyCodeOf(static_cast<char32_t>(key)) : -1;
    return code >= 0 ? std::optional(code) : std::nullopt;
}

// As large as asked for, or as the desktop has room for in the same shape.
SDL_Point fitDesktop(int width, int height)
{
    constexpr int TITLE_BAR = 40;
    SDL_Rect desktop;
    if (SDL_GetDisplayUsableBounds(0, &desktop) != 0)
        return {width, height};
    // Never enlarges. For 640 by 960 on a desktop of 1920 by 760 the height decides: 720 / 960 =
    // 0.75, so 480 by 720.
    const double scale =
        std::min({1.0, static_cast<double>(desktop.w) / width, static_cast<double>(desktop.h - TITLE_BAR) / height});
    return {static_cast<int>(width * scale), static_cast<int>(height * scale)};
}

} // namespace

SdlWindow::SdlWindow(const Options& options) : Window(options)
{
    // The mouse is a finger of its own, and fingers are no mouse.
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    // Asked for outright, because SDL leaves batching off when a render driver is named, as it is
    // for off-screen windows.
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait PortraitUpsideDown");
    // Makes Android's back button arrive as a key, which codeOf() knows, instead of leaving the
    // app.
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");

    const bool offScreen = options.kind == Options::Kind::OffScreen;
    // Hints hold for the whole process, so those of an earlier off-screen window are taken back.
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    SDL_ResetHint(SDL_HINT_RENDER_DRIVER);
    if (offScreen) {
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
        SDL_SetHintWithPriority(SDL_HINT_RENDER_DRIVER, "opengles2", SDL_HINT_OVERRIDE);
    }
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(std::string("no display: ") + SDL_GetError());
    const SDL_Point size =
        offScreen ? SDL_Point{options.width, options.height} : fitDesktop(options.width, options.height);
    mWindow.reset(SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x,
                                   size.y, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
    if (!mWindow) {
        // Copied before the display closes, which may change SDL's error. Closer doesn't run for a
        // null window, so the display is closed by hand.
        const std::string reason = SDL_GetError();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error("no window: " + reason);
    }
    mRenderer = std::make_unique<SdlRenderer>(mWindow.get());
    // SDL may begin with text input on; here it waits for setTextInput().
    SDL_StopTextInput();
}

// Undoes SDL_InitSubSystem() too, after the window. The renderer is declared later than the window
// in the class, so it is gone by then.
void SdlWindow::Closer::operator()(SDL_Window* window) const
{
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

double SdlWindow::displayRate() const
{
    SDL_DisplayMode mode;
    // Without vertical sync the rate says nothing about the pace of frames, so it counts as
    // unknown: 0.
    const bool known = mRenderer->waitsForDisplay()
        && SDL_GetCurrentDisplayMode(std::max(0, SDL_GetWindowDisplayIndex(mWindow.get())), &mode) == 0;
    return known ? mode.refresh_rate : 0;
}

// The desktop mode that setFullScreen() asks for contains this bit.
bool SdlWindow::isFullScreen() const { return (SDL_GetWindowFlags(mWindow.get()) & SDL_WINDOW_FULLSCREEN) != 0; }

void SdlWindow::setFullScreen(bool fullScreen)
{
    if (fullScreen != isFullScreen()
        && SDL_SetWindowFullscreen(mWindow.get(), fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0) == 0)
        dispatchEventWith(FULL_SCREEN);
}

void SdlWindow::setHandCursor(bool hand)
{
    if (std::exchange(mHandCursor, hand) == hand)
        return;
    if (!mHand)
        mHand = SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_HAND);
    SDL_SetCursor(hand && mHand ? mHand : SDL_GetDefaultCursor());
}

void SdlWindow::setTextInput(bool active) { active ? SDL_StartTextInput() : SDL_StopTextInput(); }

void SdlWindow::restoreContext()
{
    mRenderer->restore();
    Window::restoreContext();
}

void SdlWindow::hide() { SDL_HideWindow(mWindow.get()); }

void SdlWindow::passOnEvents()
{
    SDL_Event event;
    while (SDL_PollEvent(&event))
        passOn(event);
}

void SdlWindow::passOn(const SDL_Event& event)
{
    using enum PointerEvent::Phase;
    switch (event.type) {
    case SDL_QUIT:
        return close();
    case SDL_WINDOWEVENT:
        return passOn(event.window);
    case SDL_RENDER_DEVICE_RESET:
    case SDL_RENDER_TARGETS_RESET: // halved pictures are gone
        return restoreContext();
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        return passOn(event.key);
    case SDL_TEXTINPUT:
        return dispatchEventWith(TEXT_INPUT, false, event.text.text);
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT) {
            mMouseDown = event.type == SDL_MOUSEBUTTONDOWN;
            pointMouse(mMouseDown ? Began : Ended, event.button.x, event.button.y);
        }
        return;
    case SDL_MOUSEMOTION:
        return pointMouse(mMouseDown ? Moved : Hover, event.motion.x, event.motion.y);
    case SDL_MOUSEWHEEL:
        // SDL counts turning away from the user as positive; listeners get it the other way round.
        return dispatchEventWith(WHEEL, false, -event.wheel.preciseY);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
        const int id = fingerId(event.tfinger.fingerId);
        point(id,
              event.type == SDL_FINGERDOWN     ? Began
                  : event.type == SDL_FINGERUP ? Ended
                                               : Moved,
              event.tfinger.x, event.tfinger.y);
        // Freed only after the event has gone out, so that no finger gets the number while it is
        // handled.
        if (event.type == SDL_FINGERUP)
            mFingers[static_cast<std::size_t>(id - 1)] = -1;
        return;
    }
    default:
        return;
    }
}

void SdlWindow::passOn(const SDL_WindowEvent& event)
{
    switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        return dispatchEventWith(RESIZE);
    case SDL_WINDOWEVENT_MINIMIZED:
        return setActive(false);
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_RESTORED:
        return setActive(true);
    case SDL_WINDOWEVENT_LEAVE:
        // Moves the pointer out of the window, so that nothing stays hovered; a drag goes on
        // undisturbed.
        if (!mMouseDown)
            point(0, PointerEvent::Phase::Hover, -1, -1);
        return;
    default:
        return;
    }
}

void SdlWindow::passOn(const SDL_KeyboardEvent& event)
{
    // Ctrl+V or Cmd+V sends the clipboard as text and no KEY_DOWN; without text input it is a key
    // like others.
    if (event.type == SDL_KEYDOWN && event.keysym.sym == SDLK_v && (event.keysym.mod & (KMOD_CTRL | KMOD_GUI)) != 0
        && SDL_IsTextInputActive())
        return paste();
    const std::optional<int> code = codeOf(event.keysym.sym);
    if (!code)
        return;
    const bool shift = (event.keysym.mod & KMOD_SHIFT) != 0;
    const int character = event.keysym.sym < 128 ? event.keysym.sym : 0;
    // SDL's key codes ignore Shift, so letters are made capital here: a is 97 - 97 + 65 = 65.
    // Shift+1 stays 1.
    const bool isLetter = character >= 'a' && character <= 'z';
    KeyboardEvent key(event.type == SDL_KEYDOWN ? KeyboardEvent::KEY_DOWN : KeyboardEvent::KEY_UP,
                      shift && isLetter ? character - 'a' + 'A' : character, *code, shift);
    dispatchEvent(key);
}

void SdlWindow::paste()
{
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    dispatchEventWith(TEXT_INPUT, false, text ? text.get() : "");
}

void SdlWindow::pointMouse(PointerEvent::Phase phase, int x, int y)
{
    int width = 0, height = 0;
    // The mouse comes in window units, which can be larger than pixels: 320 of 640 is 0.5, and on
    // 1280 pixels point() makes it 640.
    SDL_GetWindowSize(mWindow.get(), &width, &height);
    point(0, phase, static_cast<double>(x) / std::max(width, 1), static_cast<double>(y) / std::max(height, 1));
}

void SdlWindow::point(int id, PointerEvent::Phase phase, double x, double y)
{
    const PixelArea size = mRenderer->size();
    PointerEvent event(id, phase, x * size.width, y * size.height);
    dispatchEvent(event);
}

// The lowest number that no other finger has; the mouse is 0.
int SdlWindow::fingerId(std::int64_t finger)
{
    // A known finger keeps its place. With 7 and 9 down, 7 is number 1; when it lifts, its place
    // is free and a new finger 12 becomes 1 while 9 stays 2.
    auto place = std::ranges::find(mFingers, finger);
    if (place == mFingers.end())
        place = std::ranges::find(mFingers, -1);
    if (place == mFingers.end())
        place = mFingers.insert(place, finger);
    *place = finger;
    return static_cast<int>(place - mFingers.begin()) + 1;
}
