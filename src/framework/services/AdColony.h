// Another network of videos that the player watches for a reward: it has a zone for each reward. As it stands the
// device doesn't know it.
#pragma once

#include "base/Replaceable.h"
#include "framework/services/NativeBinding.h"

class AdColony : public Object, public Replaceable<AdColony>, private NativeBinding {
public:
    // Phones of one kind tell a zone that has videos by another text than the others.
    explicit AdColony(Ref<NativeExtension> extension = {}, std::string availableStatus = "active")
        : NativeBinding(std::move(extension)), mAvailableStatus(std::move(availableStatus))
    {
    }
    void init() override;

    struct Accounts {
        std::string clientOptions, appId, foodZone, livesZone;
    };
    void configure(const Accounts& accounts);

    bool isAdColonyAdsAvailable(const std::string& zoneId) const;
    bool isVideoReady(const std::string& zoneId) const { return mIsSetUp && flag("isVideoReady", {zoneId}); }
    // Hears whether the player has earned the reward.
    void showVideo(const std::string& zoneId, Callback<bool> onEnd);

private:
    void onStatus(const std::string& code, const std::string& level);

    const std::string mAvailableStatus;
    bool mIsSetUp = false;
    Callback<bool> mAdColonyFinishedCallback;
};
