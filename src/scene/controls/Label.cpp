/*
 * Wraps a TextField as a control. The setters change the field and ask for a new layout; measure()
 * then lets the field find its own size, wrapping or shrinking the text only when it is too wide,
 * and arrange() fixes the field to the size the control was given.
 */
#include "scene/controls/Label.h"

#include <cmath>

Label::Label(std::string text, const TextFormat& format) : mField(create<TextField>(0, 0, std::move(text)))
{
    mField->setVAlign(VAlign::Top);
    setFormat(format);
}

void Label::setText(std::string_view text)
{
    if (text == this->text())
        return;
    mField->setText(text);
    invalidate();
}

void Label::setFormat(const TextFormat& format)
{
    mFormat = format;
    mField->setFontName(format.font);
    mField->setFontSize(format.size);
    mField->setHAlign(format.align);
    mField->setLeading(format.leading);
    mField->color = format.color;
    invalidate();
}

void Label::setWrap(bool wrap)
{
    mWrap = wrap;
    invalidate();
}

void Label::setFit(int maxLines, double leastScale)
{
    mMaxLines = maxLines;
    mLeastScale = leastScale;
    mField->setVAlign(VAlign::Center); // smaller letters stay in the middle of their line
    invalidate();
}

Point Label::measure()
{
    mIncomplete = mField->isIncomplete();
    if (text().empty())
        return {};
    mField->setWrap(false);
    // The text is first laid out without wrapping, to learn its natural width and the height
    // before any shrinking.
    mField->setAutoSize(AutoSize::Both);
    const double wholeLine = mField->height();
    const double widest = std::isnan(givenWidth()) ? limits().maxWidth : std::min(givenWidth(), limits().maxWidth);
    if ((mWrap || mMaxLines > 0) && mField->width() > widest) {
        mMaxLines > 0 ? mField->setFit(mMaxLines, mLeastScale) : mField->setWrap(true);
        mField->setAutoSize(AutoSize::Vertical);
        mField->setWidth(widest);
    }
    // A text shrunk into one line keeps its former height: if 20 becomes 14, the label still
    // measures 20, so its surroundings don't move.
    return {mField->width(), std::max(mField->height(), mMaxLines == 1 ? wholeLine : 0)};
}

void Label::arrange()
{
    // Automatic sizing ends first, as the size now comes from the control.
    mField->setAutoSize(AutoSize::None);
    mField->setWidth(size().x);
    mField->setHeight(size().y);
}

void Label::prepare()
{
    // The size was taken from an incomplete field, so it is measured again once the field is
    // complete.
    if (mIncomplete && !mField->isIncomplete())
        invalidate();
    Control::prepare();
}
