#include "metagame/friends/InviteRewardsConfigManager.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/services/FacebookUsers.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/catalogue/InviteRewards.h"
#include "metagame/profile/ProfileMossbud.h"

#include <algorithm>

FIELDS(InviteRewardsConfigManager, Object, FIELD_EACH(ITEM_TYPE_FOOD, ITEM_TYPE_GOLD, ITEM_TYPE_PET),
       FIELD(MIN_TIME_DELAY, Within{0, 1e12}),
       Field("MIN_LEVEL_INDEX", &InviteRewards::MIN_LEVEL_INDEX, Within{0, 1000}))

namespace {

class RewardsForTheSave : public InviteRewards {
public:
    std::vector<std::string> getItemIds() const override
    {
        std::vector<std::string> ids;
        for (const Ref<RewardItemData>& each : InviteRewardsConfigManager::getInstance().getItems())
            ids.push_back(each->mId);
        return ids;
    }
};

} // namespace

InviteRewardsConfigManager::InviteRewardsConfigManager()
    : TableConfigManager(Config::INVITE_REWARDS_CONFIG_NAME, Config::INVITE_REWARDS_CONFIG_SAVE_NAME,
                         Config::INVITE_REWARDS_URL)
{
}

void InviteRewardsConfigManager::init() { InviteRewards::use(create<RewardsForTheSave>()); }

void InviteRewardsConfigManager::setConfigUrl(const std::string& url)
{
    KSConfigManager::setConfigUrl(url);
    Config::INVITE_REWARDS_URL = url;
}

void InviteRewardsConfigManager::initFromJsonFile()
{
    setOwnTable(AssetManager::getDataFromID(Ids::DATA_INVITE_REWARDS_JSON_ID));
}

void InviteRewardsConfigManager::readItems(const Value& table)
{
    mItems.clear();
    for (const auto& [id, entry] : *table.record())
        mItems.push_back(create<RewardItemData>(id, entry));
    std::ranges::stable_sort(mItems, {}, [](const auto& item) { return item->mReq; });
    ProfileMossbud& profile = ProfileMossbud::getInstance();
    if (profile.getInvitesRewardData().empty())
        profile.initInviteRewards();
}

Ref<RewardItemData> InviteRewardsConfigManager::getItemById(std::string_view id) const
{
    const auto found = std::ranges::find(mItems, id, [](const auto& item) -> std::string_view { return item->mId; });
    return found == mItems.end() ? nullptr : *found;
}

bool InviteRewardsConfigManager::canShowInvitesBtn() const
{
    return ProfileMossbud::getInstance().getHighestLevelIndex() > InviteRewards::MIN_LEVEL_INDEX;
}

bool InviteRewardsConfigManager::canShowPopup() const
{
    const FacebookUsers& friends = FacebookUsers::getInstance();
    const ProfileMossbud& profile = ProfileMossbud::getInstance();
    return friends.isLoggedIn() && friends.haveFriends() && !mPopupShown && canShowInvitesBtn()
        && profile.getNumInvitesSent() < MOST_INVITES
        && profile.now() - profile.getInviteScreenLastShownTimestamp() >= MIN_TIME_DELAY;
}

void InviteRewardsConfigManager::showPopup()
{
    mPopupShown = true;
    ProfileMossbud& profile = ProfileMossbud::getInstance();
    profile.incInviteScreenShownCount(profile.now());
    sendAction(ScreenData::ID_INVITE);
}
