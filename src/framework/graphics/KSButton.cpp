/*
 * Turns touches into one of four looks and into events. onTouch asks the press tracker for its
 * state and outcome, show swaps the picture and starts or ends the wait for the hint, and the
 * events go out after that. The current state, the picture table and the rested time are shared by
 * these steps. A disabled button ignores touches until it is enabled again.
 */
#include "framework/graphics/KSButton.h"

#include "scene/Stage.h"

#include <algorithm>

namespace {

constexpr double DISABLED_ALPHA = 0.5;
constexpr double GENERIC_POPUP_TEXT_MAX_WIDTH = 550;
const TextFormat CALLOUT_FORMAT = {.font = "2", .color = 0x311644, .align = HAlign::Center}; // the medium font, in ink

Rectangle grown(const Rectangle& area, double by)
{
    return {area.x - by, area.y - by, area.width + 2 * by, area.height + 2 * by};
}

} // namespace

KSButton::KSButton(std::string id, Ref<Texture> up, std::string text, Ref<Texture> down, Ref<Texture> over,
                   Ref<Texture> disabled)
    : ButtonId(std::move(id)), mDisabledAlpha(disabled ? 1 : DISABLED_ALPHA), mBackground(create<Image>(up)),
      mText(create<TextField>(mBackground->width(), mBackground->height(), std::move(text)))
{
    mTextures[UP_STATE] = up;
    mTextures[DOWN_STATE] = down ? down : up;
    // This reads the entry filled just above, so down must be settled first.
    mTextures[OVER_STATE] = over ? over : mTextures[DOWN_STATE];
    mTextures[DISABLED_STATE] = disabled ? disabled : up;
    handCursor = true;
}

void KSButton::init()
{
    addChild(mContents);
    mContents->addChild(mBackground);
    mContents->addChild(mText);
    addEventListener(TouchEvent::TOUCH, Listener(this, &KSButton::onTouch));
    addEventListener(Stage::REMOVED_FROM_STAGE, Listener(this, &KSButton::onRemoved));
}

void KSButton::setTexture(State state, Ref<Texture> texture)
{
    // States that borrowed this picture in the constructor keep the old one.
    mTextures[state] = std::move(texture);
    if (state == mState)
        mBackground->setTexture(mTextures[state]);
}

void KSButton::setEnabled(bool enabled)
{
    if (enabled == mEnabled)
        return;
    mEnabled = handCursor = enabled;
    mPress.forget();
    // The contents fade and not the button itself, whose own alpha stays free for its owner.
    mContents->alpha = enabled ? 1 : mDisabledAlpha;
    show(enabled ? UP_STATE : DISABLED_STATE);
}

void KSButton::show(State state)
{
    mState = state;
    mRested = 0;
    // Leaving the over state ends both the hint and its timing; with a delay below 0 the timing is
    // not started at all.
    if (state != OVER_STATE) {
        closeCallout();
        removeEventListener(Stage::ENTER_FRAME, Listener(this, &KSButton::onFrame));
    } else if (mCalloutDelay >= 0)
        addEventListener(Stage::ENTER_FRAME, Listener(this, &KSButton::onFrame));
    mBackground->setTexture(mTextures[state]);
}

// Only what is drawn shrinks: neither the layout around the button nor the finger on it notices.
void KSButton::render(Painter& painter)
{
    const Matrix whole = painter.state().matrix;
    // At 0.9 the edge is 0.05, so a picture 200 wide is drawn 180 wide and shifted by 10, which
    // keeps its middle in place.
    const double scale = mState == DOWN_STATE ? mDownScale : 1, edge = (1 - scale) / 2;
    painter.state().matrix =
        whole * Matrix{scale, 0, 0, scale, edge * mBackground->width(), edge * mBackground->height()};
    Container::render(painter);
    painter.state().matrix = whole;
}

void KSButton::onTouch(Event& event)
{
    if (!mEnabled)
        return;
    const ButtonPress::Outcome outcome = mPress.follow(static_cast<const TouchEvent&>(event), *this);
    const State state = mPress.state() == ButtonPress::Down ? DOWN_STATE
        : mPress.state() == ButtonPress::Hover              ? OVER_STATE
                                                            : UP_STATE;
    if (state != mState)
        show(state);
    // The look is already up to date when listeners hear of the press.
    if (outcome == ButtonPress::Done) {
        reportPress();
        dispatchEventWith(TRIGGERED, true);
    } else if (outcome == ButtonPress::LetGo)
        dispatchEventWith(EVENT_BUTTON_UNCLICKED, true);
}

void KSButton::onRemoved()
{
    mPress.forget();
    // This also closes an open hint and stops its timing; a disabled button keeps its look.
    if (mEnabled)
        show(UP_STATE);
}

DisplayObject* KSButton::hitTest(Point point)
{
    if (mTouchPadding == -1)
        return Container::hitTest(point);
    // With a padding of 10 a button of 100 by 40 answers over 120 by 60, and the hit is the button
    // itself, not a child.
    return visible && touchable && grown(area(Matrix()), mTouchPadding).contains(point) ? this : nullptr;
}

void KSButton::addCallout(std::string text, std::string_view direction, double delay)
{
    mCalloutText = std::move(text);
    mCalloutSide = sideNamed(direction);
    mCalloutDelay = delay;
}

void KSButton::onFrame(Event& event)
{
    // Frames of 0.25 seconds add 250 each, so a delay of 500 is reached on the second.
    mRested += event.data().number() * 1000;
    if (mRested >= mCalloutDelay && !mCallout)
        openCallout();
}

void KSButton::openCallout()
{
    const auto label = create<Label>(mCalloutText, CALLOUT_FORMAT);
    label->setWrap(true);
    label->setLimits({.maxWidth = GENERIC_POPUP_TEXT_MAX_WIDTH});
    mCallout = CalloutBubble::show(label, std::static_pointer_cast<DisplayObject>(shared_from_this()), mCalloutSide);
}

void KSButton::closeCallout()
{
    // The member is emptied before the disposal, so a call coming back here finds nothing to
    // close.
    if (const Ref<CalloutBubble> callout = std::exchange(mCallout, nullptr))
        callout->dispose();
}

void KSButton::onDispose()
{
    closeCallout();
    Container::onDispose();
}
