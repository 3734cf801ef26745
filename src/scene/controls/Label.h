// A text as large as it is, or wrapped at a width.
#pragma once

#include "scene/TextField.h"
#include "scene/controls/Control.h"

struct TextFormat {
    std::string font;               // the name under which it is registered
    double size = -1;               // not above 0, or not a number: the font's own
    std::uint32_t color = 0xFFFFFF; // white leaves the characters as they are drawn
    HAlign align = HAlign::Left;
    double leading = 0; // more room between lines
};

class Label : public Control {
public:
    explicit Label(std::string text = {}, const TextFormat& format = {});
    void init() override { addChild(mField); }

    const std::string& text() const { return mField->text(); }
    void setText(std::string_view text);
    const TextFormat& format() const { return mFormat; }
    void setFormat(const TextFormat& format);
    void setColor(std::uint32_t color) { mFormat.color = mField->color = color; }
    // Breaks lines at the width that is set, else at the largest allowed one. Without it only "\n" does.
    void setWrap(bool wrap);

    // Fits the text into that width in up to so many lines: what is too long gets smaller, down to this share of its
    // size, and then ends in "…".
    void setFit(int maxLines, double leastScale = TextField::LEAST_SCALE);

    int numLines() const { return mField->numLines(); }

protected:
    Point measure() override;
    void arrange() override;
    void prepare() override;

private:
    TextFormat mFormat;
    Ref<TextField> mField;
    bool mWrap = false;
    int mMaxLines = 0; // 0: it isn't fitted
    double mLeastScale = 0;
    bool mIncomplete = false; // when it was measured
};
