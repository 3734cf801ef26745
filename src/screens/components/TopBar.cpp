/*
 * Chooses the counters once, in the constructor; init() then adds them as children, lives first,
 * and update() and getBar() go through the same list. A currency that comes into use later
 * therefore needs a new strip to be seen. The food counter is in the list and also in mFoodBar,
 * for what only it can do.
 */
#include "screens/components/TopBar.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/stack/KSTransitionHelper.h"
#include "metagame/currencies/CurrencyController.h"
#include "metagame/currencies/LivesController.h"

#include <algorithm>

namespace {

constexpr double PAD = 15, PAD_TOP = 5, GAP = 20;

} // namespace

// The upper padding, 100 + 5, keeps the counters out of the part that lies above the edge.
TopBar::TopBar(bool touchable, const Ref<KSJuggler>& juggler, const Counters& always)
    : LayoutGroup({.kind = Layout::Row,
                   .gap = GAP,
                   .padding = {PAD, TopBar::OFFSCREEN_HEIGHT + PAD_TOP, PAD, PAD},
                   .vertical = VAlign::Bottom}),
      mLivesBar(always.lives || LivesController::getInstance().livesActive() ? create<LivesBar>(touchable) : nullptr)
{
    for (const Currency* currency : Currency::all()) {
        // Currencies are compared by address, here and in getBar(), so a copy of one would not be
        // found.
        const bool isAlways = std::ranges::find(always.currencies, currency) != always.currencies.end();
        if (!isAlways && !CurrencyController::of(*currency).showBar())
            continue;
        if (currency == &Currency::FOOD)
            mCurrencyBars.push_back(mFoodBar = create<FoodBar>(touchable, juggler));
        else
            mCurrencyBars.push_back(create<CurrencyBar>(*currency, touchable));
    }
}

void TopBar::init()
{
    if (mLivesBar)
        addChild(mLivesBar);
    for (const Ref<CurrencyBar>& counter : mCurrencyBars)
        addChild(counter);
    // A strip without counters gets no background either, so nothing of it shows.
    if (numChildren() > 0)
        setBackground(AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_BG_NARROW_ID));
}

bool TopBar::update()
{
    bool hasChanged = mLivesBar && mLivesBar->update();
    // The operator |= always evaluates its right side, so each counter is updated even when one
    // before it has changed.
    for (const Ref<CurrencyBar>& counter : mCurrencyBars)
        hasChanged |= counter->update();
    return hasChanged;
}

Ref<CurrencyBar> TopBar::getBar(const Currency& currency) const
{
    const auto found = std::ranges::find(mCurrencyBars, &currency, [](const auto& bar) { return &bar->mCurrency; });
    return found == mCurrencyBars.end() ? nullptr : *found;
}

void TopBar::animateOffScreen(Juggler& juggler)
{
    // shared_from_this() requires that the strip is already held by a Ref.
    KSTransitionHelper::makeInvisible(std::static_pointer_cast<DisplayObject>(shared_from_this()), juggler);
    if (mFoodBar)
        mFoodBar->animateOffScreen();
}
