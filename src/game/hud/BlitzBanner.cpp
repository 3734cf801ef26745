#include "game/hud/BlitzBanner.h"

#include "configs/Config.h"
#include "configs/FontConstants.h"
#include "framework/graphics/KSUtilsDisplay.h"

void BlitzBanner::fill()
{
    constexpr double PAD = -14;    // between the lines' boxes, which have room above and below the letters
    constexpr double MARGIN = 20;  // of the band's frame; with that room the letters keep off it
    constexpr double DESCENT = 20; // what hangs below the second line keeps off it, too
    const auto lines = mBand->addChild(create<Container>());
    double top = 0;
    const auto addLine = [&](const std::string& text, double size) {
        const auto line = lines->addChild(addText(text, size, Config::BG_WIDTH, mBg->height()));
        KSUtils::textFieldAutoSizeToContents(line.get());
        line->setPosition(-line->width() / 2, top);
        top += line->height() + PAD;
    };
    addLine(mText, FontConstants::FONT_BLITZ_TITLE_SIZE);
    if (!mSubtitle.empty()) {
        addLine(mSubtitle, FontConstants::FONT_BLITZ_SUB_SIZE);
        top += DESCENT;
    }
    const double height = top - PAD;
    lines->setScale(std::min(1.0, (mBg->height() - 2 * MARGIN) / height));
    lines->setPosition(mBg->width() / 2, (mBg->height() - height * lines->scaleY) / 2);
}
