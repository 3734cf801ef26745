#include "screens/components/TopBar.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/stack/KSTransitionHelper.h"

namespace {

constexpr double PAD = 15, PAD_TOP = 5, GAP = 20;

} // namespace

TopBar::TopBar(const Shown& shown, const Ref<KSJuggler>& juggler)
    : LayoutGroup({.kind = Layout::Row,
                   .gap = GAP,
                   .padding = {PAD, TopBar::OFFSCREEN_HEIGHT + PAD_TOP, PAD, PAD},
                   .vertical = VAlign::Bottom}),
      mLivesBar(shown.lives ? create<LivesBar>(shown.touchable) : nullptr),
      mFoodBar(shown.food ? create<FoodBar>(shown.touchable, juggler) : nullptr),
      mGoldBar(shown.gold ? create<GoldBar>(shown.touchable) : nullptr)
{
}

void TopBar::init()
{
    for (const Ref<CounterBar>& counter :
         {Ref<CounterBar>(mLivesBar), Ref<CounterBar>(mFoodBar), Ref<CounterBar>(mGoldBar)})
        if (counter)
            addChild(counter);
    if (numChildren() > 0)
        setBackground(AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_BG_NARROW_ID));
}

bool TopBar::update()
{
    const bool lives = mLivesBar && mLivesBar->update();
    const bool food = mFoodBar && mFoodBar->update();
    const bool gold = mGoldBar && mGoldBar->update();
    return lives || food || gold;
}

void TopBar::animateOffScreen(Juggler& juggler)
{
    KSTransitionHelper::makeInvisible(std::static_pointer_cast<DisplayObject>(shared_from_this()), juggler);
    if (mFoodBar)
        mFoodBar->animateOffScreen();
}
