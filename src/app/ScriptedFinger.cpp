/*
 * Presses the listed buttons one after the other by sending touches to the window. On each frame
 * mFramesDown decides: at 0, aim() looks for the first button of the list, and above 0, hold()
 * keeps the finger down. A button is pressed only when it was found in the same place in two looks
 * in a row, so one that still moves is left alone. Nothing happens until there is a scene stage,
 * and a button that never shows up holds back those behind it.
 */
#include "app/ScriptedFinger.h"

#include "base/Log.h"
#include "framework/graphics/KSControlButton.h"
#include "framework/shell/SceneManager.h"

namespace {

// In a row that has a button, only that reacts.
const DisplayObject& whatToPress(const DisplayObject& button)
{
    if (const auto* row = dynamic_cast<const KSRow*>(&button))
        for (const Ref<DisplayObject>& child : row->children())
            if (dynamic_cast<const PushButton*>(child.get()))
                return *child;
    return button;
}

// None where it isn't, or where something lies over it.
std::optional<Point> findButton(const DisplayObject& object, const std::string& id)
{
    Stage& stage = *SceneManager::getInstance().getSceneStage();
    const auto* button = dynamic_cast<const ButtonId*>(&object);
    if (button && button->getId() == id) {
        const DisplayObject& pressed = whatToPress(object);
        const Rectangle bounds = pressed.bounds(nullptr);
        const Point middle{bounds.x + bounds.width / 2, bounds.y + bounds.height / 2};
        // The touch may land on something inside the button, such as its label, so the way up
        // through the parents decides. If it doesn't lead to the button, something else lies on
        // top.
        for (const DisplayObject* hit = stage.hitTest(middle); hit; hit = hit->parent())
            if (hit == &pressed)
                return middle;
    }
    if (const auto* container = dynamic_cast<const Container*>(&object))
        for (const Ref<DisplayObject>& child : container->children())
            if (const auto found = findButton(*child, id))
                return found;
    return std::nullopt;
}

// From the stage's units to the window's: with a viewport at 40 and a scale of 1.5, 100 becomes
// 190.
Point toWindow(Point place)
{
    const Stage& stage = *SceneManager::getInstance().getSceneStage();
    return {stage.viewport().x + place.x * stage.contentScale(), stage.viewport().y + place.y * stage.contentScale()};
}

} // namespace

void ScriptedFinger::init()
{
    mWindow->addEventListener(Window::ENTER_FRAME, Listener(this, &ScriptedFinger::onFrame));
}

void ScriptedFinger::onFrame()
{
    if (mFramesDown > 0)
        hold();
    else if (!mButtons.empty() && SceneManager::getInstance().getSceneStage())
        aim();
}

void ScriptedFinger::aim()
{
    const auto place = findButton(*SceneManager::getInstance().getSceneStage(), mButtons.front());
    // mPlace still holds what the last look found.
    const bool standsStill = place && mPlace == *place;
    mPlace = place;
    if (!standsStill)
        return;
    trace("Pressed:", mButtons.front());
    mButtons.pop_front();
    mFramesDown = 1;
    touch(PointerEvent::Phase::Began);
}

void ScriptedFinger::hold()
{
    constexpr int PRESS = 6; // frames, as a quick finger does it
    // aim() set 1, so the count reaches 7 and the finger lifts six frames after it came down.
    if (++mFramesDown <= PRESS)
        return;
    mFramesDown = 0;
    touch(PointerEvent::Phase::Ended);
}

void ScriptedFinger::touch(PointerEvent::Phase phase)
{
    // aim() doesn't run while the finger is down, so Began and Ended go to the same place.
    const Point place = toWindow(*mPlace);
    PointerEvent event(0, phase, place.x, place.y);
    mWindow->dispatchEvent(event);
}
