// A word over a large number, on a dark inset: how the HUD tells what is left.
#pragma once

#include "configs/FontDeclarations.h"
#include "scene/Container.h"
#include "scene/NineSliceImage.h"
#include "scene/TextField.h"

class CaptionedNumber : public Container {
public:
    static constexpr double BG_SIZE = 90;
    static constexpr int WORD_FONT = FontDeclarations::FONT_MEDIUM_ID; // outlines would close up so small a word
    static constexpr double WORD_SIZE = 18;
    static constexpr std::uint32_t WORD_COLOR = 0xFFEBC8;

    void init() override;

    // The last line is the number; all before it is the word, which may be missing.
    const std::string& text() const { return mText; }
    void setText(std::string text);
    Rectangle numberBounds(const DisplayObject* space) const;
    // The inset. A line that stands beside an icon has an empty end beyond it.
    Rectangle area(const Matrix& matrix) const override { return matrix.apply(Rectangle{0, 0, BG_SIZE, BG_SIZE}); }

    // In place of the one before, or none. It stands beside the number, or beside the word when the number is long.
    void setIcon(const Ref<Image>& icon);

    std::uint32_t color() const { return mNumber->color; }
    void setColor(std::uint32_t color) { mNumber->color = color; }

private:
    void placeIcon();

    std::string mText;
    Ref<Image> mIcon;
    Ref<TextField> mWord, mNumber;
};
