/*
 * Runs the shops for lives, food and gold from one table: kind() finds the row of the screen's
 * type, and texts, button ids, videos and analytics come from that row. A press arrives in
 * handleViewInput(), which checks the button again before it starts a purchase or a video.
 * Purchases answer through showBought() or onPaid(), a video through the callback built in
 * watchVideo(), which leads to endVideo(). The session's flag for available videos ties the video
 * methods together: it is cleared at the start and decides whether another may begin.
 */
#include "screens/shop/ShopScreen.h"

#include "configs/AudioConstants.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/audio/AudioManager.h"
#include "framework/services/AdColony.h"
#include "framework/services/ExtDunmarrow.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Connection.h"
#include "framework/shell/Actions.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/KSScreenView.h"
#include "framework/utils/KSString.h"
#include "metagame/currencies/CurrencyController.h"
#include "metagame/currencies/GoldController.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SessionData.h"
#include "metagame/shop/ShopConfig.h"
#include "metagame/shop/ShopConfigManager.h"
#include "metagame/shop/ShopDelivery.h"
#include "screens/callouts/CalloutConfig.h"
#include "screens/components/ShopButton.h"
#include "screens/shop/ShopPurchaseScreenDefinition.h"

using Definition = ShopScreenDefinition;
using Video = OptInVideoProfileData;

FIELDS(ShopScreenDefinition, KSScreenDef, FIELD(mType, TYPES))

// What differs between the shops.
struct ShopKind {
    int type;
    int title, text;
    std::vector<std::string_view> ownRows;
    std::string_view itemPrefix;
    // A function and not a list, so that the ids are read when somebody asks and not while this
    // global table is being initialised.
    std::vector<std::string> (*getItemIds)();
    std::string_view buyInit, buySuccess, closed; // for analytics
    std::string_view videoRow, videoKind;
    // Points into Config, so a zone that is set after the table was built is still seen. Null in
    // the shops without a video.
    const std::string* videoZone;
};

namespace {

// The default shop must stay last, because kind() falls back to the last row. Gold has no success
// action here, since buyWithMoney() does not use one.
const ShopKind KINDS[] = {
    {Definition::TYPE_LIVES,
     TextIds::MB_SHOP_LIVES_TITLE,
     TextIds::MB_SHOP_LIVES_DESC,
     {Definition::BTN_ID_SHOP_LIVES_VID, Definition::BTN_ID_SHOP_LIVES_ASK},
     Definition::LIFE_ITEM_BTN_PREFIX,
     [] {
         return std::vector<std::string>{std::string(ShopConfig::LIFE_SLOT_ID), std::string(ShopConfig::LIFE_REFILL_ID),
                                         std::string(ShopConfig::LIFE_VID_ID)};
     },
     Actions::SWRVE_BUY_LIFE_ITEM_INIT,
     Actions::SWRVE_BUY_LIFE_ITEM_SUCCESS,
     Actions::SWRVE_CLOSE_LIVES_SHOP,
     Definition::BTN_ID_SHOP_LIVES_VID,
     ShopConfig::OPT_IN_VIDEO_LIVES,
     &Config::ADCOLONY_ZONE_LIVES_ID},
    {Definition::TYPE_FOOD,
     TextIds::MB_SHOP_FOOD_TITLE,
     TextIds::MB_SHOP_FOOD_DESC,
     {Definition::BTN_ID_SHOP_FOOD_VID},
     Definition::FOOD_ITEM_BTN_PREFIX,
     [] { return ShopConfig::FOOD_ITEM_IDS; },
     Actions::SWRVE_BUY_FOOD_ITEM_INIT,
     Actions::SWRVE_BUY_FOOD_ITEM_SUCCESS,
     Actions::SWRVE_CLOSE_FOOD_SHOP,
     Definition::BTN_ID_SHOP_FOOD_VID,
     ShopConfig::OPT_IN_VIDEO_FOOD,
     &Config::ADCOLONY_ZONE_FOOD_ID},
    {Definition::TYPE_GOLD,
     TextIds::MB_SHOP_GOLD_TITLE,
     TextIds::MB_SHOP_GOLD_DESC,
     {},
     Definition::GOLD_ITEM_BTN_PREFIX,
     [] { return ShopConfig::GOLD_ITEM_IDS; },
     Actions::SWRVE_BUY_GOLD_ITEM_INIT,
     {},
     Actions::SWRVE_CLOSE_GOLD_SHOP},
    {Definition::TYPE_DEFAULT, TextIds::MB_SHOP_DEFAULT_TITLE, -1, {}, {}, [] { return std::vector<std::string>(); }},
};

// A negative id stands for no text; the default shop uses -1 for its body.
std::string text(int id) { return id < 0 ? "" : AssetManager::getTextFromId(id); }
ShopConfigManager& catalogue() { return ShopConfigManager::getInstance(); }
// An item is of use if its delivery would hand out at least one thing at this moment. The answer
// can change while the shop is open, so it is asked afresh each time.
bool canUse(const ShopItemData& item) { return !ShopDelivery::getInstance().getGoodsNow(item).empty(); }

// Desktops have no network that shows any.
bool hasVideos()
{
    return !ConfigFramework::isDesktop() && (Config::UNITY_ADS_ENABLED || Config::ADCOLONY_ADS_ENABLED);
}

} // namespace

const ShopKind& ShopScreen::kind() const
{
    for (const ShopKind& each : KINDS)
        if (isShopType(each.type))
            return each;
    // Reached by a type that no row names; it then gets the default title, no items and no body.
    return std::end(KINDS)[-1];
}

bool ShopScreen::isLoaded() const
{
    // Gold needs a connection as well as its catalogue, as it is sold for money. The other shops
    // can already open with the default catalogue.
    if (isShopType(Definition::TYPE_GOLD))
        return catalogue().isLoaded(true) && KSUtils::hasConnection();
    return catalogue().isDefaultLoaded() || catalogue().isLoaded();
}

// -- What it shows --

std::string ShopScreen::getTitleText() const { return showRemoveAds() ? "" : text(kind().title); }

std::string ShopScreen::getBodyText() const
{
    // An unloaded shop asks the player to connect, whatever its type.
    return text(isLoaded() ? kind().text : TextIds::MB_OFFLINE_CONNECT_FOR_FEATURE);
}

std::string ShopScreen::getLivesTimerText() const
{
    if (!isShopType(Definition::TYPE_LIVES))
        return {};
    return KSString::format(text(TextIds::MB_NEW_LIFE_IN), lives().livesFull() ? "00:00" : lives().getLivesText());
}

bool ShopScreen::showRemoveAds() const
{
    // While this holds, getTitleText() gives an empty title and the view draws its banner on that
    // band, so both must go by this one answer. The first purchase of gold ends it.
    return ConfigFramework::isAndroid() && Config::SHOW_ADS_REMOVE_BANNER && Config::DISABLE_ADS_AFTER_PURCHASE
        && Config::SHOW_ADS && isShopType(Definition::TYPE_GOLD) && isLoaded() && !profile().hasPurchasedGold();
}

std::vector<std::string> ShopScreen::getButtonIds() const
{
    // Closing must be possible even when nothing is loaded, so this id goes in before the check.
    std::vector<std::string> ids = {std::string(Definition::BTN_ID_SHOP_CLOSE)};
    if (!isLoaded())
        return ids;
    // The video row is left out where no network can show one; the other own rows stay.
    for (const std::string_view row : kind().ownRows)
        if (row != kind().videoRow || hasVideos())
            ids.emplace_back(row);
    // Items keep the order of the id list, and an id that the catalogue does not know is passed
    // over. The prefix put on here is what getItem() takes off again.
    for (const std::string& id : kind().getItemIds())
        if (const Ref<ShopItemData> item = catalogue().getShopItemById(id))
            if (id != ShopConfig::LIFE_SLOT_ID || canUse(*item)) // he will never need another one
                ids.push_back(std::string(kind().itemPrefix) + id);
    return ids;
}

std::string ShopScreen::getButtonText(const std::string& buttonId) const
{
    if (const Ref<ShopItemData> item = getItem(buttonId))
        return item->getPriceText();
    return text(buttonId == Definition::BTN_ID_SHOP_LIVES_ASK ? TextIds::MB_LIVESSHOP_ASK : TextIds::MB_WATCH_VIDEO);
}

bool ShopScreen::isButtonActive(const std::string& buttonId) const
{
    // The video row is settled before items are looked up, since its id begins with the item
    // prefix as well.
    if (buttonId == kind().videoRow)
        return canWatchVideo();
    if (buttonId == Definition::BTN_ID_SHOP_LIVES_ASK)
        return !lives().livesFull();
    const Ref<ShopItemData> item = getItem(buttonId);
    // An id without an item, such as that of the close button, counts as active.
    return !item || canUse(*item);
}

Ref<ShopItemData> ShopScreen::getItem(std::string_view buttonId) const
{
    const std::string_view prefix = kind().itemPrefix;
    // The shop's own rows share the prefix: BTN_ID_SHOP_LIVES_ASK is looked up as ASK. No
    // catalogue item may have such an id, or it would take over the text and look of that row.
    return buttonId.starts_with(prefix) ? catalogue().getShopItemById(buttonId.substr(prefix.size())) : nullptr;
}

void ShopScreen::onTransitionOnComplete()
{
    MBScreen::onTransitionOnComplete();
    const Ref<ShopItemData> refill = catalogue().getShopItemById(ShopConfig::LIFE_REFILL_ID);
    // The hint to refill comes only when it can be followed: the player cannot play, the refill
    // would give something, and his gold covers the price. With a price of 12, 12 units are enough
    // and 11 are not.
    if (isShopType(Definition::TYPE_LIVES) && refill && canUse(*refill) && !lives().canPlay()
        && GoldController::getInstance().getGoldUnits() >= refill->mPriceInHardCurrency)
        mCalloutManager->calloutEvent(CalloutConfig::EVENT_IN_SHOP_WITH_NO_LIVES_AND_ENOUGH_GOLD_FOR_REFILL);
}

void ShopScreen::onNews()
{
    refreshScreen();
    // The gold shop may have been opened offline. When the connection is back but the catalogue is
    // still missing, this asks for it again.
    if (isShopType(Definition::TYPE_GOLD) && !catalogue().isLoaded(true) && KSUtils::hasConnection())
        send(Actions::RELOAD_PREV_OFFLINE_CONFIGS);
}

// -- What the player does --

bool ShopScreen::showsPriceOf(const std::string& buttonId) const
{
    // Compares the label on the button with the text it would get now. A button that the view does
    // not hold passes, as there is no old price to mislead the player.
    const auto& buttons = static_cast<const KSScreenView&>(*mView).mButtons;
    const auto row = buttons.find(buttonId);
    return row == buttons.end() || dynamic_cast<const ShopButton&>(*row->second).label() == getButtonText(buttonId);
}

void ShopScreen::handleViewInput(const std::string& buttonId)
{
    if (isShopType(Definition::TYPE_LIVES))
        mCalloutManager->calloutEvent(CalloutConfig::EVENT_SHOP_LIVES_ITEM_PRESSED);
    // Closing is handled before the checks below, so that the player can leave whatever state the
    // rows are in. A row that is no longer active or shows an old price is only redrawn: nothing
    // is bought until he presses again.
    if (buttonId == Definition::BTN_ID_SHOP_CLOSE) {
        resumeMusic(); // the video that he asked for may never come
        send(Actions::GOTO_PREVIOUS_POP_CURRENT);
        if (!kind().closed.empty())
            send(kind().closed);
    } else if (!isButtonActive(buttonId) || !showsPriceOf(buttonId)) // lives may have come back meanwhile
        mView->refreshButtons();
    else if (buttonId == Definition::BTN_ID_SHOP_LIVES_ASK)
        lives().askForLives();
    else if (buttonId == kind().videoRow)
        watchVideo();
    else if (const Ref<ShopItemData> item = getItem(buttonId))
        isShopType(Definition::TYPE_GOLD) ? buyWithMoney(item) : buyWithGold(item);
}

void ShopScreen::buyWithGold(const Ref<ShopItemData>& item)
{
    // The analytics ids and the callback travel on the item itself, so they have to be set before
    // it is sent.
    item->mPurchaseSwrveInitId = kind().buyInit;
    item->mPurchaseSwrveSuccessId = kind().buySuccess;
    item->mPurchaseCallback = {this, &ShopScreen::showBought};
    send(Actions::BUY_ITEM_WITH_GOLD, item);
}

void ShopScreen::buyWithMoney(const Ref<ShopItemData>& item)
{
    send(kind().buyInit, item);
    // Only the id goes along; onPaid() finds the item again by the id in the answer.
    send(Actions::IN_APP_PURCHASE,
         Value::Record{{"itemId", item->mId}, {"callback", Value::Function(this, &ShopScreen::onPaid)}});
}

void ShopScreen::onPaid(const Value& result)
{
    if (result["success"].truth())
        return showBought();
    // The catalogue may not know the id by now; showFailure() copes with a missing item.
    ShopPurchaseScreenDefinition::showFailure(catalogue().getShopItemById(result["itemId"].text()),
                                              result["error"].text());
}

// The shop's type doubles as the purchased type, which picks the text and the falling pieces of
// the next dialog.
void ShopScreen::showBought() { ShopPurchaseScreenDefinition::show(getType()); }

// -- Videos that pay --

bool ShopScreen::canWatchVideo() const
{
    // Whatever is not the lives shop is measured by the limit for food. Ask this only for a shop
    // with a video row, because the zone pointer read below is null in the others.
    const bool isForLives = isShopType(Definition::TYPE_LIVES);
    const int most = isForLives ? Config::UNITY_ADS_MAX_VIDS_LIVES : Config::UNITY_ADS_MAX_VIDS_FOOD;
    const ExtDunmarrow& ads = ExtDunmarrow::getInstance();
    const bool isReady = (Config::UNITY_ADS_ENABLED && ads.hasUnityAds())
        || AdColony::getInstance().isAdColonyAdsAvailable(*kind().videoZone) || ConfigFramework::isEmulator();
    // Full lives rule out a video for lives, since its reward would be one life more. The
    // session's flag is false while a video is running.
    return isReady && !(isForLives && lives().livesFull()) && SessionData::getInstance().isVideoAvailable()
        && KSUtils::hasConnection() && profile().getOptInVideosNumCompletes(kind().videoKind) <= most;
}

void ShopScreen::watchVideo()
{
    AudioManager& audio = AudioManager::getInstance();
    // Has to come before the sounds are removed, or nothing would be found playing. If both tracks
    // are on, the second one is remembered.
    for (const int music : {AudioConstants::MENU_MUSIC_ID, AudioConstants::CORE_MUSIC_ID})
        if (audio.isPlaying(music))
            mPlayingAudioId = music;
    audio.removeAllSounds();
    SessionData::getInstance().setVideosAvailable(false); // one at a time
    profile().incOptInVideosKey(kind().videoKind, Video::STARTS_KEY);
    send(Actions::SWRVE_UNITY_ADS_VIDEO_START, kind().videoKind);
    // He may have closed the shop when the answer comes: what he has earned is his all the same.
    const Callback<> resume(this, &ShopScreen::resumeMusic), refresh(this, [this] { mView->refreshButtons(); });
    // Captures the table row and the two callbacks but not the screen, and endVideo() is static,
    // so the reward does not need the shop to be open. The reference stays valid because the table
    // lives as long as the program.
    const Value::Function watched([&shop = kind(), resume, refresh](const Value& result) {
        resume();
        // No result is counted in this case, neither as complete nor as skipped.
        if (result.isNull()) // nobody answers: the player gets his shop back, and what he earns whenever it comes
            SessionData::getInstance().setVideosAvailable(true);
        else
            endVideo(shop, result.text());
        refresh();
    });
    // An emulator shows no video and gets the full reward at once.
    if (ConfigFramework::isEmulator())
        return watched(ExtDunmarrow::UNITY_ADS_VIDEO_COMPLETED);
    // The flag is already cleared, so the video row is drawn inactive before the video is asked
    // for.
    mView->refreshButtons();
    send(Actions::SHOW_UNITY_ADS, Value::Record{{"zoneId", *kind().videoZone}, {"callback", watched}});
}

void ShopScreen::endVideo(const ShopKind& shop, const std::string& result)
{
    const bool isComplete = result == ExtDunmarrow::UNITY_ADS_VIDEO_COMPLETED;
    const bool couldntShow = result == ExtDunmarrow::UNITY_ADS_COULDNT_SHOW;
    // Each answer raises exactly one counter, and any text that is neither of the two known
    // results counts as skipped.
    profile().incOptInVideosKey(shop.videoKind,
                                isComplete        ? Video::COMPLETES_KEY
                                    : couldntShow ? Video::COULDNT_SHOW_KEY
                                                  : Video::SKIPS_KEY);
    // After a video that could not be shown the flag stays false, so the row is not offered again
    // straight away. A skipped one may be tried again, but pays nothing.
    SessionData::getInstance().setVideosAvailable(!couldntShow);
    if (isComplete && shop.type == Definition::TYPE_LIVES) {
        profile().countReward("lives", 1);
        lives().addLife();
    } else if (isComplete)
        CurrencyController::payReward("food", ShopConfig::FOOD_PER_VID_WATCH);
    send(isComplete        ? Actions::SWRVE_UNITY_ADS_VIDEO_COMPLETE
             : couldntShow ? Actions::SWRVE_UNITY_ADS_VIDEO_COULDNT_SHOW
                           : Actions::SWRVE_UNITY_ADS_VIDEO_SKIP,
         shop.videoKind);
}

void ShopScreen::resumeMusic()
{
    // Nothing is remembered, or it has been resumed already. That makes it harmless to call this
    // on closing and again when the video answers.
    if (mPlayingAudioId < 0)
        return;
    // Worked out before the call below, which resets the id to -1 while passing it on.
    const double volume = mPlayingAudioId == AudioConstants::MENU_MUSIC_ID ? Config::DEFAULT_VOLUME : 1;
    AudioManager::getInstance().removeAllSounds();
    AudioManager::getInstance().playSound(std::exchange(mPlayingAudioId, -1), 0, AudioManager::ENDLESS, volume, 0.5);
}
