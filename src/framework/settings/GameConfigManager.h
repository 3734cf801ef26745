// The remote settings of the game: for all players, and for single ones by their custom id.
#pragma once

#include "base/Singleton.h"
#include "framework/settings/KSConfigManager.h"

class GameConfigManager : public KSConfigManager, public Singleton<GameConfigManager> {
public:
    // The player's custom id, if there is one.
    static inline std::function<std::string()> sCustomUid;

    GameConfigManager();
    void setConfigUrl(const std::string& url) override;

    // Applies both sets of the device's copy, that of the player last.
    void onConfigLoaded(const std::string& customUid);

    static void protectServers(); // whoever may have changed their addresses
    // The address with the scheme that the server needs: protected, but for a port or this very device.
    static std::string withScheme(const std::string& address);

protected:
    void onGetConfigComplete(const Value& data, bool fromServer) override;
};
