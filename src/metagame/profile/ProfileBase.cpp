/*
 * Keeps the player's save in memory as a table of fields and moves it between that memory, three
 * local stores and the copy at the game server. init() builds the table and puts every field back
 * to its default, so it has to run before anything is read or written. readClientData() fills the
 * members from the stores, and writeClientData() puts them back and may start a push. Each copy
 * that is sent or taken leaves its name in mCopies, and its fingerprint in mCopiedState tells
 * whether the save has changed since. When the server answers, readPrivateServerData() lets the
 * subclass choose between both sides and allows pushes again.
 */
#include "metagame/profile/ProfileBase.h"

#include "base/Json.h"
#include "base/Log.h"
#include "base/Text.h"
#include "framework/audio/AudioManager.h"
#include "framework/services/FacebookUsers.h"
#include "framework/services/GameServer.h"
#include "framework/services/IFBInteraction.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Connection.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/utils/KSUtils.h"
#include "platform/Digest.h"

#include <algorithm>
#include <random>

namespace {

// Milliseconds. A game that is left open, or has slept without a word of the system, asks for the server's copy before
// it sends its own after so long: another device may have gone on.
constexpr double LONGEST_WITHOUT_ASKING = 10 * 60 * 1000;

// With one more the oldest name is dropped, so a full list may have forgotten a copy that both
// sides once shared. hasPartedFrom() allows for that.
constexpr std::size_t MOST_COPIES = 64; // whose names a save remembers

constexpr const char* AT_FACEBOOK = "atFacebook"; // a request that isn't deleted there yet

// The time when it was saved and the device, for two of them may save at the same time. The copy has it as the last of
// those that it has gone through; one of an earlier version only has the time.
std::string nameOf(const Value& copy)
{
    // With a saveTimestamp of 1700 and "1700 42" as the last name, the result is "1700 42". If the
    // last name belongs to another time, the result is just "1700". The space in the comparison
    // keeps 170 from matching 1700.
    const std::string time = numberText(copy["saveTimestamp"].number());
    std::vector<std::string> names;
    Saved::read(copy["COPIES_KEY"], names);
    return !names.empty() && names.back().starts_with(time + " ") ? names.back() : time;
}

bool has(const std::vector<std::string>& names, const std::string& name) { return std::ranges::count(names, name) > 0; }

// Whether the server has it: nothing arrives when it couldn't be reached.
bool isDelivered(const Value& answer) { return !answer.isNull() && !answer.has("error_message"); }

// Other versions of the game take an empty text for one that is there: for a pet that is owed, for instance.
Value orNone(const Value& value) { return value.get<std::string>() && value.text().empty() ? Value() : value; }

// Digits without a space: the device's name is joined to a time or an item's id with a space, and
// is told apart by it later.
std::string newDeviceName() { return std::to_string(std::random_device()()); }

} // namespace

// The stores and the clock are held by reference, so they have to outlive the profile. Nothing is
// read here: the table of fields stays empty until init().
ProfileBase::ProfileBase(std::string clientSavePackageName, int version, LocalStorage& storage, const Clock& clock,
                         std::string machineId)
    : mVersion(version), mClock(clock), mMachineId(std::move(machineId)),
      mClientSaveData(storage.open(clientSavePackageName)), mAccount(storage.open(clientSavePackageName + ".account")),
      mLeftSaves(storage.open(clientSavePackageName + ".left"))
{
    VERSION = version;
}

// Ties each key to its member and its default. The defaults are worked out when the table is
// built, so each init() gets the current time for firstLaunchTimestamp and a fresh random
// deviceName. Secret and OfDevice fields live in mAccount and not in the save, which is what
// travels to the server.
ProfileBase::SavedFields ProfileBase::savedFields()
{
    return {
        {"saveTimestamp", mSaveTimestamp, -1},
        {"uid", mUid, ""},
        {"paidUser", mPaidUser, false},
        {"cookie", mCookie, "", SavedField::Secret},
        {"customUID", mCustomUid, ""},
        {"muted", mMuted, ConfigFramework::INIT_MUTED},
        {"dayRetentionFlags", mDayRententionFlags, 0},
        {"firstLaunchTimestamp", mFirstLaunchTimestamp, now()},
        {"launches", mNumLaunches, 0},
        {"username", mUsername, ""},
        {"email", mEmail, ""},
        {"fbid", mFBid, ""},
        {"fbAccessToken", mFBAccessToken, "", SavedField::Secret},
        {"fbExpiresAt", mFBExpiresAt, nullptr},
        {"fbRequests", mFBRequestsData, {}},
        {"wantNotifications", mWantNotifications, true},
        {"DEVICE_DATA_KEY", mDeviceData, {}},
        {"NOTIFICATION_DATA_KEY", mNotificationData, {}},
        {"gender", mGender, ""},
        {"location", mLocation, ""},
        {"NUM_SESSIONS_KEY", mNumSessions, 0},
        {"uidIsName", mUidIsName, false, SavedField::OfDevice},
        {"COPIES_KEY", mCopies, {}},
        {"copiedState", mCopiedState, "", SavedField::OfDevice},
        {"friendsLackData", mFriendsLackData, false, SavedField::OfDevice},
        {"deviceName", mDeviceName, newDeviceName(), SavedField::OfDevice},
        {"namedMachine", mNamedMachine, "", SavedField::OfDevice},
    };
}

void ProfileBase::init(bool clearClientData)
{
    // Asked before the stores are cleared below: a wipe that the caller asked for doesn't by
    // itself make a player with a save count as a new one.
    mClientSaveDataEmptyOnStart = mClientSaveData.isEmpty() || ConfigFramework::WIPE_DATA_EVERY_START;
    mDirtyClientData = true;
    mCanPushDataToServer = true;
    mNoProfileOnServer = false;
    mServerAskedAt = now(); // the start asks it anyway
    mPrivateServerData = mPublicServerData = {};
    mIncNumLaunches = true;
    if (clearClientData || ConfigFramework::WIPE_DATA_EVERY_START) {
        // The device's name goes with the account, so what is counted from now on stands under a
        // new one. mLeftSaves is spared, for changePlayer() still takes a save from it after this.
        mClientSaveData.clear();
        mAccount.clear();
        mClientSaveData.flushSoon();
        mAccount.flushSoon();
        mVersion = VERSION;
        // Makes readPrivateServerData() report a change even when the server has no copy to offer.
        mWasWiped = true;
    }
    // The subclass's fields follow those of the account. This only resets them; reading is left to
    // the override, which can first set up what a save may lack.
    mSavedFields = savedFields();
    std::ranges::move(savedGameFields(), std::back_inserter(mSavedFields));
    for (const SavedField& field : mSavedFields)
        field.reset();
}

void ProfileBase::changePlayer(const std::string& fbid)
{
    // The comparison in the next step looks at the store and not at the members, so what memory
    // holds has to be in there first.
    writeClientData(false);
    if (mServerLacksCopy || hasChangedSinceCopy()) {
        // A copy of its own, because init(true) empties the store that it comes from. Secrets
        // aren't in it: writeAccount() has taken them out of the save.
        mLeftSaves.put(mFBid, mClientSaveData.all().copy());
        if (!mLeftSaves.flush())
            mLeftSaves.flushSoon(); // tries again
    }
    init(true);
    if (!mLeftSaves.has(fbid))
        return;
    updateClientFromServer(mLeftSaves.get(fbid).copy());
    // updateClientFromServer() has just marked this save as one that the server has. It came from
    // this device, so the fingerprint is emptied and both flags are set again to get it sent.
    mCopiedState.clear();
    mServerLacksCopy = mDirtyClientData = true;
    // The kept save is removed only once the disk has the new one. If the disk takes nothing, it
    // stays in mLeftSaves for another try.
    if (!saveNow())
        return;
    mLeftSaves.remove(fbid);
    mLeftSaves.flushSoon();
}

// For a secret or a field of the device the account comes first. A secret may still come from the
// save, but a field of the device may not, since the save can be another device's copy. When
// neither place has the key, the member keeps its value, so defaults must be set before.
void ProfileBase::readField(const SavedField& field, const Value& save)
{
    // Older saves hold their secrets themselves.
    if (field.kind != SavedField::Plain && mAccount.has(field.key))
        field.read(mAccount.get(field.key));
    else if (field.kind != SavedField::OfDevice && save.has(field.key))
        field.read(save[field.key]);
}

void ProfileBase::readClientData()
{
    if (ConfigFramework::ALWAYS_LOAD_SERVER_SAVE_DATA) { // everything else comes from the server
        // The launch isn't counted on this way out. mIncNumLaunches stays set until
        // readPrivateServerData() has switched this mode off and the server's copy is read in
        // full.
        constexpr std::string_view ACCOUNT[] = {"uid", "fbid", "fbAccessToken", "fbRequests", "username"};
        for (const SavedField& field : mSavedFields)
            if (std::ranges::count(ACCOUNT, field.key))
                readField(field, mClientSaveData.all());
        return;
    }
    // Has to be known before the conversion, which goes by the version of the save. A save without
    // the key leaves mVersion as it was.
    if (mClientSaveData.has("VERSION_KEY"))
        Saved::read(mClientSaveData.get("VERSION_KEY"), mVersion);
    // The conversion works on a copy, so the store keeps the old form until the next write.
    Value save = mClientSaveData.all().copy();
    convertOldSave(save);
    for (const SavedField& field : mSavedFields)
        readField(field, save);
    ensureOwnDeviceName();
    if (AudioManager::hasInstance())
        AudioManager::getInstance().setMuted(mMuted);
    // Counts once for each init(). A save with 7 launches becomes 8 at the start; if a server's
    // copy with 9 is read later in the same run, it stays 9.
    if (std::exchange(mIncNumLaunches, false))
        ++mNumLaunches;
    readClientGameData();
    if (ConfigFramework::DEBUG_PROFILE)
        traceSave("read");
}

// A save that was copied from another machine, or restored on a new phone, still has that one's name: what both count
// under it would pass for the same.
void ProfileBase::ensureOwnDeviceName()
{
    if (mMachineId.empty())
        return;
    // The name is hashed together with the machine's id, so the id itself isn't written anywhere.
    // The lambda reads mDeviceName at each call and gives another result once the name has
    // changed.
    const auto fingerprint = [this] { return sha256(mDeviceName + " " + mMachineId); };
    if (!mNamedMachine.empty() && mNamedMachine != fingerprint())
        mDeviceName = newDeviceName();
    // Worked out after a possible renaming, so the new name passes the check at the next start. A
    // save that has no fingerprint yet keeps its name and just gets one.
    mNamedMachine = fingerprint();
}

// The order matters. The time is set first because it becomes part of the copy's name, and
// writeClientGameData() runs before the fields are written so that what it derives is saved as
// well. The push comes after the store is complete, since it compares the store's content with the
// latest copy.
void ProfileBase::writeClientData(bool push)
{
    mDirtyClientData = true;
    mSaveTimestamp = now();
    writeClientGameData();
    mClientSaveData.put("VERSION_KEY", VERSION);
    for (const SavedField& field : mSavedFields)
        if (field.kind == SavedField::Plain)
            mClientSaveData.put(field.key, orNone(field.write()));
    writeAccount();
    mClientSaveData.flushSoon();
    if (push)
        pushPrivateDataToServer();
    if (ConfigFramework::DEBUG_PROFILE)
        traceSave(push ? "written, with a push" : "written");
}

// Reads the member through its field, so a change that isn't written yet shows too. An unknown key
// and a secret both give a null value and can't be told apart.
Value ProfileBase::getSavedValue(std::string_view key) const
{
    const auto field = std::ranges::find(mSavedFields, key, &SavedField::key);
    if (field == mSavedFields.end() || field->kind == SavedField::Secret)
        return {};
    const Value value = field->write();
    return value.list() || value.record() ? Value() : value;
}

void ProfileBase::writeAccount()
{
    for (const SavedField& field : mSavedFields) {
        if (field.kind == SavedField::Plain)
            continue;
        // A secret that an older save still holds leaves the save here and goes on living in the
        // account.
        mClientSaveData.remove(field.key);
        const Value value = field.write();
        // Most writes change nothing here, so the account is put and flushed only for a value that
        // differs.
        if (mAccount.get(field.key) != value) {
            mAccount.put(field.key, value);
            mAccount.flushSoon();
        }
    }
}

bool ProfileBase::saveNow()
{
    // Writing marks the save as dirty towards the server. Saving to the disk alone tells nothing
    // about that, so the former state is put back.
    const bool wasDirty = mDirtyClientData;
    writeClientData(false);
    mDirtyClientData = wasDirty;
    // Flushed on its own line, so that a failure here doesn't keep the save itself from being
    // flushed. Both must succeed for the disk to count as reachable.
    const bool secretsDone = mAccount.flush();
    return mIsDiskReachable = mClientSaveData.flush() && secretsDone;
}

void ProfileBase::incNumSessions(int count)
{
    mNumSessions += count;
    // Only a dirty save is offered to the server. The new count reaches the disk either way,
    // through saveNow() below.
    if (mDirtyClientData)
        writeClientData();
    if (!saveNow())
        trace("PROFILE:", "the disk takes no save");
}

void ProfileBase::setCanPushDataToServer(bool can)
{
    mCanPushDataToServer = can;
    if (ConfigFramework::DEBUG_PROFILE)
        trace("DEBUG_PROFILE:", "pushes allowed:", can);
}

void ProfileBase::pushPrivateDataToServer()
{
    if (!mCanPushDataToServer)
        return;
    // Cleared only past the check for blocked pushes, so a blocked save stays dirty and is offered
    // again later.
    mDirtyClientData = false;
    if (!mServerLacksCopy && !hasChangedSinceCopy()) // an idle device must not replace what another one has sent
        return;
    // Builds the content when the request is sent and not when it is asked for, so it holds the
    // latest save. The weak reference covers a profile that is gone by then.
    const auto content = [this, alive = weak_from_this()]() -> Value {
        const Ref<Object> self = alive.lock();
        if (!self)
            return {};
        // The distance counts in both directions, because the clock may have been set back. With
        // the last answer at 0, a push at 601,000 ms asks the server first and sends nothing,
        // while one at 599,000 ms goes out.
        if (mCanPushDataToServer && std::abs(now() - mServerAskedAt) > LONGEST_WITHOUT_ASKING) {
            setCanPushDataToServer(false);
            GameServer::getInstance().getGameInfo(); // what the server lacks follows the answer
        }
        if (!mCanPushDataToServer) { // blocked while the request waited
            mDirtyClientData = true;
            return {};
        }
        mServerLacksCopy = true; // until it answers
        Value save = makeCopy();
        save.set("fbAccessToken", mFBAccessToken); // the player's other devices take it from there
        return Value::Record{{"PROFILE", save}};
    };
    const auto onAnswer = [this](const Value& answer) {
        mServerLacksCopy = !isDelivered(answer);
        // Only adds to the flag: a change made while the request was under way must stay dirty
        // even if the copy has arrived.
        mDirtyClientData |= mServerLacksCopy;
    };
    GameServer::getInstance().pushUserInfoToServer(content, false, {this, onAnswer});
}

Value ProfileBase::makeCopy()
{
    // The time is that of the latest write, which the store holds as saveTimestamp, so nameOf()
    // finds this very name in the copy again.
    addCopy(numberText(mSaveTimestamp) + " " + mDeviceName);
    mClientSaveData.put("COPIES_KEY", Saved::write(mCopies));
    mClientSaveData.flushSoon();
    // Taken after the list of copies is in the store, from the content that is sent.
    // writeAccount() then stores it, since it is a field of the device.
    mCopiedState = fingerprint(mClientSaveData.all());
    writeAccount();
    return mClientSaveData.all().copy();
}

// From here on hasGoneOnFrom() holds for this copy, and it gives way to this save.
void ProfileBase::goOnFrom(const Value& copy) { addCopy(nameOf(copy)); }

// Erasing first keeps each name unique and the latest one last: A, B and then A again gives B, A.
void ProfileBase::addCopy(const std::string& name)
{
    std::erase(mCopies, name);
    mCopies.push_back(name);
    if (mCopies.size() > MOST_COPIES)
        mCopies.erase(mCopies.begin());
}

void ProfileBase::pushPublicDataToServer()
{
    // Set before the check, so a push that is blocked now is made up for by
    // readPrivateServerData().
    mFriendsLackData = true;
    if (!mCanPushDataToServer)
        return;
    const auto content = [this, alive = weak_from_this()]() -> Value {
        const Ref<Object> self = alive.lock();
        return self && mCanPushDataToServer ? Value::Record{{"PROFILE", publicData()}} : Value();
    };
    const auto onAnswer = [this](const Value& answer) { mFriendsLackData = !isDelivered(answer); };
    GameServer::getInstance().pushPublicInfoToServer(content, false, {this, onAnswer});
}

// The server's copy

void ProfileBase::readPrivateServerData(const Value& data)
{
    // Comes first, because settling the two saves below may already push.
    setCanPushDataToServer(true);
    mServerAskedAt = now();
    mPrivateServerData = data.record() ? data.copy() : Value();
    // Without a copy there, the next push goes out even if the save hasn't changed since the last
    // one.
    mServerLacksCopy = mNoProfileOnServer = mPrivateServerData.isNull();
    bool hasChanged = std::exchange(mWasWiped, false);
    // The switch has to be off before the update, or readClientData() would again read nothing but
    // the account's few fields.
    if (std::exchange(ConfigFramework::ALWAYS_LOAD_SERVER_SAVE_DATA, false)) {
        updateClientFromServer(mPrivateServerData);
        hasChanged = true;
    } else if (!mNoProfileOnServer)
        hasChanged |= resolvePrivateServerData(mPrivateServerData);
    if (mFriendsLackData)
        pushPublicDataToServer();
    if (hasChanged) // also behind an error's pop-up
        sendAction(Actions::PROFILE_RESOLVE_PRIVATE_SERVER_DATA, {}, true);
}

// The account stays that of the registration. What the copy brings is written in this version's form at once, and
// reaches the disk together with whatever else changes in this frame.
void ProfileBase::updateClientFromServer(const Value& copy)
{
    if (ConfigFramework::DEBUG_PROFILE)
        trace("DEBUG_PROFILE:", "UPDATING CLIENT FROM SERVER");
    // A token of this device's own login wins over the one in the copy.
    if (mFBAccessToken.empty())
        mFBAccessToken = copy["fbAccessToken"].text();
    // Brings the members' current secrets to the account before the store is emptied, for
    // readClientData() takes them from there again.
    writeAccount();
    const std::string uid = mUid, fbid = mFBid;
    // Otherwise keys that the copy lacks would stay from the former save and mix with it.
    mClientSaveData.clear();
    if (copy.record())
        for (const auto& [key, value] : *copy.record())
            if (key != "fbAccessToken")
                mClientSaveData.put(key, value.copy());
    mClientSaveData.put("uid", uid);
    // An empty id leaves the copy's own in place. That is the case after changePlayer() has reset
    // the memory and goes on from a save that was kept.
    if (!fbid.empty())
        mClientSaveData.put("fbid", fbid);
    // A copy without a list gets its own name as the only entry. Without it mCopies would keep the
    // former save's names, and this copy wouldn't be known again.
    if (!copy.has("COPIES_KEY"))
        mClientSaveData.put("COPIES_KEY", Value::List{nameOf(copy)});
    readClientData();
    writeClientData(false);
    // Undoes what the write has just set: the server already has this content.
    mDirtyClientData = mServerLacksCopy = false;
    // Taken after the rewriting, so that the conversion to this version's form doesn't pass for
    // something the player has done.
    mCopiedState = fingerprint(mClientSaveData.all());
    writeAccount();
}

void ProfileBase::updateServerDataFromClient()
{
    // Lets the push through even when the fingerprint says that nothing has changed.
    mServerLacksCopy = mFriendsLackData = true; // readPrivateServerData() sends what friends may see
    writeClientData();
}

std::string ProfileBase::fingerprint(const Value& save) const { return sha256(writeJson(save)); }

bool ProfileBase::hasGoneOnFrom(const Value& copy) const { return has(mCopies, nameOf(copy)); }

bool ProfileBase::isLatestCopy(const Value& copy) const { return !mCopies.empty() && mCopies.back() == nameOf(copy); }

// Compares the two histories. A, B there and A, C here share A, so both come from the same copy; A
// there and B here share nothing.
bool ProfileBase::hasPartedFrom(const Value& copy) const
{
    std::vector<std::string> names;
    Saved::read(copy["COPIES_KEY"], names);
    if (!names.empty() && !mCopies.empty() && std::max(names.size(), mCopies.size()) >= MOST_COPIES)
        return true; // as far as they remember
    return std::ranges::any_of(names, [this](const std::string& name) { return has(mCopies, name); });
}

void ProfileBase::setServerUid(std::string uid)
{
    // Another account has none of these copies. With an empty list isNewToAccount() holds, and the
    // first copy from there is met as a stranger.
    if (!mUid.empty() && mUid != uid)
        mCopies.clear(); // they are at another account
    mUid = std::move(uid);
    mUidIsName = false;
}

void ProfileBase::playUnderName()
{
    if (!mUid.empty())
        return;
    mUid = mUsername;
    mUidIsName = true;
}

void ProfileBase::postReadPrivateServerData()
{
    if (!std::exchange(mFirstLoad, false))
        return;
    sendAction(Actions::ADD_DEVICE_INFO);
    if (FacebookUsers::getInstance().isLoggedIn())
        processFBRequestsData(IFBInteraction::getInstance().getLocalRequestsData());
    // Relies on the server's copy having been read before. A player who comes to a new device and
    // takes over a copy with 5 launches isn't greeted as a new one.
    if (mNumLaunches == 1) {
        tellDeviceInfo();
        setupFirstLaunch();
    }
}

void ProfileBase::tellDeviceInfo() const
{
    Value::Record info{{"deviceOS", "emulator"}, {"deviceModel", "emulator"}};
    if (!ConfigFramework::isEmulator() && !ConfigFramework::isDesktop()) {
        // The text is cut at two marks. From "System 9 : sdk 28", a line break, a tab and "Model
        // A" come "System 9" and "Model A"; the 2 below skips the break and the tab.
        const std::size_t endOfSystem = mDeviceInfoText.find(" : sdk");
        const std::size_t beforeModel = mDeviceInfoText.find("\n\t");
        if (endOfSystem == std::string::npos || beforeModel == std::string::npos) {
            trace("PROFILE:", "the device tells nothing of itself");
            return;
        }
        info = {{"deviceOS", mDeviceInfoText.substr(0, endOfSystem)},
                {"deviceModel", mDeviceInfoText.substr(beforeModel + 2)}};
    }
    sendAction(Actions::SWRVE_USER_DEVICE_INFO, info);
}

// Facebook deletes those that the server keeps: until then this save could still give way to another device's. One that
// was handled before that comes again, so it stays here without its "data" until Facebook has forgotten it. That is in
// the next save: nothing hangs on it.
void ProfileBase::processFBRequestsData(const Value& requests)
{
    if (!requests.record() || requests.record()->empty())
        return;
    std::vector<std::string> kept;
    for (const auto& [id, request] : *requests.record()) {
        if (doesServerKeep(id))
            kept.push_back(id);
        // An id that isn't known yet gets an empty entry here, which is filled below. An entry
        // without "data" has been handled and must not be opened again.
        Value& known = mFBRequestsData[id];
        if (!known.isNull() && !known.has("data"))
            continue;
        known = request.copy();
        known.set(AT_FACEBOOK, true);
    }
    // Runs for each request that Facebook has deleted. One that still waits for the player just
    // loses its mark; one that was handled has no more use and is forgotten.
    const auto onDeleted = [this](const std::string& id) {
        const auto known = std::ranges::find(mFBRequestsData, id, &std::pair<std::string, Value>::first);
        if (known != mFBRequestsData.end() && known->second.has("data"))
            std::erase_if(*known->second.record(), [](const auto& member) { return member.first == AT_FACEBOOK; });
        else if (known != mFBRequestsData.end())
            mFBRequestsData.erase(known);
    };
    writeClientData();
    // If the disk didn't take the requests, none may be deleted at Facebook, or they would be lost
    // with this run.
    if (!kept.empty() && !saveNow())
        kept.clear();
    IFBInteraction::getInstance().deleteLocalRequestsData(kept, Callback<const std::string&>(this, onDeleted));
}

// Whether it is in a copy that no device replaces any more without having asked for it. What is sent may take its time
// as well.
bool ProfileBase::doesServerKeep(const std::string& request) const
{
    // The copy has to be more than 20 minutes older than the last answer. One saved 25 minutes
    // before it is old enough, one saved 15 minutes before isn't.
    return mPrivateServerData["fbRequests"].has(request)
        && mServerAskedAt - mPrivateServerData["saveTimestamp"].number() > 2 * LONGEST_WITHOUT_ASKING;
}

void ProfileBase::deleteLocalFBRequest(std::string_view id)
{
    const auto known = std::ranges::find(mFBRequestsData, id, &std::pair<std::string, Value>::first);
    if (known == mFBRequestsData.end())
        return;
    // Still at Facebook, so an entry without "data" stays behind. processFBRequestsData() knows by
    // it that the request was handled when it arrives again.
    if (known->second.has(AT_FACEBOOK))
        known->second = Value::Record{{"id", id}, {AT_FACEBOOK, true}};
    else
        mFBRequestsData.erase(known);
    writeClientData(false);
}

void ProfileBase::setDayRetentionFlags(int day)
{
    // One bit for each day: day 3 adds 8 and leaves the others as they are. The day has to be
    // below 32, the width of the flags.
    mDayRententionFlags |= 1u << day;
    writeClientData(false);
}

void ProfileBase::addNotificationToken(const std::string& token)
{
    if (mNotificationData.has(token))
        return;
    mCurrentDeviceToken = token;
    mNotificationData[token] = ConfigFramework::DEVICE_TYPE_SHORT;
}

int ProfileBase::getServerDayCount() const
{
    if (!KSUtils::hasConnection())
        return -1;
    // Seconds. The device's clock, in milliseconds, stands in while the server's time isn't known.
    const double seconds = GameServer::getInstance().getServerTime().value_or(now() / 1000);
    if (seconds <= 0)
        return -1;
    constexpr int MINUTES_PER_DAY = 24 * 60;
    const Date date(static_cast<std::int64_t>(seconds * 1000));
    // Shifts the time to the player's zone before cutting it into days. At 23:00 UTC of day 100,
    // two hours east, that is 100 * 1440 + 1380 + 120 = 145,500 minutes, which gives day 101.
    return static_cast<int>((seconds / 60 + date.minutesEastOfGreenwich()) / MINUTES_PER_DAY);
}

double ProfileBase::now() const { return static_cast<double>(mClock.deviceTime()); }

void ProfileBase::traceSave(std::string_view what) const
{
    trace("DEBUG_PROFILE:", what);
    // Goes through the store, where an older save may still hold its secrets right after reading.
    // They are left out by their keys.
    for (const auto& [key, value] : *mClientSaveData.all().record())
        if (!std::ranges::any_of(mSavedFields, [&key = key](const SavedField& field) {
                return field.kind == SavedField::Secret && field.key == key;
            }))
            trace("DEBUG_PROFILE:", key, writeJson(value));
}
