// What this build is called. The build server writes its own values here.
#pragma once

#include <string_view>

struct VersionConfig {
    static constexpr std::string_view APP_NAME = "Mossbud";
    static constexpr std::string_view APP_VERSION = "1.0.4";
    static constexpr std::string_view CLIENT = "ci-Mobile_Build-1-0-g0000001";
    static constexpr std::string_view FRAMEWORK = "ci-Mobile_Build-1-0-g0000002";
    static constexpr std::string_view GAME_CONFIG_VERSION = "0.00.001-438";
    static constexpr std::string_view CLIENT_GAMESERVICE_API_VERSION = "0.00.00";
    static constexpr std::string_view CLIENT_USERSERVICE_API_VERSION = "0.00.00";
};
