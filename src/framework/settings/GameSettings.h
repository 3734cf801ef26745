// Those settings of the game that the framework itself reads. The game's Config has them too, under the same names:
// whoever stands high enough in the house reads them there.
#pragma once

#include "base/Field.h"

class GameSettings : public Object {
public:
    // The canvas that every screen is laid out on, and the pictures that reach beyond it.
    static inline double GAME_WIDTH = 640;
    static inline double GAME_HEIGHT = 960;
    static inline double BG_WIDTH = 768;
    static inline double BG_HEIGHT = 1136;
    static inline double GAME_RATIO = GAME_WIDTH / GAME_HEIGHT;
    static inline double MAX_WIDTH_RATIO = BG_WIDTH / GAME_HEIGHT; // beyond these the view stops growing
    static inline double MAX_HEIGHT_RATIO = BG_HEIGHT / GAME_WIDTH;
    static inline double BG_OFFSET_X = (BG_WIDTH - GAME_WIDTH) / 2;
    static inline double BG_OFFSET_Y = (BG_HEIGHT - GAME_HEIGHT) / 2;
    static inline int CENTER_X = 320;
    static inline int GAMETEXT_PADDING = 10; // around a text whose field is fitted to it
    static inline bool SHOW_FPS = false;

    // What the player sees of it now: how far beyond the canvas on the left and top, and how much in all.
    static inline double sStageOffsetX = 0;
    static inline double sStageOffsetY = 0;
    static inline double sGameWidthScreen = GAME_WIDTH;
    static inline double sGameHeightScreen = GAME_HEIGHT;

    static inline double ELAPSED_TIME_FRAME_SECS_IDEAL = 1.0 / 60;
    static inline bool NO_PARTICLES = false; // on slow devices
    static inline double DEFAULT_VOLUME = 0.5;
    static inline bool ENABLE_SUSPEND_RESUME = true;
    static inline double LOGIN_FACEBOOK_TIMEOUT_SECONDS = 7;
    static inline double IAP_TIMEOUT_SECONDS = 60;
    static inline double CONFIG_SERVER_TIMEOUT_SECONDS = 10;
    static inline bool OFFLINE_MODE = false; // as if there were no connection
    static inline bool SAVE_CALLOUTS_AS_SHOWN = true;

    // Reports of errors.
    static inline bool SEND_ERROR_EMAIL = true;
    static inline bool IGNORE_ERRORS = false; // reported, but not shown
    static std::string SNOWY_REAL_API;
    static inline std::string SNOWY_API_ENDPOINT = "errorlog";
    static inline bool SNOWY_API_V1 = true;
    static std::string SNOWY_ORG_NAME;
    static std::string SNOWY_API_KEY;
    static Value SNOWY_API_KEY_MAP; // by the application's name, as the next one
    static Value SNOWY_PROJECT_ID_MAP;

    // Tools of the makers.
    static inline bool CHEAT = false;
    static inline bool TRACE_SCREEN_STACK = false;
    static inline bool TRACE_CONFIG = false;
    static inline bool DEBUG_TIMERS = false;

    HAS_FIELDS(GameSettings)
};
