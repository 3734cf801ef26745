// The pages at Facebook that the player is asked to like, and when he is. The game ships with a table; documents of the
// server change and add to it.
#pragma once

#include "base/Singleton.h"
#include "configs/Config.h"
#include "framework/settings/TableConfigManager.h"
#include "metagame/friends/FBLikeItemData.h"

class FBLikeConfigManager : public TableConfigManager, public Singleton<FBLikeConfigManager> {
public:
    static inline std::string ITEM_URL_KEY = "url";
    static inline std::string ITEM_IOS_URL_KEY = "ios_url";
    static inline std::string ITEM_ANDROID_URL_KEY = "android_url";
    static inline std::string ITEM_AMOUNT_KEY = "amount";
    static inline std::string ITEM_IMG_URL_KEY = "imgURL";
    static inline std::string ITEM_FALLBACK_IMG_KEY = "fallbackImgKey";
    static inline std::string ITEM_DESC_KEY = "desc";
    static inline std::string ITEM_TYPE_KEY = "type";
    static inline std::string ITEM_TYPE_GOLD = "gold";
    static inline std::string ITEM_TYPE_FOOD = "food";

    // He is asked from this level on, and again when all three have passed since.
    static inline int LEVEL_INDEX_CHECK_START = 7;
    static inline int LEVEL_INDEX_CHECK_INC = 3;
    static inline int SESSIONS_NUM_FREQ_CHECK = 5;
    static inline double SESSION_TIME_MIN_CHECK = 3 * 3'600'000.0; // milliseconds

    FBLikeConfigManager();
    void setConfigUrl(const std::string& url) override;
    UrlSetting getUrlSetting() const override { return {Config::CONFIG_CLASSNAME, "FB_LIKES_URL"}; }
    void initFromJsonFile() override;

    std::vector<Ref<FBLikeItemData>> getItemsToLike() const; // none without an address
    bool haveLikedAllFBPages() const { return getItemsToLike().empty(); }
    Ref<FBLikeItemData> getItemById(std::string_view id) const; // in any case; or none

    bool checkShowFBLikePopup() const;
    void gotoFBLikeScreen();
    void setFBLikeShown();

    HAS_FIELDS(FBLikeConfigManager)

protected:
    void readItems(const Value& table) override;

private:
    std::vector<Ref<FBLikeItemData>> mItems; // the last of the alphabet first
};
