#include "game/hud/ProgressBarHudView.h"

#include "configs/Config.h"
#include "configs/FontConstants.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/graphics/KSUtilsDisplay.h"
#include "framework/utils/KSString.h"
#include "game/hud/CaptionedNumber.h"

namespace {

constexpr double ELAPSED_TIME_FOR_SCORE_VIEW_UPDATE = 0.02;
constexpr double FPS = 30;
constexpr const char* PROGRESS_BAR_ANIM_STR = "scorebar_full";

constexpr double SCORE_SIZE = 23;
constexpr double SCORE_OFFSET_Y = 3;
constexpr double SCORE_OFFSET_X = 20;                                           // of the texts from the bar's ends
constexpr double BAR_OFFSET_Y = 36;                                             // from the view's top
constexpr double BAR_FG_OFFSET_Y = 1, OVERLAY_OFFSET_Y = 4, STAR_OFFSET_Y = -2; // from the bar's
constexpr double STARS_APART = 40;                                              // at least
constexpr double STAR_PARTICLE_OFFSET_Y = 33;                                   // from the star's

} // namespace

void ProgressBarHudView::init()
{
    touchable = false;
    mBar = addChild(AssetManager::getImageByID(Ids::IMG_CORE_SCOREBAR_EMPTY_ID, 0, BAR_OFFSET_Y));
    mFill = addChild(
        create<ProgressBarAnim>(AssetManager::getTexturesFromAtlas(PROGRESS_BAR_ANIM_STR, Ids::ATLAS_CORE_ID), FPS));
    mFill->setPosition(mBar->x, mBar->y + BAR_FG_OFFSET_Y);
    mFill->clip = Rectangle();
    mSheen = addChild(AssetManager::getImageByID(Ids::IMG_CORE_SCOREBAR_SHEEN_ID, 0, BAR_OFFSET_Y + OVERLAY_OFFSET_Y));

    const auto addText = [this](std::string text, int font, double size, HAlign align) {
        const auto field = addChild(create<TextField>(mBar->width() - 2 * SCORE_OFFSET_X, BAR_OFFSET_Y, std::move(text),
                                                      AssetManager::getFontName(font), size));
        field->setPosition(SCORE_OFFSET_X, SCORE_OFFSET_Y);
        field->setHAlign(align);
        return field;
    };
    addText(AssetManager::getTextFromId(TextIds::MB_SCORE_HUD), CaptionedNumber::WORD_FONT, CaptionedNumber::WORD_SIZE,
            HAlign::Left)
        ->color = CaptionedNumber::WORD_COLOR;
    mScore = addText("0", FontDeclarations::FONT_MEDIUM_DECORATIVE_ID, SCORE_SIZE, HAlign::Right);
}

void ProgressBarHudView::update(double seconds)
{
    mSecondsSinceScore += seconds;
    if (mSecondsSinceScore > ELAPSED_TIME_FOR_SCORE_VIEW_UPDATE) {
        mSecondsSinceScore = 0;
        mScore->setText(KSString::format("%n", mController.getValueDisplay()));
    }
    updateFill(seconds);
}

void ProgressBarHudView::updateFill(double seconds)
{
    const double score = mController.getBarValue(), shown = mController.getBarDisplayValue();
    mFill->clip = Rectangle{0, 0, placeOf(shown) * mFill->width(), mFill->height()};
    mFill->update(shown > score ? -seconds : seconds);
}

void ProgressBarHudView::addStars()
{
    for (const Ref<Image>& star : mStarImgs)
        star->removeFromParent(true);
    mStarImgs.clear();
    placeTiers();
    for (const Tier& tier : mTiers) {
        const auto star = AssetManager::getImageByID(Ids::IMG_CORE_STAR_EMPTY_ID);
        star->setPosition(mBar->x + mBar->width() * tier.place - star->width() / 2, mBar->y + STAR_OFFSET_Y);
        addChildAt(star, childIndex(mSheen.get()) + 1 + static_cast<int>(mStarImgs.size()));
        mStarImgs.push_back(star);
    }
}

void ProgressBarHudView::placeTiers()
{
    mTiers.clear();
    const std::vector<double>& tiers = mController.getScoreTiers();
    for (const double tier : tiers) {
        const double score = tiers.back() > 0 ? tier / tiers.back() : 0;
        mTiers.push_back({score, score * PROGRESS_BAR_SCORE_FILL_PERCENTAGE});
    }
    const double apart = STARS_APART / mBar->width();
    for (std::size_t i = mTiers.size(); i-- > 1;)
        mTiers[i - 1].place = std::max(0.0, std::min(mTiers[i - 1].place, mTiers[i].place - apart));
}

double ProgressBarHudView::placeOf(double score) const
{
    Tier before;
    for (const Tier& tier : mTiers) {
        if (score < tier.score)
            return KSUtils::lerp(before.place, tier.place, (score - before.score) / (tier.score - before.score));
        before = tier;
    }
    return score * PROGRESS_BAR_SCORE_FILL_PERCENTAGE;
}

void ProgressBarHudView::updateStarAtIndex(std::size_t index)
{
    constexpr double BURST_SECONDS = 0.1;
    Image& star = *mStarImgs[index];
    star.setTexture(AssetManager::getTextureByID(Ids::IMG_CORE_STAR_FULL_ID));
    const Ref<const ParticleDef> burst = AssetManager::getParticleData(Ids::PARTICLE_PROGRESS_STAR_BURST_ID);
    if (burst && !Config::NO_PARTICLES)
        KSUtils::createParticles(*this, static_cast<int>(star.x + star.width() / 2),
                                 static_cast<int>(star.y + STAR_PARTICLE_OFFSET_Y), *burst,
                                 AssetManager::getTextureByID(Ids::IMG_CORE_PROGRESS_PARTICLE_ID), 1, BURST_SECONDS,
                                 mController.getJuggler());
}
