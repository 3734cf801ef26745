/*
 * Lays out a word, a number and an optional icon on a square inset. setText() splits the text at
 * its last line break, and both it and setIcon() end in placeIcon(), since the widths decide where
 * the icon fits. The lines are made in init(), which must therefore come first.
 */
#include "game/hud/CaptionedNumber.h"

#include "configs/FontConstants.h"
#include "framework/assets/AssetManager.h"

#include <algorithm>

namespace {

constexpr double WORD_TOP = 12, WORD_HEIGHT = 24;
constexpr double NUMBER_TOP = 34, NUMBER_HEIGHT = 44, NUMBER_SIZE = 35;
constexpr double BORDER = 6, INNER_WIDTH = CaptionedNumber::BG_SIZE - 2 * BORDER;

Ref<TextField> addLine(Container& panel, int font, double size, double top, double height)
{
    const auto line = panel.addChild(create<TextField>(INNER_WIDTH, height, "", AssetManager::getFontName(font), size));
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
    mWord = addLine(*this, WORD_FONT, WORD_SIZE, WORD_TOP, WORD_HEIGHT);
    mWord->color = WORD_COLOR;
    mNumber = addLine(*this, FontDeclarations::FONT_MEDIUM_DECORATIVE_ID, NUMBER_SIZE, NUMBER_TOP, NUMBER_HEIGHT);
}

void CaptionedNumber::setText(std::string text)
{
    // Views pass their text every frame, so the layout is done only for a new one.
    if (text == mText)
        return;
    mText = std::move(text);
    // "MOVES\n12" gives the word "MOVES" and the number "12". Without a break the number stands
    // alone, centred at (90 - 44) / 2 = 23.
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
    if (icon)
        addChild(icon);
    placeIcon();
}

void CaptionedNumber::placeIcon()
{
    constexpr double GAP = 3, BESIDE_NUMBER = 28, BESIDE_WORD = 21;
    // Undoes the shift from the last call, which may have moved the other line.
    mWord->x = mNumber->x = BORDER;
    if (!mIcon)
        return;
    // The inner width is 78, so a number up to 78 - 3 - 28 = 47 wide has the icon beside it.
    const bool isShort = mNumber->textBounds().width + GAP + BESIDE_NUMBER <= INNER_WIDTH;
    TextField& line = isShort ? *mNumber : *mWord;
    const double size = isShort ? BESIDE_NUMBER : BESIDE_WORD;
    const Rectangle text = line.textBounds();
    // Back to full size first, as the width and height measured next include the scale.
    mIcon->setScale(1);
    mIcon->setScale(size / std::max({mIcon->width(), mIcon->height(), 1.0}));
    // Icon, gap and text are centred together: with a text 40 wide the icon begins at (90 - 40 - 3
    // - 28) / 2 = 9.5 and the text at 40.5.
    mIcon->setPosition((BG_SIZE - text.width - GAP - size) / 2, line.y + text.y + (text.height - mIcon->height()) / 2);
    line.x = mIcon->x + size + GAP - text.x;
}
