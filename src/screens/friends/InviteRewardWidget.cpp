/*
 * Builds the tile in init() from the reward and from mState, which picks the background, its tint,
 * the style of the texts and the ribbon. Both are const, so a changed state takes a new widget.
 * Texts and ribbon are laid out by hand: each is validated to get its size and then placed around
 * a middle.
 */
#include "screens/friends/InviteRewardWidget.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/utils/KSString.h"
#include "metagame/profile/ProfileMossbud.h"
#include "screens/components/ControlLabelFactory.h"

#include <algorithm>
#include <numbers>

namespace {

constexpr std::uint32_t ENABLED_BG_COLOUR = 0xBA78F0, DISABLED_BG_COLOUR = 0x5C3672;
constexpr double IMG_SIZE = 112, TEXT_PAD = 6;
constexpr double REQUIREMENT_Y = 24, IMG_Y = 97, DESC_Y = 168; // middles
constexpr double RIBBON_LABEL_ROTATION = -12, RIBBON_OFFSET_Y = 5, RIBBON_TEXT_SIZE = 21;

} // namespace

void InviteRewardWidget::init()
{
    setWidth(BG_WIDTH);
    setHeight(BG_HEIGHT);
    const bool isUpcoming = mState == ProfileMossbud::INVITE_REWARD_UPCOMING;
    const Ref<NineSliceImage> background = AssetManager::getScale9Images(
        isUpcoming ? Ids::IMG_ALWAYS_LOADED_BOUNDING_BOX2_ID : Ids::IMG_ALWAYS_LOADED_GENERIC_TAB_ID);
    // Only the generic tab is tinted; the box of an upcoming reward keeps its own colours.
    if (!isUpcoming)
        background->color = mState == ProfileMossbud::INVITE_REWARD_ACTIVE ? ENABLED_BG_COLOUR : DISABLED_BG_COLOUR;
    setBackground(background);

    const Ref<KSImageLoader> picture = addChild(mRewardItemData->getImg());
    picture->setWidth(IMG_SIZE);
    picture->setHeight(IMG_SIZE);
    // Centred by hand: (165 - 112) / 2 = 26.5 from the left, 97 - 56 = 41 from the top.
    picture->setPosition((BG_WIDTH - IMG_SIZE) / 2, IMG_Y - IMG_SIZE / 2);
    addText(KSString::format(AssetManager::getTextFromId(TextIds::MB_REWARD_INVITE_REQ), mRewardItemData->mReq),
            REQUIREMENT_Y);
    addText(mRewardItemData->mDesc, DESC_Y);
    if (mState == ProfileMossbud::INVITE_REWARD_COLLECTED)
        addRibbon();
}

void InviteRewardWidget::addText(const std::string& text, double middle)
{
    const auto create = mState == ProfileMossbud::INVITE_REWARD_UPCOMING ? ControlLabelFactory::createPaperLabel
                                                                         : ControlLabelFactory::createBodyLabel;
    const std::uint32_t color =
        mState == ProfileMossbud::INVITE_REWARD_UPCOMING ? ControlLabelFactory::INK : ControlLabelFactory::WHITE;
    const Ref<Label> label = addChild(create(text, HAlign::Center, BG_WIDTH - 2 * TEXT_PAD, color));
    label->setFit(1);
    // The fitted height is needed on the next line, to centre the text on its middle.
    label->validate();
    label->setPosition(TEXT_PAD, middle - label->height() / 2);
}

void InviteRewardWidget::addRibbon()
{
    const auto ribbon = addChild(create<Container>());
    const Ref<Image> band = ribbon->addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_SHOP_RIBBON_ID));
    // Band and word lie around the container's origin, so that the rotation below turns the ribbon
    // about its own middle.
    band->setPosition(-band->width() / 2, -band->height() / 2);
    std::string word = AssetManager::getTextFromId(TextIds::MB_DAILY_REWARD_COLLECTED);
    // The parameter is unsigned char because std::toupper is undefined for negative values other
    // than EOF.
    std::ranges::transform(word, word.begin(), [](unsigned char c) { return std::toupper(c); });
    const Ref<Label> text =
        ribbon->addChild(ControlLabelFactory::createPaperLabel(word, HAlign::Center, band->width()));
    TextFormat format = text->format();
    // This is a copy, so the size counts only once setFormat() gets it.
    format.size = RIBBON_TEXT_SIZE;
    text->setFormat(format);
    text->validate();
    text->setPosition(-text->width() / 2, -text->height() / 2);
    ribbon->setPosition(BG_WIDTH / 2, BG_HEIGHT / 2 + RIBBON_OFFSET_Y);
    // Degrees to radians: -12 becomes about -0.209.
    ribbon->rotation = RIBBON_LABEL_ROTATION * std::numbers::pi / 180;
}
