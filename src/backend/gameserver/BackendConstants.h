// The words that the game and its server agree on.
#pragma once

#include <string_view>

struct BackendConstants {
    static constexpr std::string_view CONTENT_TYPE_JSON = "application/json";
    static constexpr std::string_view BATCH_KEY = "batch";
    static constexpr std::string_view COUNTRY_KEY = "country";
    static constexpr std::string_view FACEBOOKMAP_KEY = "facebookmap";
    static constexpr std::string_view GENDER_KEY = "gender";
    static constexpr std::string_view IDS_KEY = "ids";
    static constexpr std::string_view MESSAGES_KEY = "messages";
    static constexpr std::string_view LOCATION_KEY = "location";
    static constexpr std::string_view DELETE_KEY = "**DELETE**"; // in the place of a value: removes it
};

// Kinds of players' ids.
struct BackendGameConfig {
    static constexpr std::string_view ID_TYPE_UID = "uid";
    static constexpr std::string_view ID_TYPE_FBID = "facebook";
    static constexpr std::string_view ID_TYPE_EMAIL = "email";
    static constexpr std::string_view SEPARATOR = "::";
};
