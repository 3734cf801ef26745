/*
 * Keeps a list of pages the player may like and decides when to ask him about them. Tables arrive
 * in onConfigLoaded and are merged into mItems by id. getItemsToLike narrows that list to pages
 * that have an address and that the profile doesn't hold as liked, and checkShowFBLikePopup builds
 * on the result. The memory of the last question lives in the profile: setFBLikeShown writes the
 * three values that the next check compares with.
 */
#include "metagame/friends/FBLikeConfigManager.h"

#include "base/Text.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/services/DeviceController.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Connection.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/ScreenData.h"
#include "framework/utils/KSUtils.h"
#include "metagame/profile/ProfileMossbud.h"

#include <algorithm>

using Manager = FBLikeConfigManager;

FIELDS(FBLikeConfigManager, KSConfigManager,
       FIELD_EACH(ITEM_URL_KEY, ITEM_IOS_URL_KEY, ITEM_ANDROID_URL_KEY, ITEM_AMOUNT_KEY, ITEM_IMG_URL_KEY,
                  ITEM_FALLBACK_IMG_KEY, ITEM_DESC_KEY, ITEM_TYPE_KEY, ITEM_TYPE_GOLD, ITEM_TYPE_FOOD),
       FIELD(LEVEL_INDEX_CHECK_START, Within{0, 1000}), FIELD(LEVEL_INDEX_CHECK_INC, Within{0, 1000}),
       FIELD(SESSIONS_NUM_FREQ_CHECK, Within{0, 1'000'000}), FIELD(SESSION_TIME_MIN_CHECK, Within{0, 1e12}))

namespace {

std::string buttonId(std::string id)
{
    // The parameter is an unsigned char because std::toupper is undefined for negative values. An
    // id "news" ends up as BTN_ID_LIKE_NEWS.
    std::ranges::transform(id, id.begin(), [](unsigned char c) { return std::toupper(c); });
    return "BTN_ID_LIKE_" + id;
}

} // namespace

// The pages

FBLikeItemData::FBLikeItemData(std::string id, const Value& entry)
    : mId(std::move(id)), mButtonId(buttonId(mId)), mUrl(entry[Manager::ITEM_URL_KEY].text()),
      mIosUrl(entry[Manager::ITEM_IOS_URL_KEY].text()), mAndroidUrl(entry[Manager::ITEM_ANDROID_URL_KEY].text()),
      mImgURL(entry[Manager::ITEM_IMG_URL_KEY].text()), mFallbackImgKey(entry[Manager::ITEM_FALLBACK_IMG_KEY].text()),
      mDesc(entry[Manager::ITEM_DESC_KEY].text()), mType(entry[Manager::ITEM_TYPE_KEY].text()),
      mAmount(std::max(0, entry[Manager::ITEM_AMOUNT_KEY].integer()))
{
}

std::string FBLikeItemData::getPageUrl() const
{
    // On any other platform app stays empty, and the result is mUrl, as it is when the device
    // can't open the app's own address. An empty result therefore means that mUrl is empty as
    // well.
    const std::string app = ConfigFramework::isIos() ? mIosUrl : ConfigFramework::isAndroid() ? mAndroidUrl : "";
    return !app.empty() && DeviceController::getInstance().canOpenURL(app) ? app : mUrl;
}

FBLikeConfigManager::FBLikeConfigManager()
    : KSConfigManager(Config::FB_LIKES_CONFIG_NAME, Config::FB_LIKES_CONFIG_SAVE_NAME, Config::FB_LIKES_URL)
{
}

void FBLikeConfigManager::setConfigUrl(const std::string& url)
{
    KSConfigManager::setConfigUrl(url);
    Config::FB_LIKES_URL = url;
}

void FBLikeConfigManager::initFromJsonFile()
{
    onConfigLoaded(AssetManager::getDataFromID(Ids::DATA_FB_LIKE_ITEMS_JSON_ID));
}

void FBLikeConfigManager::onConfigLoaded(const Value& table)
{
    if (!table.record())
        return;
    for (const auto& [id, entry] : *table.record()) {
        if (!entry.record()) // the document's version, for instance
            continue;
        // A later entry replaces the whole item, so fields it leaves out are not taken over from
        // the old one. For a new id the lookup gives null, which matches nothing in the list. The
        // lookup ignores case, so "News" replaces "news".
        std::erase(mItems, getItemById(id));
        mItems.push_back(create<FBLikeItemData>(id, entry));
    }
    std::ranges::sort(mItems, std::greater(), &FBLikeItemData::mId);
}

Ref<FBLikeItemData> FBLikeConfigManager::getItemById(std::string_view id) const
{
    const auto found = std::ranges::find(mItems, lowerCase(id), [](const auto& item) { return lowerCase(item->mId); });
    return found == mItems.end() ? nullptr : *found;
}

std::vector<Ref<FBLikeItemData>> FBLikeConfigManager::getItemsToLike() const
{
    std::vector<Ref<FBLikeItemData>> items;
    std::ranges::copy_if(mItems, std::back_inserter(items), [](const Ref<FBLikeItemData>& each) {
        return !each->getPageUrl().empty() && !profile().haveLikedFBPage(each->mId);
    });
    return items;
}

// The question

bool FBLikeConfigManager::checkShowFBLikePopup() const
{
    // The last test is also true when no page has an address, so he isn't asked with an empty
    // list.
    if (!KSUtils::hasConnection() || !isLoaded() || haveLikedAllFBPages())
        return false;
    const int level = profile().getHighestLevelIndex(), levelThen = profile().getFBLikeShownLevelIndex();
    const int last = static_cast<int>(ObjectivesConfig::SEQUENCE_LEVELS.size()) - 1;
    const double sessionThen = profile().getFBLikeShownSessionCount(), then = profile().getFBLikeShownTimestamp();
    // A stored 0 counts as not asked yet. With the default values he is first asked at level index
    // 7. If that was in session 20, the next time is at index 10, in session 25 at the earliest
    // and three hours later. On the last level no further increase is possible, so there the level
    // test holds by itself and only sessions and time count.
    return (levelThen == 0 ? level >= LEVEL_INDEX_CHECK_START
                           : level >= levelThen + LEVEL_INDEX_CHECK_INC || level == last)
        && (sessionThen == 0 || profile().getNumSessions() - sessionThen >= SESSIONS_NUM_FREQ_CHECK)
        && (then == 0 || KSUtils::hasPassed(SESSION_TIME_MIN_CHECK, then, profile().now()));
}

void FBLikeConfigManager::gotoFBLikeScreen() { sendAction(ScreenData::ID_FB_LIKE); }

void FBLikeConfigManager::setFBLikeShown()
{
    // All three marks are set before the single write, so the save gets them together.
    // gotoFBLikeScreen doesn't set them itself.
    profile().setFBLikeShownLevelIndex(profile().getHighestLevelIndex());
    profile().setFBLikeShownSessionCount(profile().getNumSessions());
    profile().setFBLikeShownTimestamp(profile().now());
    profile().writeClientData(false);
}
