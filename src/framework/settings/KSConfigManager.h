// One document of the remote configuration: fetches it when the device's copy is out of date, keeps it, and hands the
// best there is to the subclass that applies it. Whatever a server answers, the game goes on with what it has.
#pragma once

#include "base/EventDispatcher.h"
#include "platform/LocalStorage.h"

#include <functional>

class KSConfigManager : public EventDispatcher {
public:
    using Answer = Callback<const Value&>; // a document, or none
    // Where the copies are kept. Without it they are forgotten with their managers.
    static inline LocalStorage* sStorage = nullptr;
    // Every manager that the index can name, by the names of their documents, in the order in which they are asked. One
    // may have several names.
    static inline std::vector<std::pair<std::string, std::function<KSConfigManager&()>>> CONFIG_MGRS;
    static KSConfigManager* getManager(std::string_view name); // none for a name that isn't there

    KSConfigManager(std::string configTypeName, const std::string& saveName, std::string configUrl = {});

    // The callback hears what the server sent, and none when the cache had to do. With ignoreIfLoaded nothing is
    // fetched when there is a document already, or with ignoreCheckServerLoaded one that the server holds current.
    virtual void getConfig(const Answer& callback = {}, bool forceLoad = false, bool ignoreIfLoaded = false,
                           bool ignoreCheckServerLoaded = false);
    virtual void initFromJsonFile() {} // the document that the game ships with, once it is in memory
    // The device's copy, for the time until the server has answered.
    void applySaved();

    // Hears of every new document, and of one that the server now holds current.
    static inline Callback<> sOnNews;

    // Nothing changes under the player's hands: what comes while anybody holds the settings is kept at once, but
    // applied when the last one lets go. Either may be called twice.
    static void holdSettings(const Object* holder);
    static void releaseSettings(const Object* holder);

    virtual bool isLoaded(bool checkServerLoaded = false, bool checkNoDataLoaded = true) const;
    void setLoaded(bool serverLoaded, bool clientLoaded, bool noDataLoaded);

    // What the index says of the document. Without an address it is never fetched.
    virtual void setConfigUrl(const std::string& url) { mConfigUrl = url; }
    void setConfigVersion(double version) { mConfigVersion = version; }
    void setConfigAppVersion(std::string versions) { mConfigAppVersion = std::move(versions); } // empty: all
    // Players of an experiment have another document: the analytics service changes this setting for them. Empty for
    // documents that all players share.
    struct UrlSetting {
        std::string_view section, name;
    };
    virtual UrlSetting getUrlSetting() const { return {}; }
    void setABTestConfigUrl(std::string url) { mABTestConfigUrl = std::move(url); }
    std::string getABTestConfigUrl() const;

    // The device's copy.
    const Value& getConfigData() const { return mSaveData.get(DATA_KEY); }
    double getConfigVersion() const { return mSaveData.get(CONFIG_VERSION_KEY).number(); }
    std::string getAppVersion() const { return mSaveData.get(APP_VERSION_KEY).text(); }

protected:
    // Hears after every load what is to be applied, which may be none, and whether the server holds it current.
    virtual void onGetConfigComplete(const Value& /*data*/, bool /*fromServer*/) {}
    virtual bool changesSettings() const { return true; } // else it is never held back

    static constexpr std::string_view APP_VERSION_KEY = "APP_VERSION";
    static constexpr std::string_view CONFIG_VERSION_KEY = "CONFIG_VERSION";
    static constexpr std::string_view DATA_KEY = "DATA";
    static constexpr std::string_view AB_TEST_CONFIG_URL_KEY = "AB_TEST_CONFIG_URL";

private:
    void apply(const Value& data, bool fromServer);
    void onGetConfigCompleteSuper(const Value& data, bool fromServer, const Answer& callback);
    bool versionAlreadyDownloaded() const;
    bool isAcceptable(const Value& data) const;
    void store(const Value& data);
    void clearStore();

    static inline std::vector<const Object*> sHolders;
    static inline std::vector<Callback<>> sHeld; // what to apply when the last one has gone

    std::string mConfigTypeName;
    LocalStore mUnsaved;
    LocalStore& mSaveData;
    std::string mConfigUrl;
    double mConfigVersion = 0;
    std::string mConfigAppVersion;
    std::string mABTestConfigUrl;
    bool mServerLoaded = false;
    bool mClientLoaded = false;
    bool mNoDataLoaded = false;
};
