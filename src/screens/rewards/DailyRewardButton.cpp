/*
 * Builds one row of the daily rewards, whose look depends on the state given at construction. init
 * sets the size, then adds panel and day; an active row ends with a collect button that carries
 * the reward itself, while other rows show description and picture, and collected ones a ribbon on
 * top. Everything is placed by anchors, most of them counted from the row's middle.
 */
#include "screens/rewards/DailyRewardButton.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/utils/KSString.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/components/ControlLabelFactory.h"

#include <numbers>

namespace {

constexpr double BG_WIDTH = 500, BG_HEIGHT = 90, ACTIVE_HEIGHT = 108;
constexpr std::uint32_t ENABLED_BG_COLOUR = 0xAA6EDA, DISABLED_BG_COLOUR = 0x5C3672;

// Places count from the row's middle.
constexpr double DAY_X = -168, DAY_ROOM = 110;
// Half the row is 250. The day takes -223 to -113, the reward's text -104 to 116 and the picture
// 142 to 230, so they don't touch as long as mScale is at most 1.
constexpr double REWARD_X = 6, REWARD_ROOM = 220;
constexpr double IMG_X = 186, IMG_SIZE = 88;

constexpr double BUTTON_WIDTH = 356, BUTTON_HEIGHT = 88, BUTTON_TEXT_SIZE = 32, BUTTON_IMG_SIZE = 64;
constexpr double BUTTON_RIGHT = 8;

constexpr double RIBBON_BEYOND_CORNER = -14;
constexpr Point RIBBON_LABEL = {50, 35}; // its middle
constexpr double RIBBON_LABEL_ROTATION = -34 * std::numbers::pi / 180, RIBBON_LABEL_SIZE = 20;

Ref<DisplayObject> createPicture(const RewardItemData& reward, double size)
{
    // The picture is set to a square, scaled for each reward: a size of 88 with a scale of 0.5
    // gives 44.
    const Ref<KSImageLoader> picture = reward.getImg();
    picture->setWidth(size * reward.mScale);
    picture->setHeight(size * reward.mScale);
    return picture;
}

} // namespace

// The base is initialised before the members, so it reads the id while the reward hasn't been
// moved away yet.
DailyRewardButton::DailyRewardButton(Ref<RewardItemData> reward, int state)
    : KSRow(reward->mId, Layout{.kind = Layout::Anchored}), mReward(std::move(reward)), mState(state)
{
}

void DailyRewardButton::init()
{
    KSRow::init();
    setWidth(BG_WIDTH);
    setHeight(mState == STATE_ACTIVE ? ACTIVE_HEIGHT : BG_HEIGHT);
    addPanel();
    addText(mReward->mDayText, DAY_X, DAY_ROOM);
    // The collect button shows both description and picture, so an active row skips the ones
    // below.
    if (mState == STATE_ACTIVE)
        return addCollectButton();
    addText(mReward->mDesc, REWARD_X, REWARD_ROOM);
    anchor(addChild(createPicture(*mReward, IMG_SIZE)).get(), {.middleX = IMG_X, .middleY = 0});
    // Added last, so that it lies over the panel and the texts.
    if (mState == STATE_COLLECTED)
        addRibbon();
}

void DailyRewardButton::addPanel()
{
    const bool isUpcoming = mState == STATE_UPCOMING;
    const Ref<NineSliceImage> panel = addChild(AssetManager::getScale9Images(
        isUpcoming ? Ids::IMG_ALWAYS_LOADED_BOUNDING_BOX2_ID : Ids::IMG_ALWAYS_LOADED_GENERIC_TAB_ID));
    // The upcoming panel keeps the colours of its own image; the other two states share one image
    // and differ only by this tint.
    if (!isUpcoming)
        panel->color = mState == STATE_ACTIVE ? ENABLED_BG_COLOUR : DISABLED_BG_COLOUR;
    anchor(panel.get(), {.left = 0, .top = 0, .right = 0, .bottom = 0});
}

void DailyRewardButton::addText(const std::string& text, double middle, double room)
{
    // The label must suit the panel behind it, so the same state that chooses the other image
    // there chooses the paper label here.
    const Ref<Label> label =
        addChild(mState == STATE_UPCOMING ? ControlLabelFactory::createPaperLabel(text, HAlign::Center)
                                          : ControlLabelFactory::createBodyLabel(text, HAlign::Center));
    label->setWidth(room);
    label->setFit(2);
    anchor(label.get(), {.middleX = middle, .middleY = 0});
}

void DailyRewardButton::addCollectButton()
{
    // The translated text is a pattern into which the reward's description is put.
    const std::string text =
        KSString::format(AssetManager::getTextFromId(TextIds::MB_DAILY_REWARD_COLLECT), mReward->mDesc);
    const Ref<KSControlButton> button =
        addChild(ControlButtonFactory::createIconImgButton("", createPicture(*mReward, BUTTON_IMG_SIZE), text));
    button->setWidth(BUTTON_WIDTH);
    button->setHeight(BUTTON_HEIGHT);
    anchor(button.get(), {.right = BUTTON_RIGHT, .middleY = 0});
}

void DailyRewardButton::addRibbon()
{
    const auto ribbon = addChild(create<Container>());
    ribbon->addChild(AssetManager::getImageByID(Ids::IMG_ANIMS_DAILY_REWARD_RIBBON_ID));
    const Ref<Label> text = ribbon->addChild(
        ControlLabelFactory::createPaperLabel(AssetManager::getTextFromId(TextIds::MB_DAILY_REWARD_COLLECTED)));
    // The format is fetched, changed and set again, so that everything but the size stays as the
    // factory made it.
    TextFormat format = text->format();
    format.size = RIBBON_LABEL_SIZE;
    text->setFormat(format);
    // Width and height have to be those of the new size before the pivot is taken from them. With
    // the pivot in its middle the label turns around that point, and RIBBON_LABEL places the
    // middle, however long the translation is.
    text->validate();
    text->pivotX = text->width() / 2;
    text->pivotY = text->height() / 2;
    text->rotation = RIBBON_LABEL_ROTATION;
    text->setPosition(RIBBON_LABEL.x, RIBBON_LABEL.y);
    // The negative distance lets the ribbon stick out 14 beyond the row's upper left corner.
    anchor(ribbon.get(), {.left = RIBBON_BEYOND_CORNER, .top = RIBBON_BEYOND_CORNER});
}
