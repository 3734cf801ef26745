/*
 * Draws the shop's dialog: a row for each button, the timer for lives, a glow in the shop's colour
 * and, at times, a banner in place of the title. What to show is asked of ShopScreen, while this
 * view only decides how it looks. initPostLoading() lets the base build the dialog first, because
 * the timer, the position and the glow all need its container. After that, update() keeps the
 * timer's text current.
 */
#include "screens/shop/ShopScreenView.h"

#include "configs/CalloutConstants.h"
#include "configs/LoadGroups.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/settings/GameSettings.h"
#include "framework/utils/KSString.h"
#include "metagame/shop/ShopConfig.h"
#include "screens/components/ControlLabelFactory.h"
#include "screens/components/ShopButton.h"
#include "screens/shop/ShopScreen.h"

using Definition = ShopScreenDefinition;

namespace {

constexpr double WIDE_BUTTON = 210; // of the shop's own rows, which have words on it
constexpr double REMOVE_ADS_Y = 0, BELOW_REMOVE_ADS = 12;

std::uint32_t glowColour(const ShopScreen& shop)
{
    constexpr std::uint32_t GOLD = 0xCC7AFF, FOOD = 0x65C8D0, LIVES = 0xFA7D8D, OTHERS = 0xFFFFFF;
    return shop.isShopType(Definition::TYPE_GOLD) ? GOLD
        : shop.isShopType(Definition::TYPE_FOOD)  ? FOOD
        : shop.isShopType(Definition::TYPE_LIVES) ? LIVES
                                                  : OTHERS;
}

} // namespace

// The cast throws if the view is given any screen other than a ShopScreen.
ShopScreenView::ShopScreenView(KSScreen& screen) : MBScreenView(screen), mShop(dynamic_cast<ShopScreen&>(screen))
{
    mBoxWidth = LARGEST_WIDTH;
}

void ShopScreenView::initPreLoading(AssetLoaderBulk& loader)
{
    MBScreenView::initPreLoading(loader);
    LoadGroups::loadShop(loader);
}

void ShopScreenView::initPostLoading()
{
    MBScreenView::initPostLoading();
    // Every shop gets this label; outside the lives shop its text is simply empty.
    mLivesTimer = mMainSpriteScrollContainer->addChild(
        ControlLabelFactory::createPaperLabel(mShop.getLivesTimerText(), HAlign::Center));
    createTopBar(mSceneScreen.mDefinition->mTopBarTouchable);
    // Follows createTopBar(), because the dialog is placed by the offset below that bar. The glow
    // comes last, as it is measured from the finished container.
    positionMainContainter();
    showGlow();
}

void ShopScreenView::createMainImg()
{
    if (!mShop.showRemoveAds())
        return;
    const Ref<Image> banner = mBg->addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_SHOP_REMOVE_ADS_ID));
    // Centred: a banner 400 wide in a box of 600 starts at x = 100.
    banner->setPosition((mBoxWidth - banner->width()) / 2, REMOVE_ADS_Y);
    Layout layout = mMainSpriteScrollContainer->layout();
    // Pushes the content down so that it clears the banner. A banner 80 high gives a top padding
    // of 0 + 80 + 12 = 92.
    layout.padding.top = banner->y + banner->height() + BELOW_REMOVE_ADS;
    mMainSpriteScrollContainer->setLayout(layout);
}

void ShopScreenView::positionMainContainter(double offsetX, double)
{
    // The caller's vertical offset is ignored on purpose of the top bar: the dialog keeps below
    // it, and only the horizontal offset passes through.
    KSScreenView::positionMainContainter(offsetX, getOffsetBelowTopBar());
}

void ShopScreenView::onTransitionOnComplete()
{
    MBScreenView::onTransitionOnComplete();
    // The screen has its own work to do at this point, the hint to refill lives, and is told from
    // here.
    mShop.onTransitionOnComplete();
}

void ShopScreenView::update()
{
    MBScreenView::update();
    // The label exists only after initPostLoading(), so an earlier update has to do without it.
    if (mLivesTimer)
        mLivesTimer->setText(mShop.getLivesTimerText());
}

// From the text down, when there is something to shine on.
void ShopScreenView::showGlow()
{
    if (!mShop.isLoaded())
        return;
    const Ref<Image> glow = mBg->addChild(AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_GENERIC_GLOW_ID));
    glow->color = glowColour(mShop);
    glow->alpha = 0.7;
    glow->y = mBodyLabel->y + mBodyLabel->height();
    glow->setWidth(mMainSpriteScrollContainer->width());
    // Reaches down to the container's lower edge. Text at 100 with a height of 40 puts the glow at
    // 140, and a container 500 high leaves it 360.
    glow->setHeight(mMainSpriteScrollContainer->height() - glow->y);
}

Ref<DisplayObject> ShopScreenView::makeButton(const std::string& buttonId, const std::string& text) const
{
    // Adds the button's text to whatever content a row has. The leading :: is needed below,
    // because this lambda's name hides the global function.
    const auto create = [&](ShopButton::Content content) {
        content.buttonText = text;
        return ::create<ShopButton>(buttonId, std::move(content));
    };
    // Items come first. Those sold for money carry no gold icon beside their price, and the lives
    // shop shows no discounts.
    if (const Ref<ShopItemData> item = mShop.getItem(buttonId))
        return create(
            {.icon = item->getImg(),
             .text = item->mDesc,
             .discount = mShop.isShopType(Definition::TYPE_LIVES) ? "" : item->mDiscountText,
             .buttonIcon = item->isRealMoneyIAP() ? ShopButton::NO_ICON : Ids::IMG_ALWAYS_LOADED_GOLD_BTN_ICON_ID});

    const std::string life = AssetManager::getTextFromId(TextIds::MB_ADD_LIFE);
    const std::string food =
        KSString::format(AssetManager::getTextFromId(TextIds::MB_FOOD_REWARD), ShopConfig::FOOD_PER_VID_WATCH);
    // The rows refer to the strings above and do not copy them, so those have to stay alive while
    // the table is in use.
    const struct {
        std::string_view id;
        int icon;
        const std::string& text;
    } rows[] = {
        {Definition::BTN_ID_SHOP_LIVES_ASK, Ids::IMG_SCREEN_SHOP_LIFE_ASK_ID, life},
        {Definition::BTN_ID_SHOP_LIVES_VID, Ids::IMG_SCREEN_SHOP_OPTIN_VIDEO_HEARTS_ID, life},
        {Definition::BTN_ID_SHOP_FOOD_VID, Ids::IMG_SCREEN_SHOP_OPTIN_VIDEO_FOOD_ID, food},
    };
    for (const auto& row : rows)
        if (row.id == buttonId)
            return create({.icon = AssetManager::getImageByID(row.icon), .text = row.text, .buttonWidth = WIDE_BUTTON});
    // Everything else, the close button among them, looks as in any other dialog.
    return MBScreenView::makeButton(buttonId, text);
}

KSView::CalloutTarget ShopScreenView::getCalloutTarget(std::string_view targetId, int cell)
{
    const auto refill =
        mButtons.find(std::string(Definition::LIFE_ITEM_BTN_PREFIX) + std::string(ShopConfig::LIFE_REFILL_ID));
    // The refill may have no row, for instance while the shop is not loaded; the base then answers
    // for the target.
    if (targetId == CalloutConstants::TARGET_SHOP_LIVES_REFILL && refill != mButtons.end())
        return refill->second;
    return MBScreenView::getCalloutTarget(targetId, cell);
}
