// The player's save: account and device here, the game's own keys in a subclass. It is read once at the start. Every
// change that is told to be written is on its way to the disk by the end of the same frame, together with all others of
// that frame: whatever belongs together is saved together.
#pragma once

#include "base/EventDispatcher.h"
#include "metagame/profile/SavedField.h"
#include "platform/LocalStorage.h"

class Clock;

class ProfileBase : public EventDispatcher {
public:
    // The machine's id stays in memory. It is empty when the machine can't tell.
    ProfileBase(std::string clientSavePackageName, int version, LocalStorage& storage, const Clock& clock,
                std::string machineId = {});

    // Puts the memory back to a new player's, empties the save if asked to, and reads it.
    void init() override { init(false); }
    virtual void init(bool clearClientData);
    // Whose save it is, by his Facebook id. A guest's becomes that of whoever logs in first.
    bool belongsTo(const std::string& fbid) const { return mFBid.empty() || mFBid == fbid; }
    // Begins anew for another player, or goes on from what the server never got of his last game on this device.
    virtual void changePlayer(const std::string& fbid);

    void readClientData();
    // Without a push the server gets the change at the next suspend.
    void writeClientData(bool push = true);
    // Returns when the disk has all that memory holds: before the game is suspended or ends.
    bool saveNow();
    bool isDiskReachable() const { return mIsDiskReachable; } // by the latest saveNow()

    // Whether the save holds changes that the server hasn't got.
    bool haveDirtyClientData() const { return mDirtyClientData; }
    void setDirtyClientData(bool dirty) { mDirtyClientData = dirty; }

    // At every suspend: counts the session and saves.
    void incNumSessions(int count);
    double getNumSessions() const { return mNumSessions; }
    void setNumSessions(double count) { mNumSessions = count; }

    // The server keeps a copy of the save. While pushes are blocked, the save stays dirty.
    void setCanPushDataToServer(bool can);
    // With every answer that may hold the copy; none: there isn't one. Either side may be ahead: the save goes on from
    // the better one. Allows pushes.
    void readPrivateServerData(const Value& data);
    bool isPrivateServerDataLoaded() const { return !mPrivateServerData.isNull() || mNoProfileOnServer; }
    // What friends may see of the player.
    void readPublicServerData(const Value& data) { mPublicServerData = data.copy(); }
    bool isPublicServerDataLoaded() const { return !mPublicServerData.isNull() || mNoProfileOnServer; }
    // After every answer with the player's record, and once when the game starts offline. Only the first call does
    // something: it tells of the device, and of what a new player begins with.
    void postReadPrivateServerData();

    // Requests of friends that are still to be handled, by their ids.
    void processFBRequestsData(const Value& requests);
    const SavedMap<Value>& getLocalFBRequestsData() const { return mFBRequestsData; }
    void deleteLocalFBRequest(std::string_view id);

    // Days since the first launch on which the player came back, from 0 to 30.
    void setDayRetentionFlags(int day);
    bool isDayRetentionFlagSet(int day) const { return mDayRententionFlags >> day & 1; }

    void addNotificationToken(const std::string& token);

    double now() const; // by the device's clock
    // The number of the server's day by the player's calendar: it changes at midnight. -1 while it is unknown.
    int getServerDayCount() const;

    const std::string& getGender() const { return mGender; }
    void setGender(std::string gender) { mGender = std::move(gender); }
    const std::string& getLocation() const { return mLocation; }
    void setLocation(std::string location) { mLocation = std::move(location); }

    // What the save holds under this key, for people who help the player: never a secret, a record or a list.
    Value getSavedValue(std::string_view key) const;

    static inline int VERSION = 0; // of every save written
    int mVersion;                  // of the save that was read last

    // The account at the game's server, and what comes with it. Until there is one, the player goes by his name here;
    // the server never hears that as an id.
    std::string getServerUid() const { return mUidIsName ? "" : mUid; }
    void setServerUid(std::string uid);
    void playUnderName();
    std::string mUid;
    std::string mUsername;
    std::string mEmail;
    bool mPaidUser = false;
    std::string mCookie;
    std::string mCustomUid; // whose own settings the remote configuration may hold
    std::string mGender;
    std::string mLocation;
    std::string mFBid;
    std::string mFBAccessToken;
    Ref<Date> mFBExpiresAt;

    // Device and launches. Times are milliseconds since 1970, by the device's clock.
    bool mMuted = false;
    bool mWantNotifications = true;
    double mSaveTimestamp = -1;
    double mFirstLaunchTimestamp = 0;
    int mNumLaunches = 0;
    SavedMap<std::string> mDeviceData;       // what each device of the player tells of itself, by its id
    SavedMap<std::string> mNotificationData; // kinds of devices, by their notification tokens
    std::string mDeviceId;
    std::string mDeviceName;     // no other device of the player's has it
    std::string mDeviceInfoText; // of this device
    std::string mCurrentDeviceToken;

    bool mClientSaveDataEmptyOnStart = true; // a new player
    bool mNoProfileOnServer = false;

protected:
    using SavedFields = std::vector<SavedField>;
    virtual SavedFields savedGameFields() { return {}; } // the game's own, added to those of the account
    // Before the fields are read: brings a copy of an older save up to date.
    virtual void convertOldSave(Value& /*save*/) const {}
    virtual void readClientGameData() {}  // what follows from the fields, once they are read,
    virtual void writeClientGameData() {} // and before they are written
    virtual void setupFirstLaunch() {}
    virtual Value publicData() const { return {}; } // what friends may see
    // Of a whole save. It differs when the player has done something, and stays when only time has passed.
    virtual std::string fingerprint(const Value& save) const;
    // Decides between this save and the server's copy. True when the save has changed by it.
    virtual bool resolvePrivateServerData(const Value& /*copy*/) { return false; }

    void pushPrivateDataToServer(); // when the player has done something that the server hasn't got
    void pushPublicDataToServer();  // again with every answer that tells the player's record, until it has arrived
    void updateClientFromServer(const Value& copy);
    void updateServerDataFromClient();
    // How the copy and this save come from one another.
    bool hasGoneOnFrom(const Value& copy) const; // the copy was sent from here, or taken, at some time
    bool isLatestCopy(const Value& copy) const;  // and none since
    bool hasPartedFrom(const Value& copy) const; // both have gone on from the same one
    void goOnFrom(const Value& copy);            // this save takes its place
    bool hasChangedSinceCopy() const { return mCopiedState != fingerprint(mClientSaveData.all()); }
    bool isNewToAccount() const { return mCopies.empty(); } // the server has never had anything of it there

private:
    SavedFields savedFields();
    void readField(const SavedField& field, const Value& save);
    void ensureOwnDeviceName();
    void writeAccount(); // what is kept apart from the save
    Value makeCopy();    // for the server
    void addCopy(const std::string& name);
    bool doesServerKeep(const std::string& request) const; // of a friend, by its id
    void tellDeviceInfo() const;
    void traceSave(std::string_view what) const;

    const Clock& mClock;
    const std::string mMachineId;
    LocalStore& mClientSaveData;
    LocalStore& mAccount;
    LocalStore& mLeftSaves; // of players who will come back, by their Facebook ids
    SavedFields mSavedFields;

    double mNumSessions = 0;
    std::uint32_t mDayRententionFlags = 0;
    SavedMap<Value> mFBRequestsData;
    bool mFirstLoad = true;
    bool mIncNumLaunches = true;
    bool mDirtyClientData = true;
    bool mIsDiskReachable = true;
    bool mCanPushDataToServer = true;

    bool mWasWiped = false; // screens still show what was there
    Value mPrivateServerData;
    Value mPublicServerData;
    bool mUidIsName = false;
    std::string mNamedMachine; // a fingerprint of the one that has got the device's name
    // Which copies this save has gone through at the server, by their names: the latest was sent from here or taken
    // last.
    std::vector<std::string> mCopies;
    std::string mCopiedState;      // the latest one's fingerprint
    double mServerAskedAt = 0;     // for its copy, by the device's clock
    bool mServerLacksCopy = false; // or so it seems: no answer came
    bool mFriendsLackData = false; // the same, of what they may see
};
