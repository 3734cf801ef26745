#include "framework/settings/GameSettings.h"

#include "framework/settings/BuildSettings.h"
#include "framework/settings/Settings.h"

namespace {

constexpr Within TIMEOUT{0.1, 600}, SHARE{0, 1};

Value byName(std::string_view game, std::string_view debug)
{
    return Value::Record{{"Mossbud", game}, {"Mossbud-debug", debug}};
}

} // namespace

FIELDS(GameSettings, Object,
       // The screens are drawn for this canvas: on another one buttons lie beyond its edges.
       FIELD_EACH_WITH(Fixed{}, GAME_WIDTH, GAME_HEIGHT, BG_WIDTH, BG_HEIGHT, GAME_RATIO, MAX_WIDTH_RATIO,
                       MAX_HEIGHT_RATIO, BG_OFFSET_X, BG_OFFSET_Y, CENTER_X),
       FIELD(GAMETEXT_PADDING, Within{0, 100}), FIELD(ELAPSED_TIME_FRAME_SECS_IDEAL, Within{1.0 / 240, 0.1}),
       FIELD(DEFAULT_VOLUME, SHARE),
       FIELD_EACH_WITH(TIMEOUT, LOGIN_FACEBOOK_TIMEOUT_SECONDS, IAP_TIMEOUT_SECONDS, CONFIG_SERVER_TIMEOUT_SECONDS),
       // The window says what is seen of it.
       FIELD_EACH_WITH(Fixed{}, sStageOffsetX, sStageOffsetY, sGameWidthScreen, sGameHeightScreen),
       // Reports carry the player's data: they go to a real address or nowhere.
       FIELD(SNOWY_REAL_API, Settings::ADDRESS),
       // Keys.
       FIELD(SNOWY_API_KEY, Secret{}), FIELD(SNOWY_API_KEY_MAP, Secret{}),
       // Cheats.
       FIELD(CHEAT, Settings::CHEAT),
       FIELD_EACH(SHOW_FPS, NO_PARTICLES, ENABLE_SUSPEND_RESUME, OFFLINE_MODE, SAVE_CALLOUTS_AS_SHOWN, SEND_ERROR_EMAIL,
                  IGNORE_ERRORS, SNOWY_API_ENDPOINT, SNOWY_API_V1, SNOWY_ORG_NAME, SNOWY_PROJECT_ID_MAP,
                  TRACE_SCREEN_STACK, TRACE_CONFIG, DEBUG_TIMERS))

std::string GameSettings::SNOWY_REAL_API{BUILD.SNOWY_REAL_API};
std::string GameSettings::SNOWY_ORG_NAME{BUILD.SNOWY_ORG_NAME};
std::string GameSettings::SNOWY_API_KEY{BUILD.SNOWY_API_KEY};
Value GameSettings::SNOWY_API_KEY_MAP{byName(BUILD.SNOWY_PROJECT_KEY, BUILD.SNOWY_DEBUG_PROJECT_KEY)};
Value GameSettings::SNOWY_PROJECT_ID_MAP{byName(BUILD.SNOWY_PROJECT_ID, BUILD.SNOWY_DEBUG_PROJECT_ID)};
