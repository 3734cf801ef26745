/*
 * Keeps a string, a font and a format, and turns them into placed glyphs when they are asked for.
 * A setter that alters something clears mArranged, and layout() then arranges once for all who ask
 * after it. Drawing, area() and textBounds() go through layout(), so setters may be called in any
 * order and as often as needed.
 */
#include "scene/TextField.h"

#include <limits>

FIELDS(TextField, DisplayObject, FIELD(color))

TextField::TextField(double width, double height, std::string text, std::string fontName, double fontSize,
                     std::uint32_t rgb)
    : color(rgb), mText(std::move(text)), mFontName(std::move(fontName)), mWidth(width), mHeight(height)
{
    mFormat.size = fontSize;
}

void TextField::setText(std::string_view text)
{
    if (mText != text) {
        mText = text;
        mArranged = false;
    }
}

void TextField::setFontName(std::string_view name)
{
    mFontName = name;
    mOwnFont = nullptr;
    mArranged = false;
}

void TextField::setFont(Ref<BitmapFont> font)
{
    mOwnFont = std::move(font);
    mArranged = false;
}

void TextField::setFit(int maxLines, double leastScale)
{
    // A single line can't wrap, so setFit(1) also turns off wrapping that was on before.
    setWrap(maxLines > 1);
    setAutoScale(true);
    change(mFormat.maxLines, maxLines);
    change(mFormat.leastScale, leastScale);
}

Ref<BitmapFont> TextField::font() const { return mOwnFont ? mOwnFont : BitmapFont::named(mFontName); }

// Even with no setter called, a new registry revision arranges again, so a font registered later
// under mFontName is picked up.
const BitmapFont::Layout& TextField::layout() const
{
    if (mArranged && mRevision == BitmapFont::registryRevision())
        return mLayout;
    mArranged = true;
    mRevision = BitmapFont::registryRevision();
    mFont = font();

    constexpr double UNBOUNDED = std::numeric_limits<double>::infinity();
    // An automatic side is arranged without a bound, and the box then takes it from the text. With
    // Horizontal, a box of 200 by 50 is arranged in endless width by 50 and becomes as wide as the
    // text.
    const bool wide = mAutoSize == AutoSize::Horizontal || mAutoSize == AutoSize::Both;
    const bool tall = mAutoSize == AutoSize::Vertical || mAutoSize == AutoSize::Both;
    mLayout = mFont ? mFont->arrange(mText, wide ? UNBOUNDED : mWidth, tall ? UNBOUNDED : mHeight, mFormat)
                    : BitmapFont::Layout();
    mBox = {0, 0, wide ? mLayout.bounds.width : mWidth, tall ? mLayout.bounds.height : mHeight};
    return mLayout;
}

Rectangle TextField::textBounds() const { return layout().bounds; }

// The box is kept before scaling: a width of 100 at scaleX -2 gives a box of 50. A scale of 0
// gives 0 instead of a division by it.
void TextField::setWidth(double width) { change(mWidth, scaleX != 0 ? std::max(0.0, width / std::fabs(scaleX)) : 0); }
void TextField::setHeight(double height)
{
    change(mHeight, scaleY != 0 ? std::max(0.0, height / std::fabs(scaleY)) : 0);
}

Rectangle TextField::area(const Matrix& matrix) const
{
    // Called for its effect on mBox, which may be stale until then.
    layout();
    return matrix.apply(mBox);
}

void TextField::render(Painter& painter)
{
    const BitmapFont::Layout& layout = this->layout();
    for (const BitmapFont::Placed& each : layout.glyphs) {
        // The glyph's own offset shrinks with the text, but each.x is already final: x 10, offset
        // 4 and scale 0.5 draw at 12.
        const Rectangle& area = each.glyph->area;
        painter.drawRectangle({each.x + area.x * layout.scale, each.y + area.y * layout.scale,
                               area.width * layout.scale, area.height * layout.scale},
                              each.glyph->borrowed ? each.glyph->borrowed.get() : mFont->picture(), each.glyph->uv,
                              each.glyph->hasColors ? 0xFFFFFF : color);
    }
}
