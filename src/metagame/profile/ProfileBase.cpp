#include "metagame/profile/ProfileBase.h"

#include "base/Json.h"
#include "base/Log.h"
#include "framework/audio/AudioManager.h"
#include "framework/services/GameServer.h"
#include "framework/services/IFBInteraction.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Connection.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/utils/KSUtils.h"

#include <algorithm>

namespace {

// Whether the server has it: nothing arrives when it couldn't be reached.
bool isDelivered(const Value& answer) { return !answer.isNull() && !answer.has("error_message"); }

} // namespace

ProfileBase::ProfileBase(std::string clientSavePackageName, int version, LocalStorage& storage, const Clock& clock)
    : mVersion(version), mClock(clock), mClientSaveData(storage.open(clientSavePackageName)),
      mSecrets(storage.open(clientSavePackageName + ".account"))
{
    VERSION = version;
}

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
    };
}

void ProfileBase::init(bool clearClientData)
{
    mClientSaveDataEmptyOnStart = mClientSaveData.isEmpty() || ConfigFramework::WIPE_DATA_EVERY_START;
    mDirtyClientData = true;
    mCanPushDataToServer = true;
    mNoProfileOnServer = false;
    mIncNumLaunches = true;
    if (clearClientData || ConfigFramework::WIPE_DATA_EVERY_START) {
        mClientSaveData.clear();
        mSecrets.clear();
        mClientSaveData.flushSoon();
        mSecrets.flushSoon();
        mVersion = VERSION;
    }
    mSavedFields = savedFields();
    std::ranges::move(savedGameFields(), std::back_inserter(mSavedFields));
    for (const SavedField& field : mSavedFields)
        field.reset();
}

void ProfileBase::readField(const SavedField& field, const Value& save)
{
    // Older saves hold their secrets themselves.
    if (field.kind == SavedField::Secret && mSecrets.has(field.key))
        field.read(mSecrets.get(field.key));
    else if (save.has(field.key))
        field.read(save[field.key]);
}

void ProfileBase::readClientData()
{
    if (ConfigFramework::ALWAYS_LOAD_SERVER_SAVE_DATA) { // everything else comes from the server
        constexpr std::string_view ACCOUNT[] = {"uid", "fbid", "fbAccessToken", "fbRequests", "username"};
        for (const SavedField& field : mSavedFields)
            if (std::ranges::count(ACCOUNT, field.key))
                readField(field, mClientSaveData.all());
        return;
    }
    if (mClientSaveData.has("VERSION_KEY"))
        Saved::read(mClientSaveData.get("VERSION_KEY"), mVersion);
    Value save = mClientSaveData.all().copy();
    convertOldSave(save);
    for (const SavedField& field : mSavedFields)
        readField(field, save);
    if (AudioManager::hasInstance())
        AudioManager::getInstance().setMuted(mMuted);
    if (std::exchange(mIncNumLaunches, false))
        ++mNumLaunches;
    readClientGameData();
    if (ConfigFramework::DEBUG_PROFILE)
        traceSave("read");
}

void ProfileBase::writeClientData(bool push)
{
    mDirtyClientData = true;
    mSaveTimestamp = now();
    writeClientGameData();
    mClientSaveData.put("VERSION_KEY", VERSION);
    for (const SavedField& field : mSavedFields)
        if (field.kind == SavedField::Secret)
            writeSecret(field);
        else
            mClientSaveData.put(field.key, field.write());
    mClientSaveData.flushSoon();
    if (push)
        pushPrivateDataToServer();
    if (ConfigFramework::DEBUG_PROFILE)
        traceSave(push ? "written, with a push" : "written");
}

void ProfileBase::writeSecret(const SavedField& field)
{
    mClientSaveData.remove(field.key);
    const Value secret = field.write();
    if (mSecrets.get(field.key) != secret) {
        mSecrets.put(field.key, secret);
        mSecrets.flushSoon();
    }
}

bool ProfileBase::saveNow()
{
    const bool wasDirty = mDirtyClientData;
    writeClientData(false);
    mDirtyClientData = wasDirty;
    const bool secretsDone = mSecrets.flush();
    return mClientSaveData.flush() && secretsDone;
}

void ProfileBase::incNumSessions(int count)
{
    mNumSessions += count;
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
    mDirtyClientData = false;
    const auto content = [this, alive = weak_from_this()]() -> Value {
        const Ref<Object> self = alive.lock();
        if (!self)
            return {};
        if (!mCanPushDataToServer) { // blocked while the request waited
            mDirtyClientData = true;
            return {};
        }
        Value save = mClientSaveData.all().copy();
        save.set("fbAccessToken", mFBAccessToken); // the player's other devices take it from there
        return Value::Record{{"PROFILE", save}};
    };
    GameServer::getInstance().pushUserInfoToServer(
        content, false, {this, [this](const Value& answer) { mDirtyClientData |= !isDelivered(answer); }});
}

void ProfileBase::pushPublicDataToServer()
{
    if (mCanPushDataToServer)
        GameServer::getInstance().pushPublicInfoToServer(
            [data = publicData()] {
                return Value(Value::Record{{"PROFILE", data}});
            },
            false);
}

void ProfileBase::postReadPrivateServerData()
{
    if (!std::exchange(mFirstLoad, false))
        return;
    ActionsManager::getInstance().handleAction(Actions::ADD_DEVICE_INFO);
    processFBRequestsData(IFBInteraction::getInstance().getLocalRequestsData());
    if (mNumLaunches == 1) {
        tellDeviceInfo();
        setupFirstLaunch();
    }
}

void ProfileBase::tellDeviceInfo() const
{
    Value::Record info{{"deviceOS", "emulator"}, {"deviceModel", "emulator"}};
    if (!ConfigFramework::isEmulator() && !ConfigFramework::isDesktop()) {
        const std::size_t endOfSystem = mDeviceInfoText.find(" : sdk");
        const std::size_t beforeModel = mDeviceInfoText.find("\n\t");
        if (endOfSystem == std::string::npos || beforeModel == std::string::npos) {
            trace("PROFILE:", "the device tells nothing of itself");
            return;
        }
        info = {{"deviceOS", mDeviceInfoText.substr(0, endOfSystem)},
                {"deviceModel", mDeviceInfoText.substr(beforeModel + 2)}};
    }
    ActionsManager::getInstance().handleAction(Actions::SWRVE_USER_DEVICE_INFO, info);
}

void ProfileBase::processFBRequestsData(const Value& requests)
{
    if (!requests.record())
        return;
    for (const auto& [id, request] : *requests.record())
        mFBRequestsData[id] = request.copy();
    writeClientData(false);
    IFBInteraction::getInstance().deleteLocalRequestsData();
}

void ProfileBase::deleteLocalFBRequest(std::string_view id)
{
    if (std::erase_if(mFBRequestsData, [&](const auto& request) { return request.first == id; }))
        writeClientData(false);
}

void ProfileBase::setDayRetentionFlags(int day)
{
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
    const double seconds = GameServer::getInstance().getServerTime().value_or(now() / 1000);
    if (seconds <= 0)
        return -1;
    constexpr int MINUTES_PER_DAY = 24 * 60;
    const Date date(static_cast<std::int64_t>(seconds * 1000));
    return static_cast<int>((seconds / 60 + date.minutesEastOfGreenwich()) / MINUTES_PER_DAY);
}

double ProfileBase::now() const { return static_cast<double>(mClock.deviceTime()); }

void ProfileBase::traceSave(std::string_view what) const
{
    trace("DEBUG_PROFILE:", what);
    for (const auto& [key, value] : *mClientSaveData.all().record())
        if (!std::ranges::any_of(mSavedFields, [&key = key](const SavedField& field) {
                return field.kind == SavedField::Secret && field.key == key;
            }))
            trace("DEBUG_PROFILE:", key, writeJson(value));
}
