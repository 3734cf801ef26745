// The table of screens: for each id a definition that new screens are made from. An id is also the action that opens
// its screen. The game fills the table when it starts; documents may change single fields.
#pragma once

#include "framework/stack/KSScreenDef.h"

#include <map>

class ScreenData {
public:
#define SCREEN_ID(name, text) static constexpr std::string_view name = text;
    SCREEN_ID(ID_PRELOADER, "PRELOADER")
    SCREEN_ID(ID_TITLE_SCREEN, "ID_TITLE_SCREEN")
    SCREEN_ID(ID_LOADING, "ID_LOADING")
    SCREEN_ID(ID_MAP, "MAP")
    SCREEN_ID(ID_CORE_GAME, "ID_CORE_GAME")
    SCREEN_ID(ID_OPTIONS, "OPTIONS")
    SCREEN_ID(ID_PAUSE, "PAUSE")
    SCREEN_ID(ID_PETS, "PETS")
    SCREEN_ID(ID_PREGAME, "PREGAME")
    SCREEN_ID(ID_POSTGAME, "POSTGAME")
    SCREEN_ID(ID_FEED_SCREEN, "FEED_SCREEN")
    SCREEN_ID(ID_LEVELUP, "LEVELUP")
    SCREEN_ID(ID_REWARD, "ID_REWARD")
    SCREEN_ID(ID_UPDATE_REWARD, "ID_UPDATE_REWARD")
    SCREEN_ID(ID_DAILY_REWARD, "ID_DAILY_REWARD")
    SCREEN_ID(ID_GATE_REWARD, "GATE_REWARD")
    SCREEN_ID(ID_GATE_LOCKED, "GATE_LOCKED")
    SCREEN_ID(ID_SHOP, "SHOP")
    SCREEN_ID(ID_OFFER, "OFFER")
    SCREEN_ID(ID_INVITE, "INVITE")
    SCREEN_ID(ID_MESSAGES, "MESSAGES")
    SCREEN_ID(ID_SEND_LIVES, "SEND_LIVES")
    SCREEN_ID(ID_CREDITS, "CREDITS")
    SCREEN_ID(ID_RATE_GAME, "RATE_GAME")
    SCREEN_ID(ID_FB_LIKE, "FB_LIKE")
    SCREEN_ID(ID_FB_BONUS_SCREEN, "ID_FB_BONUS_SCREEN")
    SCREEN_ID(ID_LEVEL_SELECT, "LEVEL_SELECT")
    SCREEN_ID(ID_AUTO_TEST, "AUTO_TEST")

    // Pop-ups.
    SCREEN_ID(ID_PAUSE_CONFIRM_RESTART, "ID_PAUSE_CONFIRM_RESTART")
    SCREEN_ID(ID_PAUSE_CONFIRM_QUIT, "ID_PAUSE_CONFIRM_QUIT")
    SCREEN_ID(ID_QUIT_APP_CONFIRM, "ID_QUIT_APP_CONFIRM")
    SCREEN_ID(ID_SHOP_PURCHASE_SUCCESS, "ID_SHOP_PURCHASE_SUCCESS")
    SCREEN_ID(ID_SHOP_PURCHASE_FAIL, "ID_SHOP_PURCHASE_FAIL")
    SCREEN_ID(ID_SHOP_PURCHASE_CANCELLED, "ID_SHOP_PURCHASE_CANCELLED")
    SCREEN_ID(ID_IAP_RESTORE_COMPLETED, "ID_IAP_RESTORE_COMPLETED")
    SCREEN_ID(ID_IAP_RESTORE_FAILED, "ID_IAP_RESTORE_FAILED")
    SCREEN_ID(ID_SEND_LIVES_FAIL, "ID_SEND_LIVES_FAIL")
    SCREEN_ID(ID_NO_CONNECTION, "ID_NO_CONNECTION")
    SCREEN_ID(ID_NOT_CONNECTED_TO_FACEBOOK, "ID_NOT_CONNECTED_TO_FACEBOOK")
    SCREEN_ID(ID_LOGIN_FAIL, "ID_LOGIN_FAIL")
    SCREEN_ID(ID_LOGIN_CANCELLED, "ID_LOGIN_CANCELLED")
    SCREEN_ID(ID_FB_REQUEST_FAIL, "ID_FB_REQUEST_FAIL")

    // Errors.
    SCREEN_ID(ID_ERROR_POPUP_SERVER, "ERROR_POPUP_SERVER")
    SCREEN_ID(ID_ERROR_POPUP_SERVER_MISMATCH, "ERROR_POPUP_SERVER_MISMATCH")
    SCREEN_ID(ID_ERROR_POPUP_SERVER_OUTOFDATE_CLIENT, "ERROR_POPUP_SERVER_OUTOFDATE_CLIENT")
    SCREEN_ID(ID_ERROR_POPUP_SERVER_SESSION_INVALID, "ERROR_POPUP_SERVER_SESSION_INVALID")
    SCREEN_ID(ID_ERROR_POPUP_SERVER_ACCESS_TOKEN_INVALID, "ERROR_POPUP_SERVER_ACCESS_TOKEN_INVALID")
    SCREEN_ID(ID_ERROR_POPUP_SERVER_TIMEOUT, "ERROR_POPUP_SERVER_TIMEOUT")
    SCREEN_ID(ID_ERROR_POPUP_CATCHALL, "ERROR_POPUP_CATCHALL")
    SCREEN_ID(ID_ERROR_POPUP_UNABLE_TO_SAVE, "ERROR_POPUP_UNABLE_TO_SAVE")
#undef SCREEN_ID

    // A copy to open or to change first; with own the table's definition itself. None for an id without a row.
    static Ref<KSScreenDef> getDef(std::string_view id, bool own = false);
    // A copy with some of its fields changed. It throws when there is no such screen or field.
    static Ref<KSScreenDef> getChangedDef(std::string_view id, const Value::Record& changes);
    static void setDef(std::string_view id, Ref<KSScreenDef> definition);
    static const auto& all() { return sDefinitions; }
    static bool exists(std::string_view id) { return sDefinitions.contains(id); }
    static void clear() { sDefinitions.clear(); }

private:
    static inline std::map<std::string, Ref<KSScreenDef>, std::less<>> sDefinitions;
};
