// Names of the events that the application and its services tell.
#pragma once

#include <string_view>

namespace Events {

// AppManager pauses its juggler and timer before it tells this, and sends the action ON_SUSPEND
// after it. KSTimer and KSRealTimeObjMgr listen, and stop until RESUME.
constexpr std::string_view SUSPEND = "APP_SUSPEND";
// Told once the juggler and the timer are unpaused, but before the action ON_RESUME.
constexpr std::string_view RESUME = "APP_RESUME";
// AppManager tells this when the window tells EXITING.
constexpr std::string_view EXIT = "APP_EXIT";
constexpr std::string_view RELOAD = "APP_RELOAD"; // after an error the game begins anew
constexpr std::string_view GAME_INFO_RETURN = "GAME_INFO_RETURN";
constexpr std::string_view GAME_INFO_RETURN_OFFLINE = "GAME_INFO_RETURN_OFFLINE";
constexpr std::string_view PROFILE_UNLOADED = "PROFILE_UNLOADED";
constexpr std::string_view EXTERN_INIT = "EXTERN_INIT";
constexpr std::string_view FRIENDS_LIST_LOADED = "FRIENDS_LIST_LOADED";
constexpr std::string_view FRIENDS_UNLOADED = "FRIENDS_UNLOADED";
constexpr std::string_view FRIENDS_DATA_LOADED = "FRIENDS_DATA_LOADED";
constexpr std::string_view FACEBOOK_FRIENDS_UPDATED = "FACEBOOK_FRIENDS_UPDATED";
constexpr std::string_view SWRVE_ERROR_EVENT = "SWRVE_ERROR_EVENT";
constexpr std::string_view SERVER_ERROR_EVENT = "SERVER_ERROR_EVENT";
constexpr std::string_view LEADERBOARD_LOADED = "LEADERBOARD_LOADED";
// The text lacks the name's FROM_SERVER, so use the constant and don't spell it out.
constexpr std::string_view SHOP_ITEMS_LOADED_FROM_SERVER = "SHOP_ITEMS_LOADED";
constexpr std::string_view MESSAGES_LOADED = "MESSAGES_LOADED";

} // namespace Events
