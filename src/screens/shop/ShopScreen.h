// One of the shops: lives and food for gold, or gold for money. Its rows are those of the shop's table.
#pragma once

#include "metagame/shop/ShopItemData.h"
#include "screens/dialogs/MBScreen.h"
#include "screens/shop/ShopScreenDefinition.h"

struct ShopKind;

class ShopScreen : public MBScreen {
public:
    bool isShopType(int type) const { return getType() == type; }
    int getType() const { return static_cast<const ShopScreenDefinition&>(*mDefinition).mType; }
    bool isLoaded() const; // else there is nothing to show

    std::string getTitleText() const override;
    std::string getBodyText() const override;
    std::string getLivesTimerText() const; // empty in other shops
    bool showRemoveAds() const;            // whoever buys gold sees no more advertisements

    // The shop's own rows, then those of its items.
    std::vector<std::string> getButtonIds() const override;
    std::string getButtonText(const std::string& buttonId) const override;
    bool isButtonActive(const std::string& buttonId) const override;
    void handleViewInput(const std::string& buttonId) override;
    Ref<ShopItemData> getItem(std::string_view buttonId) const; // or none

    void onTransitionOnComplete() override;
    void onNews() override;
    void onResume() override { mHasNews = true; } // there may be videos again

private:
    const ShopKind& kind() const;
    bool showsPriceOf(const std::string& buttonId) const; // another one may have come, and the player not seen it yet
    void buyWithGold(const Ref<ShopItemData>& item);
    void buyWithMoney(const Ref<ShopItemData>& item);
    void onPaid(const Value& result);
    void showBought();

    // Videos that pay.
    bool canWatchVideo() const;
    void watchVideo();
    static void endVideo(const ShopKind& shop, const std::string& result);
    void resumeMusic();

    int mPlayingAudioId = -1; // music that goes on after the video
};
