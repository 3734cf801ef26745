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

Point Label::measure()
{
    if (text().empty())
        return {};
    mField->setWrap(false);
    mField->setAutoSize(AutoSize::Both);
    const double widest = std::isnan(givenWidth()) ? limits().maxWidth : std::min(givenWidth(), limits().maxWidth);
    if (mWrap && mField->width() > widest) {
        mField->setWrap(true);
        mField->setAutoSize(AutoSize::Vertical);
        mField->setWidth(widest);
    }
    return {mField->width(), mField->height()};
}

void Label::arrange()
{
    mField->setAutoSize(AutoSize::None);
    mField->setWidth(size().x);
    mField->setHeight(size().y);
}
