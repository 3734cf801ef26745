/*
 * Holds the offer that is shown, starts its time, tells how much is left and handles the purchase.
 * setDefinition has to come first, because the other methods use mOffer without a check. The buy
 * button sends the item's id with a callback, and onPaid then leads to the success screen or
 * reports the failure.
 */
#include "screens/shop/OfferScreen.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "framework/utils/KSString.h"
#include "framework/utils/KSUtils.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/shop/ShopConfigManager.h"
#include "screens/shop/ShopPurchaseScreenDefinition.h"

#include <algorithm>

void OfferScreen::setDefinition(const Ref<KSScreenDef>& definition)
{
    // The item comes as an object or as an id to look up. The empty item is the last resort, so
    // mOffer is never null from here on.
    mOffer = definition->mData.object<ShopItemData>();
    if (!mOffer) // makers name it
        mOffer = ShopConfigManager::getInstance().getShopItemById(definition->mData.text());
    if (!mOffer)
        mOffer = create<ShopItemData>(""); // which nobody can buy
    MBScreen::setDefinition(definition);
}

void OfferScreen::onLoadingComplete()
{
    const OfferProfileData* state = profile().getOfferDatabyId(mOffer->mId);
    // The start is set only once, so opening the offer again doesn't prolong it.
    if (state && !state->isStarted())
        profile().change([this](GameSave& save) { save.mOfferSaveData.at(mOffer->mId).setStarted(profile().now()); });
    profile().incOfferScreenShownCount(profile().now(), mOffer->mId);
    MBScreen::onLoadingComplete();
}

std::string OfferScreen::getTitleText() const { return AssetManager::getTextFromId(TextIds::MB_SPECIAL_OFFER); }

std::string OfferScreen::getTimerText() const
{
    constexpr double HOUR = 3600 * 1000;
    const OfferProfileData* state = profile().getOfferDatabyId(mOffer->mId);
    const double start = state ? state->getKeyVal(OfferProfileData::TIME_STAMP_START_KEY) : 0;
    const double total = mOffer->mTimeHrs * HOUR;
    // All in milliseconds: 12 hours into an offer of 48, 129,600,000 are left, which is 36 hours.
    // The limits keep an expired offer at zero and a clock that was set back from showing more
    // than the full time. Without a saved start, the start counts as 0.
    const double left = std::clamp(start + total - profile().now(), 0., total);
    return KSString::format(AssetManager::getTextFromId(TextIds::MB_OFFER_ENDS),
                            KSUtils::getTimeFromMillisecs(static_cast<std::int64_t>(left)));
}

std::vector<MenuButton> OfferScreen::getButtons() const
{
    return {{BTN_ID_OFFER_BUY, -1, &OfferScreen::buy}, {BTN_ID_OFFER_CLOSE, -1, Actions::GOTO_PREVIOUS_POP_CURRENT}};
}

std::string OfferScreen::getButtonText(const std::string& buttonId) const
{
    // The price comes from the item, not from a text id, which is why the buy button is listed
    // with -1.
    return buttonId == BTN_ID_OFFER_BUY ? mOffer->getPriceText() : MBScreen::getButtonText(buttonId);
}

void OfferScreen::buy()
{
    send(Actions::IN_APP_PURCHASE,
         Value::Record{{"itemId", mOffer->mId}, {"callback", Value::Function(this, &OfferScreen::onPaid)}});
}

void OfferScreen::onPaid(const Value& result)
{
    if (result["success"].truth())
        send(Actions::SPECIAL_OFFER_PURCHASE_SUCCESS_SCREEN);
    else
        ShopPurchaseScreenDefinition::showFailure(mOffer, result["error"].text());
}
