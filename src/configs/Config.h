// The game's settings: what a build, the remote configuration or a tester may want to change. Readers take the present
// value each time; settings worked out from others don't follow them later. See GameSettings for the size of the
// canvas and whatever else the framework reads too.
#pragma once

#include "framework/settings/GameSettings.h"

class Config : public GameSettings {
public:
    // Servers and players.
    static inline std::string GAME_ID = "mossbud1";
    static inline std::string SHARED_KEY = "sd"; // where the servers keep what friends may see
    static inline double SERVER_RETRY_SECONDS = 3;
    static inline double SERVER_PING_SECONDS = std::numeric_limits<double>::quiet_NaN(); // never, until it is set
    static inline double LOGIN_SERVER_TIMEOUT_SECONDS = 5;
    static inline double UID_LOGIN_SERVER_TIMEOUT_SECONDS = 7;
    static inline double NO_UID_LOGIN_SERVER_TIMEOUT_SECONDS = 5;
    static inline double INVITE_FRIEND_TIMEOUT = 48 * 3600 * 1000.0; // milliseconds until an invitation is forgotten
    static inline bool OFFLINE_FACEBOOK = false;
    static inline bool NEW_USER_OVERRIDE = false;
    static inline bool CLOSED_ACCESS = false; // nobody is invited
    static inline bool REMOVE_DUPLICATE_MESSAGES = true;
    static inline std::string AD_CAMPAIGN;
    static inline std::string AD_REFERRER;

    // Progress.
    static inline int FOOD_PLAYER_START_AMOUNT = 0;
    static inline int GOLD_PLAYER_START_AMOUNT = 5;
    static inline int FB_LOGIN_GOLD_AMOUNT = 5;
    static inline std::string FB_LOGIN_GOLD_IMG_KEY = "IMG_SCREEN_SHOP_GOLD2_ID";
    static inline int FB_BONUS_SCREEN_NUM_LAUNCHES = 5; // offered every so many launches
    static inline int EXTRA_LEVELS_VERSION = 0;         // levels of a later version stay hidden
    static inline int REWARD_ACTIVE_LEVEL_INDEX = 5;    // rewards begin after this level
    static inline int NUM_DAILY_REWARDS = 5;
    static inline int PET_FEED_AMOUNT_0 = 25;
    static inline int PET_FEED_AMOUNT_1 = 50;
    static inline int PET_FEED_AMOUNT_2 = 50;
    static inline int PET_FEED_AMOUNT_3 = 100;
    static inline int PET_FEED_AMOUNT_4 = 100;
    static inline int COLOR_REMOVE_2_NUM_BLOCKS = 9;
    static inline bool AUTO_ACTIVATE_POWERS = true; // else the player touches the pet
    static inline int NUM_RETRIES_WARNING_LIMIT = 3;
    static inline int SWRVE_FUNNEL_LEVEL_SPECIFIC_EVENTS = 25;
    static inline bool TIMER_HUD = false;

    // Advertising.
    static inline bool SHOW_ADS = true;
    static inline bool DISABLE_ADS_AFTER_PURCHASE = true;
    static inline bool SHOW_ADS_REMOVE_BANNER = true;
    static inline int ADS_START_LEVEL = 4;
    static inline int ADS_GAP_BETWEEN = 2; // levels
    static inline bool UNITY_ADS_ENABLED = false;
    static inline bool UNITY_ADS_INITED = false;
    static inline bool UNITY_ADS_DEBUG_MODE = false;
    static inline std::string UNITY_ADS_ID = "null";
    static std::string UNITY_ADS_ANDROID_ID;
    static std::string UNITY_ADS_IOS_ID;
    static inline int UNITY_ADS_MAX_VIDS_LIVES = 3; // in the time below
    static inline int UNITY_ADS_MAX_VIDS_FOOD = 10;
    static inline double UNITY_ADS_VID_COMPLETE_TIMEOUT = 12 * 3600 * 1000.0; // milliseconds
    static inline bool ADCOLONY_ADS_ENABLED = true;
    static std::string ADCOLONY_APP_ID;
    static std::string ADCOLONY_ZONE_FOOD_ID;
    static std::string ADCOLONY_ZONE_LIVES_ID;
    static std::string ADMOB_ID;
    static std::string INMOBI_ID;
    static std::string MILLENNIAL_ID;

    // Accounts.
    static std::string SWRVE_APP_ID;
    static std::string SWRVE_API_KEY;
    static std::string FLURRY_API_KEY;
    static std::string AMAZON_ID;
    static std::string AMAZON_IDENTITY_POOL_ID;
    static std::string AMAZON_AUTH_ROLE_ARN;
    static std::string AMAZON_UNAUTH_ROLE_ARN;
    static std::string AMAZON_MOBILEANALYTICS_APPID;
    static std::string GOOGLE_PROJECT_ID;
    static std::string GOOGLE_WEBCLIENT_ID;
    static std::string MAT_ADVERTISER_ID;
    static std::string MAT_CONVERSION_KEY;
    static inline std::string FACEBOOK_APP_NAME;
    static std::string FACEBOOK_PAGE_ID;
    static inline std::vector<std::string> FACEBOOK_READ_PERMS = {"user_about_me", "email", "user_friends"};
    static inline std::vector<std::string> FACEBOOK_WRITE_PERMS = {"publish_actions"};
    static inline bool ENABLE_FACEBOOK_POSTING = false;
    static std::string ACHIEVEMENT_KEY_3_STARS_AREA_1;
    static std::string ACHIEVEMENT_KEY_3_STARS_AREA_2;
    static std::string ACHIEVEMENT_KEY_3_STARS_AREA_3;
    static std::string ACHIEVEMENT_KEY_3_STARS_AREA_4;
    static std::string ACHIEVEMENT_KEY_3_STARS_AREA_5;
    static std::string ACHIEVEMENT_KEY_3_STARS_AREA_6;
    static std::string ACHIEVEMENT_KEY_3_STARS_AREA_7;
    static std::string ACHIEVEMENT_KEY_MAX_LEVEL_PET_1;
    static std::string ACHIEVEMENT_KEY_MAX_LEVEL_PET_2;
    static std::string ACHIEVEMENT_KEY_MAX_LEVEL_PET_3;
    static std::string ACHIEVEMENT_KEY_MAX_LEVEL_PET_4;
    static std::string ACHIEVEMENT_KEY_MAX_LEVEL_PET_5;
    static std::string ACHIEVEMENT_KEY_MAX_LEVEL_PET_6;
    static std::string ACHIEVEMENT_KEY_MAX_LEVEL_PET_7;

    // Players whose analytics go to the debugging address: staff and test accounts by their Facebook ids, and others
    // by the ids of the game's server.
    static inline std::vector<std::string> KESTRUNE;
    static inline std::vector<std::string> NO_SWRVE;
    static inline std::vector<std::string> NO_SWRVE_UIDS;

    // Stores and links.
    static std::string ANDROID_STORE_PACKAGE;
    static std::string IOS_STORE_ID;
    static inline std::string APP_STORE_URL;
    static inline bool DUNMARROW = true; // a button leads to the publisher's other games
    static std::string DUNMARROW_APPSTORE_URL_ANDROID;
    static std::string DUNMARROW_APPSTORE_URL_IOS;
    static inline bool ENABLE_SHARE_SCREENSHOT = true;
    static std::string SHARE_SCREENSHOT_LINK_ANDROID;
    static std::string SHARE_SCREENSHOT_LINK_IOS;

    // Loading and looks.
    static inline bool LOAD_EVERYTHING = true; // all large pictures up front
    static inline bool LOAD_ALL_MAP_IMAGES = false;
    static inline bool INIT_LEVELS_FROM_JSON_FILE = true;
    static inline bool INIT_LEVELS_FROM_CONFIG_FOR_LEVEL_SELECT = false;
    static inline std::vector<std::string> OPTIMIZED_DEVICES // too slow for particles
        = {"iPhone 3GS", "iPod Touch 4G", "iPhone 4", "Verizon iPhone 4"};
    static inline bool CORE_FADE_BLOCKS = false; // the other colours, while a path is drawn
    static inline bool CORE_OIL_SPLASH = false;
    static inline bool DO_CONGRATS_TEXT = true;
    static inline bool DO_TURN_REMAIN_SCORE_TEXT = true;
    static inline bool PETS_SCROLL_POLICY_ON = true;
    static inline bool PETS_SCROLL_BUTTONS_ON = true;
    static inline bool ENABLE_FEED_HIGHTLIGHT = true; // so spelled in documents
    static inline bool DISABLE_FEED_BTN_WHEN_OUT_OF_FOOD = true;
    static inline bool LEADERBOARD_INVITE_BTN = true;
    static inline bool SKIP_DAILY_REWARD = false;
    static inline bool SKIP_SEND_LIVES_POPUP = false;
    static inline bool SKIP_FB_LIKE = false;

    // Tools of the makers.
    static inline bool CHEAT_SHOW_OFFERS = false;
    static inline bool CHEAT_DEACTIVATE_PET_POWER = false;
    static inline bool CHEAT_FORCE_REAL_PURCHASE = false;
    static inline bool INVITES_ALWAYS_SUCCEED = false;
    static inline bool TRACE_MISSION_CONFIG = false;
    static inline bool TRACE_LEVELS_CONFIG = false;
    static inline bool DEBUG_OBJECTIVES = false;

    // The remote documents: their names, where they are kept on the device, and their addresses.
    static inline std::string GAME_CONFIG_NAME = "config";
    static inline std::string GAME_CONFIG_SAVE_NAME = "com.kestrune.mossbud.gameconfig";
    static inline std::string OBJECTIVES_CONFIG_NAME = "objectives";
    static inline std::string OBJECTIVES_CONFIG_SAVE_NAME = "com.kestrune.mossbud.objectivesconfig";
    static inline std::string OBJECTIVES_URL;
    static inline std::string AUTO_TESTS_CONFIG_NAME = "autotests";
    static inline std::string AUTO_TESTS_CONFIG_SAVE_NAME = "com.kestrune.mossbud.autotests";
    static std::string AUTO_TESTS_URL;
    static inline std::string DAILY_REWARDS_CONFIG_NAME = "dailyrewards";
    static inline std::string DAILY_REWARDS_CONFIG_SAVE_NAME = "com.kestrune.mossbud.dailyrewards";
    static inline std::string DAILY_REWARDS_URL;
    static inline std::string INVITE_REWARDS_CONFIG_NAME = "invite_rewards";
    static inline std::string INVITE_REWARDS_CONFIG_SAVE_NAME = "com.kestrune.mossbud.invite_rewards";
    static inline std::string INVITE_REWARDS_URL;
    static inline std::string OFFER_CONFIG_NAME = "offer";
    static inline std::string OFFER_CONFIG_SAVE_NAME = "com.kestrune.mossbud.offer";
    static inline std::string OFFER_URL;
    static inline std::string FB_LIKES_CONFIG_NAME = "fblikes";
    static inline std::string FB_LIKES_CONFIG_SAVE_NAME = "com.kestrune.mossbud.fblikes";
    static inline std::string FB_LIKES_URL;
    static inline std::string CALLOUTS_CONFIG_NAME = "callouts";
    static inline std::string CALLOUTS_CONFIG_SAVE_NAME = "com.kestrune.mossbud.callouts";
    static inline std::string CALLOUTS_CONFIG_URL;
    static inline std::string SCREENS_CONFIG_NAME = "screens";
    static inline std::string SCREENS_CONFIG_SAVE_NAME = "com.kestrune.mossbud.screens";
    static inline std::string SCREENS_CONFIG_URL;
    static inline std::string SHOP_CONFIG_NAME = "store";
    static inline std::string SHOP_CONFIG_SAVE_NAME = "com.kestrune.mossbud.store";
    static inline std::string ACHIEVEMENTS_CONFIG_NAME = "achievements";
    static inline std::string ACHIEVEMENTS_CONFIG_SAVE_NAME = "com.kestrune.mossbud.achievementsconfig";
    static inline std::string ACHIEVEMENTS_URL;
    static inline std::string SWRVE_CONFIG_SAVE_NAME = "com.kestrune.mossbud.swrveconfig";

    // The sections of the game's document.
    static inline std::string CONFIG_CLASSNAME = "CONFIG";
    static inline std::string CONFIG_SWRVE_CLASSNAME = "SWRVE_CONFIG";
    static inline std::string CONFIG_FRAMEWORK_CLASSNAME = "CONFIG_FRAMEWORK";
    static inline std::string CONFIG_ECONOMY_CLASSNAME = "ECONOMY_CONFG"; // so spelled in documents
    static inline std::string CONFIG_RATE_GAME_CLASSNAME = "RATE_GAME";
    static inline std::string CONFIG_FOOD_CONTROLLER_CLASSNAME = "FOOD";
    static inline std::string CONFIG_GOLD_CONTROLLER_CLASSNAME = "GOLD";
    static inline std::string CONFIG_LIVES_CONTROLLER_CLASSNAME = "LIVES";
    static inline std::string CONFIG_SEND_LIVES_CLASSNAME = "SEND_LIVES";
    static inline std::string CONFIG_SHOP_CLASSNAME = "SHOP_CONFIG";
    static inline std::string CONFIG_DAILY_REWARDS_CLASSNAME = "DAILY_REWARDS_CONFIG";
    static inline std::string CONFIG_INVITE_REWARDS_CLASSNAME = "INVITE_REWARDS_CONFIG";
    static inline std::string CONFIG_OFFER_CLASSNAME = "OFFER_CONFIG";
    static inline std::string CONFIG_FB_LIKES_CLASSNAME = "FB_LIKES_CONFIG";
    static inline std::string CONFIG_CALLOUT_CLASSNAME = "CALLOUT_CONFIG";
    static inline std::string CONFIG_SCREEN_CLASSNAME = "SCREEN_CONFIG";
    static inline std::string CONFIG_OBJECTIVES_CLASSNAME = "OBJECTIVES_CONFIG";
    static inline std::string CONFIG_BOARD_CLASSNAME = "BOARD_CONFIG";

    HAS_FIELDS(Config)
};
