#include "game/hud/BlitzBanner.h"

#include "configs/Config.h"
#include "configs/FontConstants.h"
#include "framework/utils/KSUtilsDisplay.h"

void BlitzBanner::fill()
{
    constexpr double PAD = 10; // between the lines
    std::vector<Ref<TextField>> lines = {
        addText(mText, FontConstants::FONT_BLITZ_TITLE_SIZE, Config::BG_WIDTH, mBg->height())};
    if (!mSubtitle.empty())
        lines.push_back(addText(mSubtitle, FontConstants::FONT_BLITZ_SUB_SIZE, Config::BG_WIDTH, mBg->height()));

    double height = PAD * static_cast<double>(lines.size() - 1);
    for (const Ref<TextField>& line : lines) {
        KSUtils::textFieldAutoSizeToContents(line.get());
        height += line->height();
    }
    double top = (mBg->height() - height) / 2;
    for (const Ref<TextField>& line : lines) {
        line->setPosition((mBg->width() - line->width()) / 2, top);
        top += line->height() + PAD;
    }
}
