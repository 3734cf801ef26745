// The framework's settings. Defaults hold from the start; then the start-up sequence writes what it learns of the
// device and the build, and the remote configuration whatever it names. Readers take the present value each time.
#pragma once

#include "base/Field.h"

#include <map>

class ConfigFramework : public Object {
public:
    // The remote configuration.
    static inline std::string CONFIG_INDEX_URL;
    static inline std::string CONFIG_INDEX_URL_OVERWRITE; // in place of the usual address, unless empty
    static inline std::string CONFIG_INDEX_CONFIG_NAME = "config_index";
    static inline std::string CONFIG_INDEX_SAVE_NAME = "config_index";
    static inline std::string CONFIG_URL;
    static inline std::string CONFIG_DEFAULT_KEY; // names the set that every player gets
    static inline std::string CONFIG_TEXT_IDS_CLASSNAME = "TEXT_IDS";
    static inline std::string CONFIG_TEXT_IDS_ARRAY = "TEXT_IDS_TO_STRINGS";
    static inline std::string GAME_CONFIG_SAVE_NAME;
    static inline std::string SWRVE_CONFIG_SAVE_NAME;
    static inline std::string STORE_URL;
    // Whose settings each section of a document names. Documents can't reach this list.
    static inline std::map<std::string, const ClassInfo*, std::less<>> CONFIG_CLASSES;

    // Application and device.
    static inline std::string APP_NAME;
    static inline std::string APP_VERSION;
    static inline std::string VERSION;
    static inline std::string DEVICE_VERSION;
    static inline std::string DEVICE_MANUFACTURER; // in lower case
    static inline std::string DEVICE_TYPE;         // begins with the three letters of the platform
    static inline std::string DEVICE_TYPE_SHORT;   // these letters in lower case
    static inline bool USING_IOS_SIMULATOR = false;
    static inline bool ENSURE_VERSION = false; // every request to the game's server tells device and version

    static constexpr std::string_view DESKTOP_MANUFACTURER = "desktop";
    static constexpr std::string_view ANDROID_TYPE = "and";
    static constexpr std::string_view IOS_TYPE = "ios";
    static constexpr std::string_view MAC_TYPE = "mac";
    static constexpr std::string_view APP_STORE_UNKNOWN = "unknown_store";
    static constexpr std::string_view APP_STORE_GOOGLE = "google";
    static constexpr std::string_view APP_STORE_APPLE = "apple";

    // The start-up sequence tells what the game runs on; ask only afterwards.
    static void setDevice(std::string type, std::string_view manufacturer);
    static bool isAndroid() { return DEVICE_TYPE_SHORT == ANDROID_TYPE; }
    static bool isIos() { return DEVICE_TYPE_SHORT == IOS_TYPE; }
    static bool isDesktop() { return !isAndroid() && !isIos(); }
    static bool onDesktop() { return DEVICE_MANUFACTURER.starts_with(DESKTOP_MANUFACTURER); }
    static bool isEmulator(); // a phone that a desktop plays; never the desktop itself

    // Servers and stores.
    static std::string USER_SERVER;
    static std::string GAME_SERVER;
    static std::string SOCIAL_SERVER;
    static std::string LEADERBOARD_SERVER;
    static std::string ECOMMERCE_SERVER;
    static std::string DUNMARROW_AD_URL;
    static std::string IAP_ANDROID_KEY;
    static inline std::string APP_STORE_SWRVE{APP_STORE_UNKNOWN};
    static inline double PURCHASE_VALIDATION_TIME = 10000; // milliseconds
    static inline bool IAP_PAUSE_SCENE = false;

    // Analytics.
    static inline bool SWRVE_ENABLED = false;
    static inline int SWRVE_INTERVAL_SECONDS = 60;
    static inline int SWRVE_OFFLINE_CHECK_SECONDS = 120;      // after a failure
    static inline std::string SWRVE_REPLACE_KEY = "{app_id}"; // stands for the id in the addresses below
    static std::string SWRVE_LIVE_DOMAIN;
    static std::string SWRVE_DEBUG_DOMAIN; // for test players
    static std::string SWRVE_ABTEST_DOMAIN;
    static inline bool CUSTOM_ANALYTICS_ENABLED = false;
    static inline bool SWRVE_SEND_ERROR_EMAIL = true;
    static inline bool DEBUG_SWRVE_EVENTS = false;
    static inline bool TRACE_SWRVE = false;
    static inline bool FLURRY_DEBUG_MODE = false;

    // Facebook.
    static inline std::string FACEBOOK_APP_NAME = "mossbud";
    static inline std::string FACEBOOK_PAGE_ID;
    static inline std::vector<std::string> FACEBOOK_READ_PERMS;
    static inline std::vector<std::string> FACEBOOK_WRITE_PERMS;
    static std::string FB_REDIR_URL;
    static inline std::string ACCESS_TOKEN_OVERRIDE; // in place of the log-in's, unless empty

    // The player's data.
    static inline bool WIPE_DATA_EVERY_START = false;
    static inline bool ALWAYS_LOAD_SERVER_SAVE_DATA = false;
    static inline bool INIT_MUTED = false;
    static inline bool USE_CLIENT_TIME_INSTEAD_OF_SERVER_TIME = false;
    static inline bool IGNORE_DEVICE_ID = true; // players without a name register as guests
    static inline std::string CUSTOM_USERNAME_ADDENDUM;
    static inline bool SKIP_TUTORIALS = false;

    // Looks and debugging.
    static inline bool SCREEN_TRANSITIONS_OFF = false;
    static inline int BANNER_AD_HEIGHT = 0; // 100 while a banner shows
    static inline bool CREATE_SHORTCUT = false;
    static inline bool ENABLE_ERROR_POPUPS = true; // without it errors are neither caught nor reported
    static inline bool ANDROID_DEBUGGABLE = false;
    static inline bool DISABLE_BACKEND_WARNINGS = false;
    static inline bool DEBUG_LOGIN = false;
    static inline bool DEBUG_PROFILE = false;
    static inline bool DEBUG_REAL_TIME_OBJS = false;
    static inline bool TRACE_CALLOUTS = false;
    static inline bool TRACE_LOADING = false;

    HAS_FIELDS(ConfigFramework)
};
