/*
 * Builds the dialog of a locked gate from top to bottom: the reward as a locked figure, a panel
 * with the star progress and text, the rows of buttons, and the friends. Numbers, slots and the
 * reward type come from GateLockedScreen, so its gate must be set before loading starts, since the
 * type decides which assets are fetched. Buying and asking go back to the screen through button
 * ids; the friends' panel is made to act like a button for that.
 */
#include "screens/rewards/GateLockedScreenView.h"

#include "configs/LoadGroups.h"
#include "framework/assets/AssetManager.h"
#include "framework/graphics/ProgressBarWithImages.h"
#include "framework/utils/KSString.h"
#include "metagame/catalogue/PetConfig.h"
#include "scene/TouchEvent.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/components/ControlLabelFactory.h"
#include "screens/components/ShopButton.h"
#include "screens/rewards/FriendRequestObjView.h"
#include "screens/rewards/GateLockedScreen.h"
#include "screens/rewards/RewardAnim.h"

using Definition = GateLockedScreenDefinition;

namespace {

constexpr double LOCKED_BOX_WIDTH = 608;
constexpr double FIGURE_HEIGHT = 152;
constexpr double PAD = 15, GAP = 10, PANEL_GAP = 12;
constexpr double STAR_HEIGHT = 84, STAR_TEXT_SIZE = 30; // without its picture's empty border
constexpr double BAR_GAP = 20, FRIENDS_GAP = 60;
constexpr double LOCK_OFFSET_Y = 124;      // above the dialog
// The dialog moves down by this much below the top bar, because the lock rises above its upper
// edge.
constexpr double MENU_EXTRA_OFFSET_Y = 55; // makes room for it
constexpr double GATE_UNLOCK_BG_WIDTH = 450, GATE_UNLOCK_BTN_WIDTH = 150;

// The share of the stars, with their number on a star beside it.
Ref<DisplayObject> createStarCounter(int stars, int needed)
{
    // Star and text are both anchored to the middle, so the numbers stay centred on the star
    // however long they are.
    const auto counter = create<LayoutGroup>(Layout{.kind = Layout::Anchored});
    const Ref<Image> star = counter->addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_MAP_PROGRESS_STAR_ID));
    counter->anchor(star.get(), {.middleX = 0, .middleY = 0});
    const Ref<Label> text =
        counter->addChild(ControlLabelFactory::createOutlinedLabel(KSString::format("%n/%n", stars, needed)));
    // The format is changed in a local copy and takes effect only through setFormat.
    TextFormat format = text->format();
    format.size = STAR_TEXT_SIZE;
    text->setFormat(format);
    counter->anchor(text.get(), {.middleX = 0, .middleY = 0});
    counter->setHeight(STAR_HEIGHT);
    return counter;
}

} // namespace

GateLockedScreenView::GateLockedScreenView(KSScreen& screen) : MBScreenView(screen) { mBoxWidth = LOCKED_BOX_WIDTH; }

GateLockedScreen& GateLockedScreenView::gate() const { return dynamic_cast<GateLockedScreen&>(mSceneScreen); }

void GateLockedScreenView::initPreLoading(AssetLoaderBulk& loader)
{
    MBScreenView::initPreLoading(loader);
    loader.addAtlasToUrlLoader(Ids::ATLAS_SCREEN_MAP_ID);
    // A gate gives either a pet or something shown with the daily reward's assets. Only the set
    // that the figure needs is loaded.
    if (PetConfig::isPetFamily(gate().getRewardType()))
        LoadGroups::loadPet(loader, gate().getRewardType());
    else
        LoadGroups::loadDailyReward(loader);
}

void GateLockedScreenView::initPostLoading()
{
    MBScreenView::initPostLoading();
    // The top bar comes first, as the position of the dialog is measured from its lower edge.
    createTopBar(mSceneScreen.mDefinition->mTopBarTouchable);
    positionMainContainter();
    addLock();
}

void GateLockedScreenView::positionMainContainter(double offsetX, double)
{
    // The caller's vertical offset is dropped on purpose: whoever calls this, the dialog stays
    // below the top bar with room for the lock.
    MBScreenView::positionMainContainter(offsetX, getOffsetBelowTopBar() + MENU_EXTRA_OFFSET_Y);
}

void GateLockedScreenView::addLock()
{
    const Ref<Image> lock = mFront->addChild(AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_LOCK_OVERLAY_ID));
    lock->touchable = false;
    // Centred on the dialog's width: a lock 208 wide would start at 200 of the 608. The negative
    // height lifts it over the upper edge, and since it takes no touches it blocks nothing beneath
    // it.
    lock->setPosition((LOCKED_BOX_WIDTH - lock->width()) / 2, -LOCK_OFFSET_Y);
}

// Content.

void GateLockedScreenView::addGroup()
{
    MBScreenView::addGroup();
    // The base class has made the container by now; only the gap changes, and the rest of its
    // layout is kept.
    Layout layout = mMainSpriteScrollContainer->layout();
    layout.gap = PANEL_GAP;
    mMainSpriteScrollContainer->setLayout(layout);
}

void GateLockedScreenView::createMainImg()
{
    // The figure gets the whole content width but a fixed height, so the panels below start at the
    // same place for every reward.
    mMainSpriteScrollContainer->addChild(create<RewardAnim>(gate().getRewardType(), RewardAnim::STATE_LOCKED,
                                                            Point{contentWidth(), FIGURE_HEIGHT},
                                                            mSceneScreen.mSkeletonClock));
}

void GateLockedScreenView::createBody()
{
    const Ref<LayoutGroup> panel = mMainSpriteScrollContainer->addChild(
        makePanel({.kind = Layout::Column, .gap = GAP, .padding = Insets::even(PAD), .horizontal = HAlign::Center}));
    addProgress(*panel);
    // The text is 60 narrower than the content: 30 for the panel's padding on both sides, and as
    // much again as a margin.
    mBodyLabel = panel->addChild(
        ControlLabelFactory::createBodyLabel(gate().getBodyText(), HAlign::Center, contentWidth() - 4 * PAD));
    mBodyLabel->setFit(3);
}

void GateLockedScreenView::addProgress(Container& panel) const
{
    const int stars = gate().getCurrentStars(), needed = gate().getNeededStars();
    const auto row =
        panel.addChild(create<LayoutGroup>(Layout{.kind = Layout::Row, .gap = BAR_GAP, .vertical = VAlign::Center}));
    const auto bar = row->addChild(create<ProgressBarWithImages>(
        AssetManager::getTextureByID(Ids::IMG_SCREEN_MAP_PROGRESS_BAR_EMPTY_ID),
        GameSprite::Frames{AssetManager::getTextureByID(Ids::IMG_SCREEN_MAP_PROGRESS_BAR_FULL_ID)}));
    // 30 of 40 stars fill three quarters. More than enough stops at a full bar, and a gate that
    // needs none is full too, which also avoids dividing by zero. The counter beside it shows the
    // numbers as they are, even 45/40.
    bar->setValue(needed > 0 ? std::min(1.0, static_cast<double>(stars) / needed) : 1);
    row->addChild(createStarCounter(stars, needed));
}

void GateLockedScreenView::createFooter()
{
    // The row bears the friend request's id, so triggering it stands for a press of that button.
    const auto row = create<KSRow>(std::string(Definition::BTN_ID_GATE_LOCKED_FRIEND_REQUEST),
                                   Layout{.kind = Layout::Column, .horizontal = HAlign::Center});
    const Ref<LayoutGroup> panel = row->addChild(makePanel({.kind = Layout::Row,
                                                            .gap = FRIENDS_GAP,
                                                            .padding = Insets::sides(2 * PAD, PAD),
                                                            .horizontal = HAlign::Center,
                                                            .vertical = VAlign::Center}));
    for (const FriendRequestObj& slot : gate().getFriendReqObjs())
        panel->addChild(create<FriendRequestObjView>(slot));
    // The listener sits on the row itself, so a plain pointer is enough; a Ref in it would make
    // the row hold on to itself.
    const auto onTouch = [button = row.get()](Event& event) {
        const Touch* ended = static_cast<TouchEvent&>(event).touch(button, TouchPhase::Ended);
        // Counts as a press only when the finger is lifted inside the row and the touch was not
        // cancelled. Whoever slides off the panel before letting go asks nobody.
        if (ended && !ended->cancelled && button->hitTest(ended->location(button)))
            button->dispatchEventWith(PushButton::TRIGGERED);
    };
    row->addEventListener(TouchEvent::TOUCH, Listener(row.get(), onTouch));
    place(row, *mMainSpriteScrollContainer);
}

Ref<DisplayObject> GateLockedScreenView::makeButton(const std::string& buttonId, const std::string& text) const
{
    // The price and picture come from the shop item, so without it even the unlock id gets the
    // base class's button.
    const Ref<ShopItemData> item = GateLockedScreen::getUnlockItem();
    if (buttonId != Definition::BTN_ID_GATE_LOCKED_UNLOCK || !item)
        return MBScreenView::makeButton(buttonId, text);
    // The row takes its words from the item, and the text passed in goes unused.
    return create<ShopButton>(buttonId,
                              ShopButton::Content{.icon = item->getImg(),
                                                  .text = item->mDesc,
                                                  .buttonText = item->getPriceText(),
                                                  .buttonIcon = Ids::IMG_ALWAYS_LOADED_GOLD_BTN_ICON_ID,
                                                  .width = GATE_UNLOCK_BG_WIDTH,
                                                  .buttonWidth = GATE_UNLOCK_BTN_WIDTH});
}
