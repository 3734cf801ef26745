// A line of text that the player edits. Whoever owns the soft keyboard listens on the stage for "focusIn" and
// "focusOut", which bubble, and sends the stage what is typed or pasted as "textInput" with the text as data; the
// editing keys come as key events.
#pragma once

#include "scene/Quad.h"
#include "scene/TouchEvent.h"
#include "scene/controls/Label.h"

class TextInput : public Control {
public:
    static constexpr auto TEXT_INPUT = "textInput"; // told to the stage
    static constexpr auto FOCUS_IN = "focusIn";
    static constexpr auto FOCUS_OUT = "focusOut";
    static constexpr auto CHANGE = "change"; // after every edit, not after setText()
    static constexpr auto ENTER = "enter";

    explicit TextInput(std::string text = {}, const TextFormat& format = {});
    void init() override;

    const std::string& text() const { return mText; }
    void setText(std::string_view text); // with the caret at its end
    void setPadding(const Insets& padding);

    bool hasFocus() const { return mFocused; }
    void setFocus(bool focused);
    void setEnabled(bool enabled) override;

    DisplayObject* hitTest(Point point) override;

protected:
    Point measure() override;
    void arrange() override;
    void prepare() override;
    void render(Painter& painter) override;
    void onDispose() override;

private:
    void onRemoved() { setFocus(false); }
    void onTouch(Event& event);
    void onStageTouch(Event& event);
    void onText(Event& event);
    void onKey(Event& event);
    void onFrame(Event& event);

    void edit(std::u32string text, std::size_t caret);
    void moveCaret(std::size_t caret);
    double widthBefore(std::size_t character) const;

    int mFontRevision = 0; // with which it was measured

    std::string mText;
    std::u32string mCharacters; // the same, one by one
    std::size_t mCaret = 0;
    Insets mPadding;
    Ref<TextField> mField;
    Ref<Quad> mCaretLine;
    double mShift = 0; // how far a text that is too long has moved to the left
    bool mFocused = false;
    double mBlink = 0;
};
