/*
 * Chooses between the server's document and the device's copy, checks what was sent, and keeps
 * what it takes. Both ways through getConfig end in onGetConfigCompleteSuper, which stores or
 * refuses, applies, sets the loaded flags, spreads the news and calls back, in that order. The
 * index's address and versions must be set before getConfig, since the copy is measured against
 * them. All managers share one list of holders and one queue, so a single holder delays the
 * settings of every document.
 */
#include "framework/settings/KSConfigManager.h"

#include "base/Log.h"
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
    // NaN and negative numbers fail the comparison too and count as none.
    constexpr double HIGHEST = 1e15;
    return version > 0 && version < HIGHEST ? version : 0;
}

} // namespace

// The storage must be set before a manager is built, for the reference to the store is bound here
// for good. The address of an experiment comes back from the copy, so the player stays in it after
// a restart.
KSConfigManager::KSConfigManager(std::string configTypeName, const std::string& saveName, std::string configUrl)
    : mConfigTypeName(std::move(configTypeName)), mSaveData(sStorage ? sStorage->open(saveName) : mUnsaved),
      mConfigUrl(std::move(configUrl)), mABTestConfigUrl(mSaveData.get(AB_TEST_CONFIG_URL_KEY).text())
{
}

KSConfigManager* KSConfigManager::getManager(std::string_view name)
{
    const auto found = std::ranges::find(CONFIG_MGRS, name, [](const auto& each) { return each.first; });
    return found == CONFIG_MGRS.end() ? nullptr : &found->second();
}

std::vector<KSConfigManager*> KSConfigManager::getManagers()
{
    std::vector<KSConfigManager*> managers; // some have two names
    for (const auto& [name, manager] : CONFIG_MGRS)
        if (std::ranges::count(managers, &manager()) == 0)
            managers.push_back(&manager());
    return managers;
}

void KSConfigManager::getConfig(const Answer& callback, bool forceLoad, bool ignoreIfLoaded,
                                bool ignoreCheckServerLoaded)
{
    // This way the callback gets the copy at once, and nothing is applied again.
    if (!forceLoad && ignoreIfLoaded && isLoaded(ignoreCheckServerLoaded, false))
        return callback(getConfigData());
    const bool isCurrent = versionAlreadyDownloaded();
    const std::string& address = mABTestConfigUrl.empty() ? mConfigUrl : mABTestConfigUrl;
    // A forced load passes over the version check, but still needs an address and a connection.
    // Otherwise the copy has to do, and it counts as the server's when it is current.
    if (KSUtils::mayFetchDocuments() && !address.empty() && (forceLoad || !isCurrent))
        GameServer::getInstance().getConfigType(
            Answer(this, &KSConfigManager::onGetConfigCompleteSuper, true, callback), address, mConfigTypeName);
    else
        onGetConfigCompleteSuper({}, isCurrent, callback);
}

void KSConfigManager::applySaved()
{
    // A copy kept by another version of the game isn't applied: after an update it waits for the
    // server's answer.
    if (getConfigData().record() && !getAppVersion().empty() && allows(getAppVersion()))
        onGetConfigComplete(Value(getConfigData()), false);
}

// An index without a version asks for the document each time, and it knows none of experiments. A document may call
// itself older than the index does: then it came from a server that lagged behind.
bool KSConfigManager::versionAlreadyDownloaded() const
{
    // With 12 in the index, a copy stored under 12 whose document calls itself 11 is fetched
    // again. A document that gives no number passes on the stored 12 alone.
    const double latest = sound(mConfigVersion), own = sound(getConfigData()[CONFIG_VERSION_KEY].number());
    return getConfigData().record() && mABTestConfigUrl.empty() && latest != 0 && sound(getConfigVersion()) >= latest
        && (own == 0 || own >= latest);
}

std::string KSConfigManager::whyRefused(const Value& data) const
{
    if (!data.record())
        return "it is none";
    if (!allows(mConfigAppVersion))
        return "it is for the versions " + mConfigAppVersion + " of the game";
    const double version = sound(data[CONFIG_VERSION_KEY].number());
    const double own = sound(getConfigData()[CONFIG_VERSION_KEY].number());
    // Numbers compare only within one series: same version of the game, same experiment. Then 6 is
    // refused when 7 is here, and another 7 is taken. A player who leaves an experiment at 40
    // still gets the common document at 12.
    const bool isComparable = version > 0 && getAppVersion() == ConfigFramework::APP_VERSION
        && mSaveData.get(AB_TEST_CONFIG_URL_KEY).text() == mABTestConfigUrl;
    if (isComparable && version < own)
        return "its version " + Value(version).text() + " is older than " + Value(own).text() + ", which is here";
    return "";
}

void KSConfigManager::onGetConfigCompleteSuper(const Value& data, bool fromServer, const Answer& callback)
{
    const std::string refusal = fromServer ? whyRefused(data) : "";
    const bool isTaken = fromServer && refusal.empty(), wasCurrent = mServerLoaded;
    // Compare before store() runs, as afterwards the two would be equal.
    const bool isNews = isTaken && data != getConfigData(); // else whoever hears it and asks again would never end
    if (isTaken) {
        store(data);
        apply(data, fromServer);
    } else {
        if (!data.isNull())
            trace("CONFIG: the document", mConfigTypeName, "isn't taken:", refusal);
        // A copy from another version of the game goes before the fallback is applied, so its
        // settings don't come back that way.
        if (getAppVersion().empty() || !allows(getAppVersion()))
            clearStore();
        apply(Value(getConfigData()), fromServer);
    }
    if (getConfigData().record()) {
        mClientLoaded = true;
        mServerLoaded |= data.record() || versionAlreadyDownloaded();
        mNoDataLoaded = false;
    } else
        mNoDataLoaded = true;
    // The flags are already set here, so a listener that asks isLoaded() gets the new state.
    if (isNews || mServerLoaded != wasCurrent)
        sOnNews();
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
    // Whoever holds nothing releases nothing. The queue is emptied before it runs, so what is
    // queued meanwhile goes into a fresh one and doesn't disturb the loop; documents are applied
    // in the order in which they came.
    if (std::erase(sHolders, holder) > 0 && sHolders.empty())
        for (const Callback<>& apply : std::exchange(sHeld, {}))
            apply(), sOnNews();
}

void KSConfigManager::store(const Value& data)
{
    mSaveData.clear();
    mSaveData.put(APP_VERSION_KEY, ConfigFramework::APP_VERSION);
    // The index's number, not the document's own: versionAlreadyDownloaded() checks both.
    mSaveData.put(CONFIG_VERSION_KEY, mConfigVersion);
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

void KSConfigManager::setABTestConfigUrl(const std::string& url)
{
    mABTestConfigUrl = url;
    if (url.empty() && !getABTestConfigUrl().empty())
        clearStore();
}

std::string KSConfigManager::getABTestConfigUrl() const
{
    // The stored address goes first: it tells whose document the copy is, which may differ from
    // the one fetched next.
    return mSaveData.has(AB_TEST_CONFIG_URL_KEY) ? mSaveData.get(AB_TEST_CONFIG_URL_KEY).text() : mABTestConfigUrl;
}

bool KSConfigManager::isLoaded(bool checkServerLoaded, bool checkNoDataLoaded) const
{
    // What the server holds current suffices for every question. The last flag lets a load that
    // ended without any document count as done.
    return mServerLoaded || (!checkServerLoaded && (mClientLoaded || (checkNoDataLoaded && mNoDataLoaded)));
}

void KSConfigManager::setLoaded(bool serverLoaded, bool clientLoaded, bool noDataLoaded)
{
    mServerLoaded = serverLoaded;
    mClientLoaded = clientLoaded;
    mNoDataLoaded = noDataLoaded;
}
