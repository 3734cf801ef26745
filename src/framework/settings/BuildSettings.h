// What ties a build to accounts and servers: keys, ids and addresses. With these values the game plays offline.
//
// A team keeps its own out of the repository: in BuildSettings.local.inc beside this file, one line for each, as in
//     settings.SERVER = "https://games.example.com";
#pragma once

#include <string_view>

struct BuildSettings {
    // Whether the game is for those who make it: it takes switches (see app/Switches.h), and settings may turn cheats
    // on. With cheats gold costs nothing, so a build for players needs settings.MAKERS = false.
    bool MAKERS = true;

    // The game's servers.
    std::string_view SERVER = "https://127.0.0.1"; // its services stand below it: /v1/user, /v1/game ...
    std::string_view CONFIG_INDEX_URL = "https://127.0.0.1/config_urls.json";
    std::string_view AUTO_TESTS_URL = "https://127.0.0.1/json_content/mossbud_autotests";

    // The analytics service. The game doesn't start without a key and an id.
    std::string_view SWRVE_API_KEY = "offline";
    std::string_view SWRVE_APP_ID = "offline";
    std::string_view SWRVE_LIVE_DOMAIN = "https://127.0.0.1/{app_id}"; // the id above takes this place
    std::string_view SWRVE_DEBUG_DOMAIN = "https://127.0.0.1/{app_id}";
    std::string_view SWRVE_ABTEST_DOMAIN = "https://127.0.0.1/{app_id}/api/1/";
    std::string_view FLURRY_API_KEY;
    std::string_view AMAZON_ID;
    std::string_view AMAZON_IDENTITY_POOL_ID;
    std::string_view AMAZON_AUTH_ROLE_ARN;
    std::string_view AMAZON_UNAUTH_ROLE_ARN;
    std::string_view AMAZON_MOBILEANALYTICS_APPID;
    std::string_view MAT_ADVERTISER_ID;
    std::string_view MAT_CONVERSION_KEY;
    std::string_view APPSFLYER_KEY; // its app on iOS is IOS_STORE_ID

    // The service that collects reports of errors.
    std::string_view SNOWY_REAL_API;
    std::string_view SNOWY_ORG_NAME;
    std::string_view SNOWY_API_KEY;
    std::string_view SNOWY_PROJECT_ID; // with it the service knows the game,
    std::string_view SNOWY_PROJECT_KEY;
    std::string_view SNOWY_DEBUG_PROJECT_ID; // and its builds called "Mossbud-debug"
    std::string_view SNOWY_DEBUG_PROJECT_KEY;

    // Advertising.
    std::string_view DUNMARROW_AD_URL;
    std::string_view ADMOB_ID;
    std::string_view INMOBI_ID;
    std::string_view MILLENNIAL_ID;
    std::string_view UNITY_ADS_ANDROID_ID;
    std::string_view UNITY_ADS_IOS_ID;
    std::string_view ADCOLONY_APP_ID = "null";
    std::string_view ADCOLONY_ZONE_FOOD_ID = "null";
    std::string_view ADCOLONY_ZONE_LIVES_ID = "null";

    // Stores and links.
    std::string_view ANDROID_STORE_PACKAGE;
    std::string_view IOS_STORE_ID; // with the letters that begin it: "id123456789"
    std::string_view IAP_ANDROID_KEY;
    std::string_view DUNMARROW_APPSTORE_URL_ANDROID;
    std::string_view DUNMARROW_APPSTORE_URL_IOS;
    std::string_view SHARE_SCREENSHOT_LINK_ANDROID;
    std::string_view SHARE_SCREENSHOT_LINK_IOS;

    // Achievements, as the phone's own service for games calls them: all levels of an area with three stars, and fully
    // grown pets.
    std::string_view ACHIEVEMENT_KEY_3_STARS_AREA_1;
    std::string_view ACHIEVEMENT_KEY_3_STARS_AREA_2;
    std::string_view ACHIEVEMENT_KEY_3_STARS_AREA_3;
    std::string_view ACHIEVEMENT_KEY_3_STARS_AREA_4;
    std::string_view ACHIEVEMENT_KEY_3_STARS_AREA_5;
    std::string_view ACHIEVEMENT_KEY_3_STARS_AREA_6;
    std::string_view ACHIEVEMENT_KEY_3_STARS_AREA_7;
    std::string_view ACHIEVEMENT_KEY_MAX_LEVEL_PET_1;
    std::string_view ACHIEVEMENT_KEY_MAX_LEVEL_PET_2;
    std::string_view ACHIEVEMENT_KEY_MAX_LEVEL_PET_3;
    std::string_view ACHIEVEMENT_KEY_MAX_LEVEL_PET_4;
    std::string_view ACHIEVEMENT_KEY_MAX_LEVEL_PET_5;
    std::string_view ACHIEVEMENT_KEY_MAX_LEVEL_PET_6;
    std::string_view ACHIEVEMENT_KEY_MAX_LEVEL_PET_7;

    // What a phone's own services are called there.
    std::string_view DEVICE_EXTENSION = "com.kestrune.device";
    std::string_view PUSH_EXTENSION = "com.kestrune.push";
    std::string_view REMOTE_NOTIFIER = "ios.remotenotifier"; // where phones with iOS register for messages
    std::string_view ANALYTICS_EXTENSION = "com.kestrune.analytics";
    std::string_view DUNMARROW_EXTENSION = "com.dunmarrow.ads";
    std::string_view ADCOLONY_EXTENSION = "adcolony";
    std::string_view APPSFLYER_EXTENSION = "appsflyer";
    std::string_view MAT_EXTENSION = "mobileapptracker";

    // Players' accounts elsewhere.
    std::string_view FACEBOOK_APP_ID; // nobody can log in without it
    std::string_view FACEBOOK_GRAPH_URL = "https://127.0.0.1/graph";
    std::string_view FACEBOOK_SITE_URL = "https://127.0.0.1/facebook"; // its log-in page and dialogs
    std::string_view FACEBOOK_PAGE_ID;
    std::string_view FB_REDIR_URL;
    std::string_view GOOGLE_PROJECT_ID;
    std::string_view GOOGLE_WEBCLIENT_ID;
};

inline constexpr BuildSettings BUILD = [] {
    BuildSettings settings;
#if __has_include("framework/settings/BuildSettings.local.inc")
    #include "framework/settings/BuildSettings.local.inc"
#endif
    return settings;
}();
