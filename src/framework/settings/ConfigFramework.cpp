/*
 * Holds the framework's settings: the list of fields with the rule that guards each, the first
 * values that come from BUILD, and the facts about the device. BUILD gives only the start, since
 * the settings are strings of their own that can change later. setDevice has to run before
 * isEmulator can judge by the manufacturer.
 */
#include "framework/settings/ConfigFramework.h"

#include "base/Text.h"
#include "framework/settings/BuildSettings.h"
#include "framework/settings/Settings.h"

namespace {

// The two are joined as they are, so SERVER has no slash at its end and each path begins with one.
std::string server(std::string_view path) { return std::string(BUILD.SERVER).append(path); }

} // namespace

// The second argument of FIELD is the rule for that setting, while names in plain FIELD_EACH have
// none of their own. Within gives the lowest and highest value: 1 to 86'400 seconds is up to a
// day, and leaves out 0, with which an upload would repeat without a pause. Fixed doesn't bind the
// code itself: setDevice still assigns DEVICE_TYPE.
FIELDS(ConfigFramework, Object,
       // Addresses.
       FIELD(CONFIG_INDEX_URL, Settings::ADDRESS), FIELD(CONFIG_INDEX_URL_OVERWRITE, Settings::ADDRESS),
       FIELD(CONFIG_URL, Settings::ADDRESS), FIELD(STORE_URL, Settings::ADDRESS), FIELD(USER_SERVER, Settings::ADDRESS),
       FIELD(GAME_SERVER, Settings::ADDRESS), FIELD(SOCIAL_SERVER, Settings::ADDRESS),
       FIELD(LEADERBOARD_SERVER, Settings::ADDRESS), FIELD(ECOMMERCE_SERVER, Settings::ADDRESS),
       FIELD(DUNMARROW_AD_URL, Settings::ADDRESS), FIELD(SWRVE_LIVE_DOMAIN, Settings::ADDRESS),
       FIELD(SWRVE_DEBUG_DOMAIN, Settings::ADDRESS), FIELD(SWRVE_ABTEST_DOMAIN, Settings::ADDRESS),
       FIELD(FB_REDIR_URL, Settings::ADDRESS),
       // Keys and tokens.
       FIELD(IAP_ANDROID_KEY, Secret{}), FIELD(ACCESS_TOKEN_OVERRIDE, Secret{}),
       // Uploads repeat after these.
       FIELD(SWRVE_INTERVAL_SECONDS, Within{1, 86'400}), FIELD(SWRVE_OFFLINE_CHECK_SECONDS, Within{1, 86'400}),
       FIELD(PURCHASE_VALIDATION_TIME, Within{1000, 600'000}), FIELD(BANNER_AD_HEIGHT, Within{0, 200}),
       // No document reaches the player's save, be it by the name of a store.
       FIELD_EACH_WITH(Fixed{}, CONFIG_INDEX_SAVE_NAME, GAME_CONFIG_SAVE_NAME, SWRVE_CONFIG_SAVE_NAME),
       FIELD(WIPE_DATA_EVERY_START, Settings::SWITCH),
       // What the game runs on, and how it was built, is a fact.
       FIELD(DEVICE_TYPE, Fixed{}), FIELD(DEVICE_TYPE_SHORT, Fixed{}), FIELD(ENABLE_ERROR_POPUPS, Fixed{}),
       FIELD_EACH(CONFIG_INDEX_CONFIG_NAME, CONFIG_DEFAULT_KEY, CONFIG_TEXT_IDS_CLASSNAME, CONFIG_TEXT_IDS_ARRAY,
                  APP_NAME, APP_VERSION, VERSION, DEVICE_VERSION, DEVICE_MANUFACTURER, USING_IOS_SIMULATOR,
                  ENSURE_VERSION, DESKTOP_MANUFACTURER, ANDROID_TYPE, IOS_TYPE, MAC_TYPE, APP_STORE_UNKNOWN,
                  APP_STORE_GOOGLE, APP_STORE_APPLE, APP_STORE_SWRVE, IAP_PAUSE_SCENE, SWRVE_ENABLED, SWRVE_REPLACE_KEY,
                  CUSTOM_ANALYTICS_ENABLED, SWRVE_SEND_ERROR_EMAIL, DEBUG_SWRVE_EVENTS, TRACE_SWRVE, FLURRY_DEBUG_MODE,
                  FACEBOOK_APP_NAME, FACEBOOK_PAGE_ID, FACEBOOK_READ_PERMS, FACEBOOK_WRITE_PERMS,
                  ALWAYS_LOAD_SERVER_SAVE_DATA, INIT_MUTED, USE_CLIENT_TIME_INSTEAD_OF_SERVER_TIME, IGNORE_DEVICE_ID,
                  CUSTOM_USERNAME_ADDENDUM, SKIP_TUTORIALS, SCREEN_TRANSITIONS_OFF, CREATE_SHORTCUT, ANDROID_DEBUGGABLE,
                  DISABLE_BACKEND_WARNINGS, DEBUG_LOGIN, DEBUG_PROFILE, DEBUG_REAL_TIME_OBJS, TRACE_CALLOUTS,
                  TRACE_LOADING))

std::string ConfigFramework::USER_SERVER{server("/v1/user")};
// Each address is a separate string built at start-up, so changing one later leaves its neighbours
// alone. BUILD is a constant and ready by then, but static objects in other source files can't
// count on these strings while they are being built themselves.
std::string ConfigFramework::GAME_SERVER{server("/v1/game")};
std::string ConfigFramework::SOCIAL_SERVER{server("/v1/social")};
std::string ConfigFramework::LEADERBOARD_SERVER{server("/v1/leaderboard")};
std::string ConfigFramework::ECOMMERCE_SERVER{server("/v1/ecommerce")};
// A value that BUILD leaves unset becomes an empty string here.
std::string ConfigFramework::DUNMARROW_AD_URL{BUILD.DUNMARROW_AD_URL};
std::string ConfigFramework::IAP_ANDROID_KEY{BUILD.IAP_ANDROID_KEY};
// Copied with "{app_id}" still in it; whoever uses the domain has to put the id there.
std::string ConfigFramework::SWRVE_LIVE_DOMAIN{BUILD.SWRVE_LIVE_DOMAIN};
std::string ConfigFramework::SWRVE_DEBUG_DOMAIN{BUILD.SWRVE_DEBUG_DOMAIN};
std::string ConfigFramework::SWRVE_ABTEST_DOMAIN{BUILD.SWRVE_ABTEST_DOMAIN};
std::string ConfigFramework::FB_REDIR_URL{BUILD.FB_REDIR_URL};

void ConfigFramework::setDevice(std::string type, std::string_view manufacturer)
{
    DEVICE_TYPE = std::move(type);
    // Taken from the member, because type has just been moved from. "Android" gives "and"; a
    // shorter or empty type is taken whole, without an exception.
    DEVICE_TYPE_SHORT = lowerCase(DEVICE_TYPE.substr(0, 3));
    DEVICE_MANUFACTURER = lowerCase(manufacturer);
}

bool ConfigFramework::isEmulator()
{
    // The search heeds case and relies on setDevice having made the manufacturer lower case. When
    // the first two tests hold, "samsung" is an emulator at once, but a name with "ios" in it only
    // if USING_IOS_SIMULATOR is set.
    return !isDesktop() && onDesktop() && (DEVICE_MANUFACTURER.find("ios") == std::string::npos || USING_IOS_SIMULATOR);
}
