#include "game/hud/CaptionedNumber.h"

#include "configs/FontConstants.h"
#include "framework/assets/AssetManager.h"

namespace {

constexpr double WORD_TOP = 12, WORD_HEIGHT = 24;
constexpr double NUMBER_TOP = 34, NUMBER_HEIGHT = 44, NUMBER_SIZE = 35;
constexpr double BORDER = 6;

Ref<TextField> addLine(Container& panel, double size, double top, double height)
{
    constexpr int FONT = FontDeclarations::FONT_MEDIUM_DECORATIVE_ID; // one for both lines: it is drawn at once
    const double width = CaptionedNumber::BG_SIZE - 2 * BORDER;
    const auto line = panel.addChild(create<TextField>(width, height, "", AssetManager::getFontName(FONT), size));
    line->setPosition(BORDER, top);
    line->setWrap(false);
    line->setAutoScale(true); // scores grow long
    return line;
}

} // namespace

void CaptionedNumber::init()
{
    const auto inset = addChild(AssetManager::getScale9Images(Ids::IMG_CORE_INSET_BG_ID));
    inset->setWidth(BG_SIZE);
    inset->setHeight(BG_SIZE);
    mWord = addLine(*this, WORD_SIZE, WORD_TOP, WORD_HEIGHT);
    mWord->color = WORD_COLOR;
    mNumber = addLine(*this, NUMBER_SIZE, NUMBER_TOP, NUMBER_HEIGHT);
}

void CaptionedNumber::setText(std::string text)
{
    if (text == mText)
        return;
    mText = std::move(text);
    const std::size_t lineBreak = mText.rfind('\n');
    const bool hasWord = lineBreak != std::string::npos;
    mWord->setText(hasWord ? std::string_view(mText).substr(0, lineBreak) : std::string_view());
    mNumber->setText(std::string_view(mText).substr(hasWord ? lineBreak + 1 : 0));
    mNumber->y = hasWord ? NUMBER_TOP : (BG_SIZE - NUMBER_HEIGHT) / 2;
    placeIcon();
}

Rectangle CaptionedNumber::numberBounds(const DisplayObject* space) const
{
    return mNumber->matrixTo(space).apply(mNumber->textBounds());
}

void CaptionedNumber::setIcon(const Ref<Image>& icon)
{
    if (mIcon)
        mIcon->removeFromParent(true);
    mIcon = icon;
    if (!icon)
        return;
    constexpr int OVER_INSET = 1;
    constexpr double SIZE = 62, ALPHA = 0.75, BRIGHTNESS = 0.25; // the inset is dark, and so are some icons
    icon->setScale(SIZE / std::max(icon->width(), icon->height()));
    icon->alpha = ALPHA;
    icon->brightness = BRIGHTNESS;
    addChildAt(icon, OVER_INSET);
    placeIcon();
}

void CaptionedNumber::placeIcon()
{
    if (mIcon)
        mIcon->setPosition((BG_SIZE - mIcon->width()) / 2, mNumber->y + (NUMBER_HEIGHT - mIcon->height()) / 2);
}
