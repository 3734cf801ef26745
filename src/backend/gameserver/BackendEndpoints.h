// Every place of the game's server that the game knows, one a row.
#pragma once

#include "framework/settings/ConfigFramework.h"

// Describes one kind of request to the servers as a row of constants.
// BackendGameService::makeUrl() walks a row's path and puts in the ids and the call's own parts,
// while makeCall() copies name and method into the call for the queue. That call keeps a reference
// to its row until its URL is built, so a row has to live as long as the calls made from it, as
// the constants below do.
struct BackendEndpoint {
    // Not unique: three rows share "_getGameInfo", and a merge has the same name as its
    // replacement. Only method and path tell them apart.
    std::string_view func; // the operation that asks there, as the log names it
    // A reference, so makeUrl() reads the setting as it is when the URL is built.
    const std::string& server;
    std::string_view path; // "$game" and "$uid" are the game's and the player's ids, stars are filled by the call
    // For the player's two documents PUT is the additive push and POST the replacing one. That is
    // no general rule: GET_UIDS asks with PUT.
    std::string_view method;
};

namespace BackendEndpoints {

using F = ConfigFramework;

// clang-format off
inline const BackendEndpoint
    GO_ONLINE            {"goOnline",               F::USER_SERVER,        "*",                                    "POST"},
    GET_UIDS             {"getUids",                F::USER_SERVER,        "*/friends",                            "PUT"},
    GET_FBIDS            {"getFbids",               F::USER_SERVER,        "kestrune/users",                       "POST"},
    GET_UID              {"getUid",                 F::USER_SERVER,        "*/*",                                  "GET"},
    GET_USER             {"getUser",                F::USER_SERVER,        "user/*",                               "GET"},
    UPDATE_USER          {"_updateUser",            F::USER_SERVER,        "user/$uid/update",                     "POST"},
    GET_USERS_BY         {"getUsersBy",             F::USER_SERVER,        "users/*",                              "POST"},
    SEND_REQUEST         {"sendRequest",            F::USER_SERVER,        "notification/$uid/to/*/apprequests",   "POST"},
    SEND_NOTIFICATION    {"sendNotification",       F::USER_SERVER,        "notification/$uid/to/*/notifications", "POST"},

    GET_GAME_INFO        {"_getGameInfo",           F::GAME_SERVER,        "$game/user/$uid",                      "GET"},
    GET_GAME_INFO_ALT    {"_getGameInfo",           F::GAME_SERVER,        "$game/user/$uid/alt_user/*",           "GET"},
    GET_PROMO            {"_getGameInfo",           F::GAME_SERVER,        "promo/$game/$uid/*",                   "GET"},
    MERGE_USER_INFO      {"pushUserInfoToServer",   F::GAME_SERVER,        "$game/user/$uid",                      "PUT"},
    REPLACE_USER_INFO    {"pushUserInfoToServer",   F::GAME_SERVER,        "$game/user/$uid",                      "POST"},
    GET_PUBLIC_INFO      {"getPublicInfo",          F::GAME_SERVER,        "$game/user/$uid/key/sd",               "GET"},
    MERGE_PUBLIC_INFO    {"pushPublicInfoToServer", F::GAME_SERVER,        "$game/user/$uid/key/sd",               "PUT"},
    REPLACE_PUBLIC_INFO  {"pushPublicInfoToServer", F::GAME_SERVER,        "$game/user/$uid/key/sd",               "POST"},
    GET_FRIENDS_DATA     {"getFriendsData",         F::GAME_SERVER,        "$game/user/$uid/key/*/friends",        "GET"},
    GET_SERVER_STATUS    {"getServerStatus",        F::GAME_SERVER,        "$game/status/$uid",                    "GET"},
    KS_ANALYTICS         {"getKSAnalyticsURL",      F::GAME_SERVER,        "$game/ksanalytics",                    "POST"},

    GET_LEADERBOARD      {"getLeaderboard",         F::LEADERBOARD_SERVER, "$game/user/$uid/*",                    "GET"},
    POST_TO_LEADERBOARD  {"postScoreToLeaderboard", F::LEADERBOARD_SERVER, "$game/user/$uid/*",                    "POST"},
    POST_BATCH           {"postBatchToLeaderboard", F::LEADERBOARD_SERVER, "$game/user/$uid/batch",                "POST"},

    VERIFY_TRANSACTION   {"verifyTransaction",      F::ECOMMERCE_SERVER,   "validate_transaction/*",               "POST"};
// clang-format on

} // namespace BackendEndpoints
