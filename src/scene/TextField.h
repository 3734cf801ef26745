// Text in a bitmap font, arranged in a box.
#pragma once

#include "scene/BitmapFont.h"
#include "scene/DisplayObject.h"

enum class AutoSize : std::uint8_t { None, Horizontal, Vertical, Both };

class TextField : public DisplayObject {
public:
    // The font by the name under which it is registered; a size not above 0 is the font's own.
    TextField(double width, double height, std::string text = {}, std::string fontName = {}, double fontSize = -1,
              std::uint32_t rgb = 0xFFFFFF);

    std::uint32_t color; // white leaves the characters as they are drawn

    const std::string& text() const { return mText; }
    void setText(std::string_view text);
    const std::string& fontName() const { return mFontName; }
    void setFontName(std::string_view name);
    void setFont(Ref<BitmapFont> font); // in place of a registered one
    Ref<BitmapFont> font() const;       // none while no font has the name
    double fontSize() const { return mFormat.size; }
    void setFontSize(double size) { change(mFormat.size, size); }

    void setHAlign(HAlign align) { change(mFormat.hAlign, align); }
    void setVAlign(VAlign align) { change(mFormat.vAlign, align); }
    void setWrap(bool wrap) { change(mFormat.wrap, wrap); }
    void setLeading(double leading) { change(mFormat.leading, leading); }
    void setAutoScale(bool autoScale) { change(mFormat.autoScale, autoScale); } // shrinks the text to the box
    // Into the box in up to so many lines: what is too long gets smaller, down to this share of its size, and then ends
    // in "…".
    void setFit(int maxLines, double leastScale = LEAST_SCALE);
    static constexpr double LEAST_SCALE = 0.7;
    void setAutoSize(AutoSize autoSize) { change(mAutoSize, autoSize); } // fits the box to the text
    const BitmapFont::Format& format() const { return mFormat; }

    Rectangle textBounds() const; // around the text itself, in own units
    int numLines() const { return layout().lines; }
    bool isIncomplete() const { return layout().waits; } // until letters have come from the device

    // These change the box, not the object's scale.
    void setWidth(double width) override;
    void setHeight(double height) override;
    Rectangle area(const Matrix& matrix) const override;

    HAS_FIELDS(TextField)

protected:
    void render(Painter& painter) override;

private:
    template <class T>
    void change(T& field, T value)
    {
        mArranged = mArranged && field == value;
        field = value;
    }
    const BitmapFont::Layout& layout() const;

    std::string mText, mFontName;
    Ref<BitmapFont> mOwnFont;
    BitmapFont::Format mFormat;
    AutoSize mAutoSize = AutoSize::None;
    double mWidth, mHeight;

    // Arranged when it is asked for, and again when the registered fonts have changed.
    mutable bool mArranged = false;
    mutable int mRevision = 0;
    mutable Ref<BitmapFont> mFont;
    mutable BitmapFont::Layout mLayout;
    mutable Rectangle mBox;
};
