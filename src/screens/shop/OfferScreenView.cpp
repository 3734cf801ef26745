/*
 * Lays out an offer as a row of tiles with plus signs between them, above a box with the combined
 * value and the time left. A discount adds a slanted ribbon, and tiles that ask for it get rays
 * behind them. The body is made of the tiles and the price box; ribbon and rays follow in
 * initPostLoading, as they are placed by the measures of what is already there. After that, update
 * only refreshes the timer, while the rays keep themselves going through their tweens.
 */
#include "screens/shop/OfferScreenView.h"

#include "configs/LoadGroups.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/utils/KSString.h"
#include "framework/utils/KSUtils.h"
#include "screens/components/ControlLabelFactory.h"
#include "screens/shop/OfferScreen.h"

#include <numbers>

namespace {

constexpr double WIDTH = 592;
constexpr double TILE_GAP = 8, PLUS_WIDTH = 34;
constexpr double PRICE_BOX_WIDTH = 458;
constexpr Point RIBBON_FROM_CORNER = {16, 19};    // within the dialog's frame
constexpr Point RIBBON_TEXT_MIDDLE = {0.62, 0.6}; // parts of the ribbon
constexpr double RIBBON_TEXT_WIDTH = 200;

} // namespace

OfferScreenView::OfferScreenView(KSScreen& screen)
    : MBScreenView(screen), mOfferScreen(dynamic_cast<OfferScreen&>(screen))
{
    mBoxWidth = WIDTH;
}

void OfferScreenView::initPreLoading(AssetLoaderBulk& loader)
{
    MBScreenView::initPreLoading(loader);
    LoadGroups::loadShop(loader);
}

void OfferScreenView::initPostLoading()
{
    MBScreenView::initPostLoading();
    // The ribbon needs the size of the dialog and the rays need the places of the tiles, so both
    // come after the base class has done its part.
    createRibbon();
    for (const Ref<OfferWidget>& tile : mOfferWidgets)
        if (tile->hasRays())
            createRays(*tile);
}

void OfferScreenView::createBody()
{
    MBScreenView::createBody();
    createTiles();
    createPriceBox();
}

void OfferScreenView::createTiles()
{
    const auto& items = mOfferScreen.getOffer().mSubItems;
    const auto row = mMainSpriteScrollContainer->addChild(
        create<LayoutGroup>(Layout{.kind = Layout::Row, .gap = TILE_GAP, .vertical = VAlign::Top}));
    // Each plus takes its own width and a gap on both sides, 50 in all. Three items have two
    // pluses, so 100 are taken off, and a content width of 520 leaves 140 for each tile.
    const double pluses = (static_cast<double>(items.size()) - 1) * (PLUS_WIDTH + 2 * TILE_GAP);
    // The lower bound of 1 avoids a division by zero for an offer without items.
    const double room = (contentWidth() - pluses) / static_cast<double>(std::max<std::size_t>(items.size(), 1));
    for (const OfferSubItem& item : items) {
        // The list is still empty at the first tile, so no plus stands before it.
        if (!mOfferWidgets.empty()) { // beside the picture, not the text
            const auto plus = row->addChild(create<LayoutGroup>(
                Layout{.kind = Layout::Row, .horizontal = HAlign::Center, .vertical = VAlign::Center}));
            plus->addChild(ControlLabelFactory::createOutlinedHeaderLabel("+"));
            plus->setWidth(PLUS_WIDTH);
            plus->setHeight(OfferWidget::IMG_SIZE);
        }
        mOfferWidgets.push_back(row->addChild(create<OfferWidget>(item, room)));
    }
}

void OfferScreenView::createPriceBox()
{
    const Ref<LayoutGroup> box = mMainSpriteScrollContainer->addChild(
        makePanel({.kind = Layout::Column, .padding = Insets::sides(20, 10), .horizontal = HAlign::Center}));
    box->setWidth(PRICE_BOX_WIDTH);
    box->addChild(ControlLabelFactory::createBodyLabel(AssetManager::getTextFromId(TextIds::MB_OFFER_COMBINED_VALUE)));
    const auto value =
        box->addChild(create<LayoutGroup>(Layout{.kind = Layout::Row, .gap = 10, .vertical = VAlign::Center}));
    value->addChild(ControlLabelFactory::createHeaderLabel(KSString::format("%n", mOfferScreen.getOffer().mGoldValue),
                                                           HAlign::Center, ControlLabelFactory::NO_WRAP,
                                                           ControlLabelFactory::WHITE));
    const Ref<Image> gold = value->addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_SHOP_GOLD1_ID));
    gold->setScale(0.6);
    mTimer = box->addChild(ControlLabelFactory::createBodyLabel(mOfferScreen.getTimerText()));
}

void OfferScreenView::createRibbon()
{
    const std::string& discount = mOfferScreen.getOffer().mDiscountText;
    if (discount.empty())
        return;
    const Ref<Image> ribbon =
        mFront->addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_SHOP_SPECIAL_OFFER_RIBBON_ID));
    const ScrollContainer& box = *mMainSpriteScrollContainer;
    // The ribbon sits in the lower right corner: in a box 592 wide, one of 200 starts at 376 and
    // ends 16 before the edge.
    ribbon->setPosition(box.width() - ribbon->width() - RIBBON_FROM_CORNER.x,
                        box.height() - ribbon->height() - RIBBON_FROM_CORNER.y);
    const Ref<Label> text = mFront->addChild(ControlLabelFactory::createSpecialOfferLabel(discount, HAlign::Center));
    text->setLimits({.maxWidth = RIBBON_TEXT_WIDTH});
    text->setFit(1, 0.4);
    // The pivot is half the label's size, so the limits and the fit have to take effect before the
    // size is read.
    text->validate();
    text->pivotX = text->width() / 2;
    text->pivotY = text->height() / 2;
    // An eighth of a turn, around the middle of the text because of the pivot set above.
    text->rotation = -std::numbers::pi / 4;
    text->setPosition(ribbon->x + ribbon->width() * RIBBON_TEXT_MIDDLE.x,
                      ribbon->y + ribbon->height() * RIBBON_TEXT_MIDDLE.y);
}

// They turn behind the dialog's content, now dim, now bright.
void OfferScreenView::createRays(const OfferWidget& tile)
{
    const Ref<Image> rays = mBg->addChild(AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_BIGSUN_ID));
    rays->pivotX = rays->width() / 2;
    rays->pivotY = rays->height() / 2;
    const KSImageLoader& picture = *tile.picture();
    // The picture lies deep inside the row, so its middle is converted to the container's
    // coordinates. The rays are a child of mBg, so this fits only as long as both share an origin.
    const Matrix toBox = picture.matrixTo(mMainSpriteScrollContainer.get());
    const Point middle = toBox.apply(Point{picture.width() / 2, picture.height() / 2});
    rays->setPosition(middle.x, middle.y);
    rays->setScale(0.15);
    rays->alpha = 0;
    // The rays grow from small and invisible to full size in a quarter of a second, then turnRays
    // takes over.
    mSceneScreen.mScreenJuggler
        ->tween(rays, 0.25, {{"alpha", 0.3}, {"scaleX", 1}, {"scaleY", 1}, {"rotation", 0.35}}, "easeIn")
        ->onComplete = Callback<>(this, &OfferScreenView::turnRays, rays);
}

// Each by chance, so that those of neighbours don't breathe as one.
void OfferScreenView::turnRays(const Ref<Image>& rays)
{
    constexpr double SECONDS = 2.5, TURN = 0.5, BRIGHT = 0.2;
    // The entrance ends at an alpha of 0.3, which counts as bright, so the first turn dims the
    // rays to between 0.1 and 0.2. The next one brightens them again and makes them larger.
    const bool isBright = rays->alpha >= BRIGHT;
    const double alpha = isBright ? KSUtils::randRangeNumber(0.1, BRIGHT) : KSUtils::randRangeNumber(BRIGHT, 0.4);
    const double scale = isBright ? KSUtils::randRangeNumber(1.2, 1.4) : KSUtils::randRangeNumber(1.4, 1.8);
    mSceneScreen.mScreenJuggler
        ->tween(rays, SECONDS,
                {{"alpha", alpha}, {"scaleX", scale}, {"scaleY", scale}, {"rotation", rays->rotation + TURN}})
        ->onComplete = Callback<>(this, &OfferScreenView::turnRays, rays);
}

void OfferScreenView::update()
{
    MBScreenView::update();
    // The text is renewed every tenth frame, which spares formatting and layout in the others.
    // Frames are counted only once the timer exists.
    if (mTimer && ++mFrames % 10 == 0)
        mTimer->setText(mOfferScreen.getTimerText());
}
