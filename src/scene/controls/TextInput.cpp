/*
 * Edits a single line of text, shown by a text field with a Quad as its caret. The text is kept as
 * UTF-8 and also as UTF-32, so that the caret can count characters; setText() replaces both. While
 * focused it listens on the stage for text and keys, and their changes go through edit(), which
 * sets the text, then the caret, and then dispatches CHANGE. Arranging shifts the field and the
 * caret together to keep the caret in view.
 */
#include "scene/controls/TextInput.h"

#include "base/Text.h"
#include "scene/Stage.h"

#include <algorithm>

namespace {

enum Key { BACKSPACE = 8, RETURN = 13, END = 35, HOME = 36, LEFT = 37, RIGHT = 39, DELETE = 46 };

constexpr double BLINK = 0.5; // seconds for which the caret is seen, and then isn't
constexpr double CARET_WIDTH = 3;

} // namespace

TextInput::TextInput(std::string text, const TextFormat& format)
    : mField(create<TextField>(0, 0, std::string(), format.font, format.size, format.color)),
      mCaretLine(create<Quad>(CARET_WIDTH, 1, format.color))
{
    mSolid = true;
    mField->setHAlign(HAlign::Left);
    mField->setVAlign(VAlign::Top);
    mField->setAutoSize(AutoSize::Both);
    mCaretLine->visible = false;
    setText(text);
}

void TextInput::init()
{
    addChild(mField);
    addChild(mCaretLine);
    addEventListener(Stage::REMOVED_FROM_STAGE, Listener(this, &TextInput::onRemoved));
    addEventListener(Stage::ENTER_FRAME, Listener(this, &TextInput::onFrame));
    addEventListener(TouchEvent::TOUCH, Listener(this, &TextInput::onTouch));
}

void TextInput::setText(std::string_view text)
{
    mCharacters = utf32(text);
    mText = utf8(mCharacters);
    mField->setText(mText);
    // Comes after mCharacters has been replaced, because moveCaret() limits the caret to its size.
    moveCaret(mCharacters.size());
    invalidate();
}

void TextInput::setPadding(const Insets& padding)
{
    mPadding = padding;
    invalidate();
}

void TextInput::setEnabled(bool enabled)
{
    Control::setEnabled(enabled);
    if (!enabled)
        setFocus(false);
}

void TextInput::setFocus(bool focused)
{
    Stage* stage = this->stage();
    // Gaining the focus takes a stage and an enabled control, losing it takes neither. A call that
    // changes nothing ends here, so listeners aren't added twice and no event is repeated.
    if (focused == mFocused || (focused && (!stage || !isEnabled())))
        return;
    mFocused = focused;
    mBlink = 0;
    mCaretLine->visible = focused;
    if (stage) {
        const auto listen = [&](std::string_view type, const Listener& listener) {
            focused ? stage->addEventListener(type, listener) : stage->removeEventListener(type, listener);
        };
        listen(TEXT_INPUT, Listener(this, &TextInput::onText));
        listen(KeyboardEvent::KEY_DOWN, Listener(this, &TextInput::onKey));
        listen(TouchEvent::TOUCH, Listener(this, &TextInput::onStageTouch));
    }
    // Sent last, when the flag, the caret and the listeners already match the new state.
    dispatchEventWith(focused ? FOCUS_IN : FOCUS_OUT, true);
}

void TextInput::onTouch(Event& event)
{
    const Touch* touch = static_cast<const TouchEvent&>(event).touch(this, TouchPhase::Ended);
    if (!touch || touch->cancelled || !isEnabled() || !frame().contains(touch->location(this)))
        return;
    // In the field's units, which already account for the shift of a long text.
    const Point where = touch->location(mField.get());
    std::size_t nearest = 0;
    // Compares the finger with the middle of each letter. Where letters end at 10 and 20, an x of
    // 7 passes the first middle at 5 but not the second at 15, so the caret goes to 1.
    while (nearest < mCharacters.size() && (widthBefore(nearest) + widthBefore(nearest + 1)) / 2 < where.x)
        ++nearest;
    setFocus(true);
    moveCaret(nearest);
}

// A touch anywhere else ends the typing.
void TextInput::onStageTouch(Event& event)
{
    const auto& touches = static_cast<const TouchEvent&>(event);
    if (touches.touch(stage(), TouchPhase::Began) && !touches.touch(this, TouchPhase::Began))
        setFocus(false);
}

void TextInput::onText(Event& event)
{
    constexpr std::size_t MOST = 1000;
    std::u32string typed = utf32(event.data().text());
    // Drops control characters, line breaks and tabs among them, since there is only one line.
    std::erase_if(typed, [](char32_t each) { return each < U' '; });
    // Typing fills the text up to 1000 characters: with 990 there, 25 pasted ones are cut to 10.
    // The inner min keeps the unsigned subtraction from wrapping when setText() has put in more
    // than that.
    typed.resize(std::min(typed.size(), MOST - std::min(mCharacters.size(), MOST)));
    std::u32string text = mCharacters;
    // Relies on mCaret being no larger than the text, which moveCaret() ensures; insert() throws
    // beyond the end.
    text.insert(mCaret, typed);
    edit(std::move(text), mCaret + typed.size());
}

void TextInput::onKey(Event& event)
{
    // A copy, because edit() compares it with mCharacters to see whether anything has changed.
    std::u32string text = mCharacters;
    switch (static_cast<const KeyboardEvent&>(event).keyCode) {
    case BACKSPACE:
        // At 0 the subtraction would wrap round to a huge index, for which erase() throws.
        if (mCaret > 0)
            edit(text.erase(mCaret - 1, 1), mCaret - 1);
        break;
    case DELETE:
        if (mCaret < text.size())
            edit(text.erase(mCaret, 1), mCaret);
        break;
    case LEFT:
        moveCaret(mCaret > 0 ? mCaret - 1 : 0);
        break;
    case RIGHT:
        // May point past the end; moveCaret() brings it back.
        moveCaret(mCaret + 1);
        break;
    case HOME:
        moveCaret(0);
        break;
    case END:
        moveCaret(text.size());
        break;
    case RETURN:
        dispatchEventWith(ENTER);
        break;
    default:
        break;
    }
}

void TextInput::edit(std::u32string text, std::size_t caret)
{
    // Reached when everything typed was filtered out or cut off; no CHANGE is sent then.
    if (text == mCharacters)
        return;
    setText(utf8(text));
    // Needed because setText() leaves the caret at the end: a letter typed after the first of two
    // belongs before a caret at 2, not 3.
    moveCaret(caret);
    dispatchEventWith(CHANGE);
}

void TextInput::moveCaret(std::size_t caret)
{
    mCaret = std::min(caret, mCharacters.size());
    // Restarts the blinking in its visible half, so that the caret can be followed while it moves.
    mBlink = 0;
    invalidate();
}

// Lays out the text before the caret anew on each call, with the field's own format; nothing is
// cached.
double TextInput::widthBefore(std::size_t character) const
{
    const Ref<BitmapFont> font = mField->font();
    if (!font || character == 0)
        return 0;
    constexpr double UNBOUNDED = std::numeric_limits<double>::infinity();
    return font->arrange(utf8(mCharacters.substr(0, character)), UNBOUNDED, UNBOUNDED, mField->format()).bounds.width;
}

void TextInput::onFrame(Event& event)
{
    if (!mFocused)
        return;
    // Runs through one second and starts again: 0.9 and a frame of 0.2 give 0.1, which is in the
    // visible half.
    mBlink = std::fmod(mBlink + event.data().number(), 2 * BLINK);
    mCaretLine->visible = mBlink < BLINK;
}

Point TextInput::measure()
{
    mFontRevision = BitmapFont::registryRevision();
    const Ref<BitmapFont> font = mField->font();
    const double size = mField->fontSize();
    // Scales the font's line height to the field's size: 40 in a font of size 32, shown at 24,
    // gives 30. A size of 0 or less leaves it unscaled.
    const double line = font ? font->lineHeight() * (size > 0 ? size / font->size() : 1) : 0;
    mCaretLine->setHeight(line);
    return {mField->width() + CARET_WIDTH + mPadding.across(), line + mPadding.down()};
}

void TextInput::arrange()
{
    // The caret stays in view, and a short text at its place.
    const double room = std::max(0.0, size().x - mPadding.across() - CARET_WIDTH), caret = widthBefore(mCaret);
    // Shifts just far enough to show the caret: with room for 100, a caret at 130 and no shift
    // yet, the result is 30.
    mShift = std::clamp(mShift, caret - room, caret);
    // Closes a gap at the end after deletions: if the field is now 110 wide, a shift of 30 shrinks
    // to 10. A text that fits isn't shifted.
    mShift = std::max(0.0, std::min(mShift, mField->width() - room));
    const double top = mPadding.top + (size().y - mPadding.down() - mCaretLine->height()) / 2;
    mField->setPosition(mPadding.left - mShift, top);
    mCaretLine->setPosition(mPadding.left - mShift + caret, top);
}

DisplayObject* TextInput::hitTest(Point point)
{
    validate();
    // The input itself is hit anywhere in its frame, never the field or the caret inside.
    return visible && touchable && frame().contains(point) ? this : nullptr;
}

void TextInput::prepare()
{
    if (mFontRevision != BitmapFont::registryRevision())
        invalidate(); // letters that were typed have come from the device
    Control::prepare();
}

void TextInput::render(Painter& painter)
{
    drawBackground(painter);
    // The background is drawn before this, so the clip doesn't cut it. A text that fits needs no
    // clip.
    if (mField->width() <= size().x - mPadding.across()
        || painter.clipTo({mPadding.left, 0, size().x - mPadding.across(), size().y}))
        Container::render(painter);
}

void TextInput::onDispose()
{
    setFocus(false); // while the stage can still hear it
    Control::onDispose();
}
