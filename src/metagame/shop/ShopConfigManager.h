// The shop's table: what there is for sale, and which offer runs. The game ships with one; what documents of the server
// say of an item holds over it.
#pragma once

#include "base/Singleton.h"
#include "configs/Config.h"
#include "framework/settings/TableConfigManager.h"
#include "metagame/shop/ShopItemData.h"

class ShopConfigManager : public TableConfigManager, public Singleton<ShopConfigManager> {
public:
    ShopConfigManager();
    void init() override; // from here on the save knows the items, too
    void setConfigUrl(const std::string& url) override;
    UrlSetting getUrlSetting() const override { return {Config::CONFIG_FRAMEWORK_CLASSNAME, "STORE_URL"}; }

    // The game's own table, once it is loaded.
    void initFromJsonFile() override;
    bool isDefaultLoaded() const { return mDefaultJsonLoaded; }

    // With checkServerLoaded: whether items can be sold for money, which takes the server's table and the store's
    // prices.
    bool isLoaded(bool checkServerLoaded = false, bool checkNoDataLoaded = true) const override;
    bool setAppStoreItemsLoaded(bool loaded) { return std::exchange(mAppStoreItemsLoaded, loaded) != loaded; }

    using Items = std::map<std::string, Ref<ShopItemData>, std::less<>>;
    const Items& getShopItemDatas() const { return mShopItemDatas; }
    Ref<ShopItemData> getShopItemById(std::string_view id) const; // or none, as the next two
    Ref<ShopItemData> getBoughtItem(std::string_view id) const;   // also when it isn't for sale any more
    Ref<ShopItemData> getServerMoreTurnsShopItem() const;
    std::string getType(std::string_view id) const; // empty for none
    bool isGoldItem(std::string_view id) const { return getType(id) == "gold"; }
    bool isFoodItem(std::string_view id) const { return getType(id) == "food"; }
    bool isOfferItem(std::string_view id) const { return getType(id) == "offer"; }

    // Offers. One runs from the moment when the player sees it first; once it is over or bought it pauses.
    Ref<ShopItemData> getCurrentActiveOffer(bool isExplained = false) const; // or none
    bool canShowOfferBtn() const { return getCurrentActiveOffer(true) != nullptr; }
    bool canShowOfferPopup() const; // by itself: seldom, and once a run of the game
    void showOfferPopup();

protected:
    void onGetConfigComplete(const Value& data, bool fromServer) override;
    void readItems(const Value& table) override;
    bool changesSettings() const override { return false; } // a level has its shop, too

private:
    bool canShowOffer(const ShopItemData& offer, bool isExplained) const;

    Items mShopItemDatas, mWithdrawn;
    bool mAppStoreItemsLoaded;
    bool mDefaultJsonLoaded = false;
    bool mOfferPopupShown = false;
};
