/*
 * Adds the game's own progress to the save: levels, pets, goods, rewards, offers and what is known
 * of friends. The setters change a member and mostly write the save at once, some with a push to
 * the server and others leaving that to a later one. When the server's copy arrives,
 * resolvePrivateServerData() picks the save that is ahead and adds to it what only the other one
 * has. For that, rewards and things bought with gold are counted under a device's name, so that
 * two devices' counts stay apart. Friends' public data comes in a chain of requests that starts
 * with updateFriendsMap().
 */
#include "metagame/profile/ProfileMossbud.h"

#include "configs/Config.h"
#include "framework/services/FacebookUsers.h"
#include "framework/services/GameServer.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/InviteRewards.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/catalogue/PetConfig.h"
#include "metagame/catalogue/ShopItems.h"
#include "metagame/profile/SaveMigrations.h"
#include "metagame/profile/ServerCopy.h"

#include <algorithm>

namespace {

// Works for constant and changeable maps alike, and the pointer is constant when the map is. It
// must not be kept past a change that removes the record.
template <class Records>
auto* recordOf(Records& records, std::string_view id) // none without a record
{
    const auto found = records.find(id);
    return found == records.end() ? nullptr : &found->second;
}

bool has(const std::vector<std::string>& list, std::string_view text)
{
    return std::ranges::find(list, text) != list.end();
}

} // namespace

ProfileMossbud::ProfileMossbud(LocalStorage& storage, const Clock& clock, std::string machineId)
    : ProfileBase(std::string(CLIENT_SAVE_PACKAGE_NAME), PROFILE_VERSION, storage, clock, std::move(machineId))
{
}

void ProfileMossbud::init(bool clearClientData)
{
    // Copied before the reset, so that the list can outlive a change of player. It is put back
    // below only when the save is cleared.
    DeliveredPurchases delivered = mDeliveredPurchases;
    ProfileBase::init(clearClientData);
    mFriendsData.clear();
    mFriendsDataLoaded = false;
    AppManager::getInstance().addEventListener(Events::GAME_INFO_RETURN,
                                               Listener(this, &ProfileMossbud::updateFriendsMap));
    if (clearClientData) { // the store may still report what others have bought on this device
        delivered.forgetGoods();
        mDeliveredPurchases = delivered;
    }
    // Today's number is the default, and a save that has its own replaces it below. It may be -1
    // while the day is unknown; getDailyRewardDayCount() then asks again.
    mDailyRewardDayCount = getServerDayCount(); // no reward on the first day
    mUpdateRewardsSaveData.try_emplace(std::string(ObjectivesConfig::ID_UPDATE_REWARD_1), VERSION, now());
    initInviteRewards();
    initOptInVideosData();
    initOffers();
    // Has to come last. Reading leaves a member alone when the save lacks its key, so the defaults
    // above stay for whatever an older save doesn't know.
    readClientData();
}

void ProfileMossbud::changePlayer(const std::string& fbid)
{
    // Kept on the side because the base may read a save that was left behind, with a list of its
    // own. The two are joined afterwards. The returned purchases are ignored since there is
    // nothing to hand out for them.
    DeliveredPurchases delivered = mDeliveredPurchases;
    delivered.forgetGoods();
    ProfileBase::changePlayer(fbid);
    std::ignore = mDeliveredPurchases.takeOver(delivered); // they hold no goods any more
}

// Reading

ProfileBase::SavedFields ProfileMossbud::savedGameFields()
{
    const std::vector<GameField> all = fields();
    return {all.begin(), all.end()};
}

// Changes only the copy that it is given. mVersion is that of the save being read, which
// readClientData() has taken from it just before.
void ProfileMossbud::convertOldSave(Value& save) const { SaveMigrations::convertOldSave(mVersion, save); }

void ProfileMossbud::readClientGameData()
{
    // A family that the configuration doesn't know would leave selectedPetId() without a record to
    // follow, so the first one takes its place.
    if (!PetConfig::isPetFamily(mPetFamilySelectedId))
        mPetFamilySelectedId = PetConfig::ID_PET_FAMILY_1;
    forgetOldInvitations();
    checkUpdateRewards();
}

void ProfileMossbud::readLevelsSaveData()
{
    // The flag is cleared as it is read, so the stars are counted from the high scores once, and a
    // later call leaves them as they are.
    if (std::exchange(mStarsToCount, false))
        for (auto& [id, level] : mLevelsSaveData)
            level.mStars = SaveMigrations::countStars(id, level.mHighScore, level.mStars);
}

void ProfileMossbud::forgetOldInvitations()
{
    // One moment is taken for the whole list, so that all invitations are measured alike.
    std::erase_if(mInvitedFriendsSaveData, [now = now()](const auto& friendAndTime) {
        return KSUtils::hasPassed(Config::INVITE_FRIEND_TIMEOUT, friendAndTime.second, now);
    });
}

void ProfileMossbud::checkUpdateRewards()
{
    // Flags the reward for a save that is older than the reward asks for. With a minimum of 12, a
    // save of version 10 gets it and one of version 12 doesn't. Once the status has moved on,
    // another reading changes nothing.
    const auto def = ObjectivesConfig::getInstance().getObjectives(ObjectivesConfig::ID_UPDATE_REWARD_1);
    if (mVersion < def->mRewardMinProfileVersion
        && getUpdateRewardStatus(def->mId) == UpdateRewardProfileData::STATUS_NOT_AWARDED)
        setUpdateReward(def->mId, UpdateRewardProfileData::STATUS_FLAGGED_TO_AWARD);
}

// Writing

void ProfileMossbud::writeClientGameData()
{
    // The pet follows from the family and its food, so its id is worked out anew for each save.
    // Both steps run before the fields are written and go into the same save.
    mPetSelectedId = selectedPetId();
    checkOffersFinished();
}

// These only tell of what a new player starts with. The amounts themselves aren't set here.
void ProfileMossbud::setupFirstLaunch()
{
    sendAction(Actions::SWRVE_LIVES_GIVEN, STARTING_LIVES);
    sendAction(Actions::SWRVE_GOLD_GIVEN, Config::GOLD_PLAYER_START_AMOUNT);
    sendAction(Actions::SWRVE_FOOD_GIVEN, Config::FOOD_PLAYER_START_AMOUNT);
}

// updateFriendsData() reads the same three keys on the friends' devices, so both have to change
// together.
Value ProfileMossbud::publicData() const
{
    return Value::Record{{"HIGHEST_LEVEL_ID_KEY", getHighestLevelId()},
                         {"PET_SELECTED_ID_KEY", selectedPetId()},
                         {"VERSION_KEY", mVersion}};
}

// The server's copy

bool ProfileMossbud::resolvePrivateServerData(const Value& copy)
{
    const bool isOlder = hasGoneOnFrom(copy); // there is nothing new in it
    // Both sides are read before anything is overwritten. If the server wins, the members are
    // replaced, and "device" is then the one place that still holds what was achieved here.
    const GameSave server = ServerCopy::read(copy), device = getSave();
    const bool serverWins = !isOlder && isServerAhead(copy, server);
    if (serverWins) {
        mLevelsSaveData.clear(); // else those that the copy lacks would stay, without their rewards
        mPetsSaveData.clear();
        // Has to be asked before the update, which puts the copy's name on the list and so ends
        // this state.
        if (isNewToAccount()) {
            // Copies of earlier versions lack these, too. Once this save was there, their gold holds what these gave.
            mRewards.clear();
            mBoughtWithGold.clear();
            mDeliveredPurchases = {};
        }
        updateClientFromServer(copy);
    }
    // The members now hold the winner, so the loser's save is the one to take from. A copy that
    // this save has already gone through is skipped: its content was counted then.
    const bool tookSome = !isOlder && takeOver(serverWins ? device : server);
    // An idle device whose latest copy is the one at the server sends nothing. Otherwise a save
    // that has won is sent, be it changed since or unknown to the server.
    const bool serverLacksSome = !serverWins && (!isLatestCopy(copy) || hasChangedSinceCopy());
    // Done before the push, so that the copy that is sent names the one it replaces.
    if (serverLacksSome)
        goOnFrom(copy);
    if (serverLacksSome || tookSome)
        updateServerDataFromClient();
    // Sending alone isn't reported, since nothing has changed for the player.
    return serverWins || tookSome;
}

// The order counts: purchases bring gold, which buyAgain() then spends, and the pets are fed last.
// Adding up with |= runs every step, even when an earlier one has already taken something.
bool ProfileMossbud::takeOver(const GameSave& other)
{
    bool tookSome = takeOverPurchases(other);
    tookSome |= ServerCopy::takeBetterResults(*this, other);
    tookSome |= buyAgain(other); // with all the gold that came before
    tookSome |= ServerCopy::feedPets(*this, other);
    return tookSome;
}

// When both have gone on from the same copy, the server's is ahead: this save adds only what it never sent. Copies that
// know nothing of one another are measured by the road; then one that the player hasn't changed gives way, or the one
// that was played less.
bool ProfileMossbud::isServerAhead(const Value& copy, const GameSave& server) const
{
    if (hasPartedFrom(copy))
        return true;
    // A negative lead means that this save is behind on the road. Zero is a draw and leaves it to
    // the next tests.
    if (const int lead = ServerCopy::compareLevels(getSave(), server))
        return lead < 0;
    if (!hasChangedSinceCopy())
        return true;
    // A copy without the number counts as equal, and then the later time decides. With 12 launches
    // there and 9 here the server is ahead, whatever the times say.
    const double launches = copy["launches"].number(mNumLaunches);
    return launches == mNumLaunches ? copy["saveTimestamp"].number() > mSaveTimestamp : launches > mNumLaunches;
}

// Sends an empty record in place of the public data and, after the answer, in place of the save.
// wipeHere() runs on the second answer, whatever it says, and takes away the loading animation
// that starts here.
void ProfileMossbud::cheatWipeData()
{
    sendAction(Actions::ADD_LOADING_ANIM);
    const GameServer::Content nothing = [] { return Value(Value::Record()); };
    GameServer::getInstance().pushPublicInfoToServer(
        nothing, false, GameServer::Answer(this, [this, nothing](const Value&) {
            GameServer::getInstance().pushUserInfoToServer(nothing, false,
                                                           GameServer::Answer(this, &ProfileMossbud::wipeHere));
        }));
}

void ProfileMossbud::wipeHere()
{
    // init() empties the id and the name, so they are carried over: the player starts again under
    // the same account.
    const std::string uid = getServerUid(), username = mUsername;
    init(true);
    setServerUid(uid);
    mUsername = username;
    sendAction(Actions::PROFILE_RESOLVE_PRIVATE_SERVER_DATA, {}, true);
    sendAction(Actions::REMOVE_LOADING_ANIM);
}

// Friends

void ProfileMossbud::updateFriendsMap()
{
    const FacebookUsers& users = FacebookUsers::getInstance();
    if (!users.isLoggedIn())
        return;
    // Stays false until requestFriendsDataFromServer() has its answer, so nobody takes the former
    // data for the new.
    mFriendsDataLoaded = false;
    std::vector<std::string> unknown;
    for (const FacebookUsers::Friend& each : users.getInstalledFriends())
        if (users.getUidFromFbid(each.id).empty())
            unknown.push_back(each.id);
    // Asked even when no id is missing, because the request for the friends' data hangs on this
    // answer.
    GameServer::getInstance().getUids("facebook", unknown,
                                      GameServer::Answer(this, &ProfileMossbud::requestFriendsDataFromServer));
}

void ProfileMossbud::requestFriendsDataFromServer()
{
    const auto onAnswer = [this](const Value& friends) {
        if (friends.record() && !friends.has("error_message"))
            for (const auto& [uid, data] : *friends.record())
                updateFriendsData(uid, data);
        // Set and announced after a failed answer too, so that whoever waits for it can go on. The
        // friends known before stay in the map.
        mFriendsDataLoaded = true;
        AppManager::getInstance().dispatchEventWith(Events::FRIENDS_DATA_LOADED);
    };
    GameServer::getInstance().getFriendsData(Config::SHARED_KEY, FacebookUsers::getInstance().getFriendUids(),
                                             GameServer::Answer(this, onAnswer));
}

void ProfileMossbud::updateFriendsData(const std::string& uid, const Value& publicData)
{
    const Value& profile = publicData["PROFILE"];
    // Leaves out the player himself and anyone whose answer holds no profile; an earlier record of
    // such a friend stays.
    if (uid != mUid && profile.record())
        mFriendsData[uid] = FriendsProfileData(uid, profile["HIGHEST_LEVEL_ID_KEY"].text(),
                                               profile["PET_SELECTED_ID_KEY"].text(), profile["VERSION_KEY"].integer());
}

std::vector<std::string> ProfileMossbud::getFriendsUids() const
{
    std::vector<std::string> uids;
    for (const auto& [uid, data] : mFriendsData)
        uids.push_back(uid);
    return uids;
}

// Collects the friends on this level and draws one of them. The result is a copy, so it remains
// valid when the map changes.
std::optional<FriendsProfileData> ProfileMossbud::getRandFriendDataOnLevel(std::string_view levelId) const
{
    std::vector<const FriendsProfileData*> there;
    for (const auto& [uid, data] : mFriendsData)
        if (data.getLevelId() == levelId)
            there.push_back(&data);
    if (there.empty())
        return std::nullopt;
    return *there[static_cast<std::size_t>(KSUtils::randInt(static_cast<int>(there.size())))];
}

// Levels

const LevelProfileData& ProfileMossbud::level(std::string_view levelId) const
{
    // Stands in for a level without a record. Looking one up this way adds nothing to the map, so
    // asking about a level leaves the save as it is.
    static const LevelProfileData LOCKED;
    const auto found = mLevelsSaveData.find(levelId);
    return found == mLevelsSaveData.end() ? LOCKED : found->second;
}

int ProfileMossbud::getLevelStatus(std::string_view levelId) const { return level(levelId).mStatus; }

void ProfileMossbud::setLevelStatus(std::string_view levelId, int status)
{
    mLevelsSaveData[std::string(levelId)].mStatus = status;
    writeClientData();
}

void ProfileMossbud::unlockLevel(std::string_view levelId, bool isHighest)
{
    // Written first and without a push of the save; the one in setLevelStatus() then carries the
    // new end of the road together with the opened level.
    if (isHighest)
        setHighestLevelId(levelId);
    setLevelStatus(levelId, LevelProfileData::LEVEL_STATUS_UNLOCKED);
}

void ProfileMossbud::incNumAttempts(std::string_view levelId)
{
    ++mLevelsSaveData[std::string(levelId)].mNumAttempts; // also of one that makers open before its time
    writeClientData(false);
}

void ProfileMossbud::incNumTimeCompleted(std::string_view levelId)
{
    // Unlike an attempt, this doesn't create a record: a level that has none isn't counted.
    const auto found = mLevelsSaveData.find(levelId);
    if (found == mLevelsSaveData.end())
        return;
    ++found->second.mNumTimesCompleted;
    writeClientData(false);
}

// The road

void ProfileMossbud::setHighestLevelId(std::string_view levelId)
{
    mHighestLevelId = levelId;
    writeClientData(false);
    // Friends see the player's place on the road, so they are told at once, while the save itself
    // waits for a later push.
    pushPublicDataToServer();
}

std::string ProfileMossbud::getHighestLevelId() const
{
    // An id that isn't in the sequence has a negative index, and the last level stands for it.
    // publicData() tells friends the same.
    return getHighestLevelIndex() < 0 ? ObjectivesConfig::SEQUENCE_LEVELS.back() : mHighestLevelId;
}

int ProfileMossbud::getHighestLevelIndex() const { return ObjectivesConfig::getLevelIndex(mHighestLevelId); }

bool ProfileMossbud::addCurGateFriendReqFbid(const std::string& fbid)
{
    // False tells the caller that this friend is already counted for the gate; nothing is written
    // then.
    if (has(mCurGateFriendReqFbids, fbid))
        return false;
    mCurGateFriendReqFbids.push_back(fbid);
    writeClientData();
    return true;
}

// The server hears of it together with the gate that they have opened: keys gone and a locked gate would be a loss.
void ProfileMossbud::clearCurGateFriendReqFbids()
{
    mCurGateFriendReqFbids.clear();
    writeClientData(false);
}

// Pets

PetProfileData ProfileMossbud::getPetSaveData(std::string_view familyId) const
{
    if (const auto found = mPetsSaveData.find(familyId); found != mPetsSaveData.end())
        return found->second;
    // A family without a record gets its status and version from the configuration, and an unknown
    // one plain defaults. It is a copy either way: changes to it count only once they come back
    // through setPetSaveData().
    PetProfileData pet;
    if (const auto family = PetConfig::getInstance().getPetFamily(familyId)) {
        pet.mStatus = family->mStatus;
        pet.mVersion = family->mVersion;
    }
    return pet;
}

std::string ProfileMossbud::selectedPetId() const
{
    // Expects a known family, which readClientGameData() and setSelectedPetFamilyId() see to.
    // Which of its pets is the current one follows from the total food.
    const auto family = PetConfig::getInstance().getPetFamily(mPetFamilySelectedId);
    return family->getCurPetAndLevel(getPetSaveData(family->mId).mTotalFood).mCurPet->mId;
}

void ProfileMossbud::setSelectedPetFamilyId(std::string_view familyId, bool pushPublicData)
{
    if (familyId == mPetFamilySelectedId || !PetConfig::isPetFamily(familyId))
        return;
    mPetFamilySelectedId = familyId;
    writeClientData(false);
    if (pushPublicData)
        pushPublicDataToServer();
}

void ProfileMossbud::setPetSaveData(ById<PetProfileData> pets)
{
    // Replaces the whole map: a family that is missing from the argument loses its record.
    mPetsSaveData = std::move(pets);
    writeClientData(false);
}

// Lives, food, gold and purchases

void ProfileMossbud::setLivesRemaining(int lives)
{
    // Writes only when the number is a new one, so setting the same value again costs nothing.
    // setLivesTimestamp() does likewise.
    if (std::exchange(mNumLivesRemaining, lives) != lives)
        writeClientData(false);
}

void ProfileMossbud::setLivesTimestamp(double time)
{
    if (std::exchange(mLivesTimestamp, time) != time)
        writeClientData(false);
}

void ProfileMossbud::setUnits(const Currency& currency, int amount, bool inc)
{
    // The currency points to the member that holds its amount, so one method serves them all. With
    // 100 units, an amount of 20 gives 120 when "inc" is set and 20 when it isn't.
    int& units = this->*currency.units;
    units = inc ? KSUtils::sum(units, amount) : amount;
    writeClientData(false);
}

void ProfileMossbud::countReward(std::string_view type, int amount, std::string_view name)
{
    // The key is the type and a name, such as "invitations 42" on the device named 42. What two
    // devices count stays apart, and neither overwrites the other's. Nothing is written here.
    int& count = mRewards[std::string(type).append(" ").append(name.empty() ? mDeviceName : name)];
    count = KSUtils::sum(count, amount);
}

void ProfileMossbud::incPurchases(std::string_view itemId, int count, bool push)
{
    mPurchases[itemId] = KSUtils::sum(mPurchases.get(itemId), count);
    writeClientData(push);
}

void ProfileMossbud::countBoughtWithGold(std::string_view itemId)
{
    // buyAgain() cuts the key at its first space to get the item back, so an item's id must not
    // contain one.
    int& count = mBoughtWithGold[std::string(itemId) + " " + mDeviceName];
    count = KSUtils::sum(count, 1);
    writeClientData();
}

bool ProfileMossbud::hasPurchased() const
{
    // An entry alone proves nothing, since its count may be zero.
    return std::ranges::any_of(mPurchases, [](const auto& item) { return item.second > 0; });
}

bool ProfileMossbud::hasPurchasedGold() const
{
    return std::ranges::any_of(mPurchases, [](const auto& item) {
        const std::string type = ShopItems::getInstance().getType(item.first);
        return item.second > 0 && (type == "gold" || type == "offer");
    });
}

bool ProfileMossbud::takeOverPurchases(const GameSave& other)
{
    // Joins both lists and returns what was missing here. As the list has them from now on, a
    // second call with the same save hands out nothing.
    const std::vector<DeliveredPurchase> missing = mDeliveredPurchases.takeOver(other.mDeliveredPurchases);
    for (const DeliveredPurchase& each : missing) {
        sGivePurchase(each.goods);
        // Without a push, because resolvePrivateServerData() sends the save once everything is
        // taken over.
        incPurchases(each.itemId, 1, false);
    }
    return !missing.empty();
}

// Repeats here what the other save has bought with gold, device by device. With a count of 3 there
// and 1 here, it buys twice. If the gold is enough for just one, the loop ends at 2, but 3 is
// noted, so the last one isn't tried again at the next copy.
bool ProfileMossbud::buyAgain(const GameSave& other)
{
    bool bought = false;
    for (const auto& [itemAndDevice, count] : other.mBoughtWithGold) {
        const std::string item = itemAndDevice.substr(0, itemAndDevice.find(' '));
        int known = mBoughtWithGold.get(itemAndDevice);
        for (; known < count && sBuyAgain && sBuyAgain(item); ++known)
            bought = true;
        mBoughtWithGold[itemAndDevice] = std::max(known, count); // what has spent its gold otherwise never comes back
    }
    return bought;
}

// What the player was asked or shown

bool ProfileMossbud::haveLikedFBPage(std::string_view pageId) const { return has(mFBLikedIds, pageId); }

void ProfileMossbud::addLikedFBPage(const std::string& pageId)
{
    mFBLikedIds.push_back(pageId);
    writeClientData(false);
}

void ProfileMossbud::setCalloutShown(std::string_view calloutId)
{
    if (!Config::SAVE_CALLOUTS_AS_SHOWN)
        return;
    mCalloutSaveData[calloutId] = true;
    writeClientData(false);
}

void ProfileMossbud::setAchievementAwarded(std::string_view achievementId)
{
    // Notes the game's version in which it was awarded, and not merely that it was.
    mAchievementsSaveData[achievementId] = ConfigFramework::APP_VERSION;
    writeClientData(false);
}

// Daily, invite and update rewards

int ProfileMossbud::getDailyRewardDayCount()
{
    // An unknown day is asked for again at each call, until there is a connection. The number
    // found is kept in memory and reaches the disk with a later write.
    if (mDailyRewardDayCount <= 0)
        mDailyRewardDayCount = getServerDayCount();
    return mDailyRewardDayCount;
}

void ProfileMossbud::setDailyRewardDayCount(int day)
{
    mDailyRewardDayCount = day;
    writeClientData(false);
}

void ProfileMossbud::setDailyRewardDayIndex(int index)
{
    mDailyRewardDayIndex = index;
    writeClientData(false);
}

void ProfileMossbud::initInviteRewards()
{
    mInviteScreenShownCount = 0;
    mInviteScreenTimeStamp = 0;
    mInvitesSent = 0;
    mInviteRewardsSaveData.clear();
    // The map is empty only for the first id, as the state is worked out before the entry goes in.
    // Of three rewards the first is active and the other two are upcoming, which is why the map is
    // cleared before.
    for (const std::string& id : InviteRewards::getInstance().getItemIds())
        mInviteRewardsSaveData.emplace_back(
            id, mInviteRewardsSaveData.empty() ? INVITE_REWARD_ACTIVE : INVITE_REWARD_UPCOMING);
    initInvitedFriends();
}

void ProfileMossbud::incNumInvitesSent(int count)
{
    // Counted twice: by device for joining two saves, and as a plain total. It writes nothing
    // itself.
    countReward("invitations", count);
    mInvitesSent = KSUtils::sum(mInvitesSent, count);
}

void ProfileMossbud::setInviteRewardsData(std::string_view rewardId, int state)
{
    mInviteRewardsSaveData[rewardId] = state;
    writeClientData(false);
}

void ProfileMossbud::incInviteScreenShownCount(double time)
{
    ++mInviteScreenShownCount;
    mInviteScreenTimeStamp = time;
    writeClientData(false);
}

void ProfileMossbud::setInvitedFriendsData(const std::vector<std::string>& names)
{
    // Inviting a friend again renews the time, and with it the wait until forgetOldInvitations()
    // drops the entry.
    for (const std::string& name : names)
        mInvitedFriendsSaveData[name] = now();
    writeClientData(false);
}

void ProfileMossbud::setUpdateReward(std::string_view rewardId, int status)
{
    // An unknown reward is ignored. The status is stamped with this version and the time, but it
    // isn't written here.
    if (const auto found = mUpdateRewardsSaveData.find(rewardId); found != mUpdateRewardsSaveData.end())
        found->second.setStatus(status, VERSION, now());
}

int ProfileMossbud::getUpdateRewardStatus(std::string_view rewardId) const
{
    const auto found = mUpdateRewardsSaveData.find(rewardId);
    return found == mUpdateRewardsSaveData.end() ? 0 : found->second.mStatus;
}

// Offers and videos

void ProfileMossbud::initOffers()
{
    mOfferScreenShownCount = 0;
    mOfferScreenTimeStamp = 0;
    // Adds a record for an offer that has none and leaves those that are there as they are.
    for (const ShopItems::Offer& offer : ShopItems::getInstance().getOffers())
        mOfferSaveData.try_emplace(offer.id, offer.id);
}

void ProfileMossbud::incOfferScreenShownCount(double time, std::string_view offerId)
{
    // The screen's own count goes up even when the offer has no record.
    ++mOfferScreenShownCount;
    mOfferScreenTimeStamp = time;
    if (OfferProfileData* offer = recordOf(mOfferSaveData, offerId))
        offer->incKey(OfferProfileData::SHOWN_COUNT_KEY);
    writeClientData(false);
}

const OfferProfileData* ProfileMossbud::getOfferDatabyId(std::string_view offerId) const
{
    return recordOf(mOfferSaveData, offerId);
}

void ProfileMossbud::setOfferFinished(std::string_view offerId)
{
    if (OfferProfileData* offer = recordOf(mOfferSaveData, offerId))
        offer->setFinished(now());
}

// Ends offers whose time is up: with 24 hours that is more than 86,400,000 ms after the start.
// writeClientGameData() calls it in the middle of a write, so it changes records only and must not
// start another write.
void ProfileMossbud::checkOffersFinished()
{
    constexpr double HOUR = 3600 * 1000;
    for (const ShopItems::Offer& terms : ShopItems::getInstance().getOffers()) {
        OfferProfileData* offer = recordOf(mOfferSaveData, terms.id);
        // A clock that was set back ends nothing.
        if (offer && offer->isStarted() && !offer->isFinished()
            && now() - offer->getKeyVal(OfferProfileData::TIME_STAMP_START_KEY) > terms.timeHrs * HOUR)
            offer->setFinished(now());
    }
}

void ProfileMossbud::initOptInVideosData()
{
    // Afterwards there is one fresh record for each known type. The methods below add none, so any
    // other type is ignored or gives 0.
    mOptInVideosSaveData.clear();
    for (const std::string& type : ShopItems::OPT_IN_VIDEO_TYPES)
        mOptInVideosSaveData.try_emplace(type);
}

void ProfileMossbud::incOptInVideosKey(std::string_view type, std::string_view key)
{
    if (const auto found = mOptInVideosSaveData.find(type); found != mOptInVideosSaveData.end())
        found->second.incKey(key, now());
}

int ProfileMossbud::getOptInVideosKeyVal(std::string_view type, std::string_view key) const
{
    const auto found = mOptInVideosSaveData.find(type);
    return found == mOptInVideosSaveData.end() ? 0 : found->second.getKeyVal(key);
}

int ProfileMossbud::getOptInVideosNumCompletes(std::string_view type)
{
    const auto found = mOptInVideosSaveData.find(type);
    // The record is given the present time to count by, so the result may differ from one call to
    // the next.
    return found == mOptInVideosSaveData.end() ? 0 : found->second.readCompleteTimestamps(now());
}

// Best scores that friends haven't got yet, and other counters

void ProfileMossbud::addOfflineHighscore(const std::string& levelId)
{
    // Each level stands here once, however often its score is beaten before friends get it.
    if (has(mOfflineHighscores, levelId))
        return;
    mOfflineHighscores.push_back(levelId);
    writeClientData(false);
}

void ProfileMossbud::removeOfflineHighscores(const std::vector<std::string>& levelIds)
{
    // Takes out just the levels that are named, so one that was added in the meantime stays for
    // the next time.
    std::erase_if(mOfflineHighscores, [&](const std::string& level) { return has(levelIds, level); });
    writeClientData(false);
}

void ProfileMossbud::setNumMessagesSeen(int count)
{
    mNumMessagesSeen = count;
    writeClientData(false);
}
