#include "framework/settings/GameSettings.h"

#include "framework/settings/BuildSettings.h"
#include "framework/settings/Settings.h"

FIELDS(GameSettings, Object,
       // Something is divided by these.
       FIELD(GAME_WIDTH, Above{0}), FIELD(GAME_HEIGHT, Above{0}), FIELD(BG_WIDTH, Above{0}), FIELD(BG_HEIGHT, Above{0}),
       FIELD(GAME_RATIO, Above{0}), FIELD(MAX_WIDTH_RATIO, Above{0}), FIELD(MAX_HEIGHT_RATIO, Above{0}),
       FIELD(ELAPSED_TIME_FRAME_SECS_IDEAL, Above{0}),
       // Reports carry the player's data: they go to a real address or nowhere.
       FIELD(SNOWY_REAL_API, Settings::ADDRESS),
       // Keys.
       FIELD(SNOWY_API_KEY, Secret{}), FIELD(SNOWY_API_KEY_MAP, Secret{}),
       // Cheats.
       FIELD(CHEAT, Settings::CHEAT),
       FIELD_EACH(BG_OFFSET_X, BG_OFFSET_Y, CENTER_X, GAMETEXT_PADDING, SHOW_FPS, sStageOffsetX, sStageOffsetY,
                  sGameWidthScreen, sGameHeightScreen, NO_PARTICLES, DEFAULT_VOLUME, ENABLE_SUSPEND_RESUME,
                  LOGIN_FACEBOOK_TIMEOUT_SECONDS, IAP_TIMEOUT_SECONDS, CONFIG_SERVER_TIMEOUT_SECONDS, OFFLINE_MODE,
                  SAVE_CALLOUTS_AS_SHOWN, SEND_ERROR_EMAIL, IGNORE_ERRORS, SNOWY_API_ENDPOINT, SNOWY_API_V1,
                  SNOWY_ORG_NAME, SNOWY_PROJECT_ID_MAP, TRACE_SCREEN_STACK, TRACE_CONFIG, DEBUG_TIMERS))

std::string GameSettings::SNOWY_REAL_API{BUILD.SNOWY_REAL_API};
std::string GameSettings::SNOWY_ORG_NAME{BUILD.SNOWY_ORG_NAME};
std::string GameSettings::SNOWY_API_KEY{BUILD.SNOWY_API_KEY};
