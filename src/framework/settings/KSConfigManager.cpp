#include "framework/settings/KSConfigManager.h"

#include "framework/services/GameServer.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Connection.h"

#include <algorithm>

namespace {

// Whether a list of versions, as text, names this one. An empty list names all.
bool allows(const std::string& appVersions)
{
    return appVersions.empty() || appVersions.find(ConfigFramework::APP_VERSION) != std::string::npos;
}

// A number that no later document could exceed counts as none, or that document would be the last.
double sound(double version)
{
    constexpr double HIGHEST = 1e15;
    return version > 0 && version < HIGHEST ? version : 0;
}

} // namespace

KSConfigManager::KSConfigManager(std::string configTypeName, const std::string& saveName, std::string configUrl)
    : mConfigTypeName(std::move(configTypeName)), mSaveData(sStorage ? sStorage->open(saveName) : mUnsaved),
      mConfigUrl(std::move(configUrl))
{
}

KSConfigManager* KSConfigManager::getManager(std::string_view name)
{
    const auto found = std::ranges::find(CONFIG_MGRS, name, [](const auto& each) { return each.first; });
    return found == CONFIG_MGRS.end() ? nullptr : &found->second();
}

void KSConfigManager::getConfig(const Answer& callback, bool forceLoad, bool ignoreIfLoaded,
                                bool ignoreCheckServerLoaded)
{
    if (!forceLoad && ignoreIfLoaded && isLoaded(ignoreCheckServerLoaded, false))
        return callback(getConfigData());
    const bool isCurrent = versionAlreadyDownloaded();
    if (KSUtils::mayFetchDocuments() && !mConfigUrl.empty() && (forceLoad || !isCurrent))
        GameServer::getInstance().getConfigType(
            Answer(this, &KSConfigManager::onGetConfigCompleteSuper, true, callback), mConfigUrl, mConfigTypeName);
    else
        onGetConfigCompleteSuper({}, isCurrent, callback);
}

void KSConfigManager::applySaved()
{
    if (getConfigData().record() && !getAppVersion().empty() && allows(getAppVersion()))
        onGetConfigComplete(Value(getConfigData()), false);
}

// An index without a version asks for the document each time.
bool KSConfigManager::versionAlreadyDownloaded() const
{
    const double own = sound(getConfigVersion()), latest = sound(mConfigVersion);
    return getConfigData().record() && latest != 0 && own >= latest;
}

// Only a record can be a document. One that is older than the device's own copy comes from a server that lags behind;
// the document of another experiment counts its versions anew.
bool KSConfigManager::isAcceptable(const Value& data) const
{
    if (!data.record() || !allows(mConfigAppVersion))
        return false;
    const double version = sound(data[CONFIG_VERSION_KEY].number());
    const bool isComparable = version > 0 && getConfigData().record() && getAppVersion() == ConfigFramework::APP_VERSION
        && mSaveData.get(AB_TEST_CONFIG_URL_KEY).text() == mABTestConfigUrl;
    return !isComparable || version >= sound(getConfigVersion());
}

void KSConfigManager::onGetConfigCompleteSuper(const Value& data, bool fromServer, const Answer& callback)
{
    if (fromServer && isAcceptable(data)) {
        store(data);
        apply(data, fromServer);
    } else {
        if (getAppVersion().empty() || !allows(getAppVersion()))
            clearStore();
        apply(Value(getConfigData()), fromServer);
    }
    if (getConfigData().record()) {
        mClientLoaded = true;
        const bool isCurrent = data.record() || versionAlreadyDownloaded();
        if (data.record() || (isCurrent && !mServerLoaded))
            sOnNews();
        mServerLoaded |= isCurrent;
        mNoDataLoaded = false;
    } else
        mNoDataLoaded = true;
    callback(data);
}

void KSConfigManager::apply(const Value& data, bool fromServer)
{
    if (sHolders.empty() || !changesSettings())
        onGetConfigComplete(data, fromServer);
    else
        sHeld.emplace_back(this, [this, data, fromServer] { onGetConfigComplete(data, fromServer); });
}

void KSConfigManager::holdSettings(const Object* holder)
{
    if (std::ranges::count(sHolders, holder) == 0)
        sHolders.push_back(holder);
}

void KSConfigManager::releaseSettings(const Object* holder)
{
    if (std::erase(sHolders, holder) > 0 && sHolders.empty())
        for (const Callback<>& apply : std::exchange(sHeld, {}))
            apply(), sOnNews();
}

void KSConfigManager::store(const Value& data)
{
    const double ownVersion = sound(data[CONFIG_VERSION_KEY].number());
    mSaveData.clear();
    mSaveData.put(APP_VERSION_KEY, ConfigFramework::APP_VERSION);
    mSaveData.put(CONFIG_VERSION_KEY, ownVersion > 0 ? ownVersion : mConfigVersion);
    mSaveData.put(DATA_KEY, data);
    mSaveData.put(AB_TEST_CONFIG_URL_KEY, mABTestConfigUrl);
    mSaveData.flushSoon();
}

void KSConfigManager::clearStore()
{
    if (mSaveData.isEmpty())
        return;
    mSaveData.clear();
    mSaveData.flushSoon();
}

std::string KSConfigManager::getABTestConfigUrl() const
{
    return mSaveData.has(AB_TEST_CONFIG_URL_KEY) ? mSaveData.get(AB_TEST_CONFIG_URL_KEY).text() : mABTestConfigUrl;
}

bool KSConfigManager::isLoaded(bool checkServerLoaded, bool checkNoDataLoaded) const
{
    return mServerLoaded || (!checkServerLoaded && (mClientLoaded || (checkNoDataLoaded && mNoDataLoaded)));
}

void KSConfigManager::setLoaded(bool serverLoaded, bool clientLoaded, bool noDataLoaded)
{
    mServerLoaded = serverLoaded;
    mClientLoaded = clientLoaded;
    mNoDataLoaded = noDataLoaded;
}
