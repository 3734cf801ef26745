// The numbers of the board: its size, the codes of its cells, scores, sizes in pixels, times of its animations.
// Readers read a field whenever they need it, since the remote configuration may replace it. What is constant here
// stays as it is: lists are as long, and indexes reach as far, as it says.
#pragma once

#include "base/Field.h"
#include "scene/Geometry.h"

#include <array>

class BoardConstants : public Object {
public:
    using Colours = std::vector<std::uint32_t>; // 0xRRGGBB

    // Cells. A cell is named by its position: row * 9 + column, from the left end of the top row.
    static constexpr int NUM_ROWS_DEFAULT = 9;
    static constexpr int NUM_COLS_DEFAULT = 9;
    static inline int MIN_MATCH_SIZE = 3; // a board always has a group of so many berries; any three make a path

    // What a cell contains.
    static constexpr int COLOR_BLUE = 0;
    static constexpr int COLOR_RED = 1;
    static constexpr int COLOR_GREEN = 2;
    static constexpr int COLOR_PURPLE = 3;
    static constexpr int COLOR_YELLOW = 4;
    static constexpr int COLOR_POLLUTION = 5;      // a claw: it spreads
    static constexpr int COLOR_DESTROYABLE = 6;    // a blocker: it goes when a match passes next to it
    static constexpr int COLOR_OBSTACLE = 7;       // never moves, never goes
    static constexpr int COLOR_HOLE = 8;           // empty and not drawn; blocks fall past it
    static constexpr int COLOR_INVIS_OBSTACLE = 9; // outside the playing field
    static constexpr int COLOR_EGG = 10;           // falls, and is collected at the bottom
    static constexpr int NUM_COLORS = 11;
    static constexpr int NUM_STANDARD_COLORS = COLOR_YELLOW + 1; // those of the berries, which paths are made of
    static inline Colours BLOCK_COLOR_VALS = {0x59FFFB, 0xFF8CFA, 0xAAD242, 0x9662F6, 0xFFEB47,
                                              0xFFFFFF, 0xFFFFFF, 0xFFFFFF, 0xFFFFFF, 0xFFFFFF};
    // The tint of a code; white for one without an entry.
    static std::uint32_t blockColorVal(int code);

    // What lies under a cell.
    static constexpr int TILE_OBSTACLE = 0;
    static constexpr int TILE_EXISTS = 1;
    static constexpr int TILE_HOLE = 2;
    static constexpr int TILE_INVIS_OBSTACLE = 3;

    // The six directions, as indexes of lists of six.
    static constexpr int INDEX_LEFT_TOP = 0;
    static constexpr int INDEX_LEFT_BTM = 1;
    static constexpr int INDEX_RIGHT_TOP = 2;
    static constexpr int INDEX_RIGHT_BTM = 3;
    static constexpr int INDEX_TOP = 4;
    static constexpr int INDEX_BTM = 5;

    // Scores.
    static inline std::uint32_t SCORE_PER_BLOCK = 10; // times the place of the cell in its match, from 1
    static inline std::uint32_t SCORE_PER_EGG = 200;
    static inline int BLITZ_SCORE_PER_BLOCK = 50; // in the bonus run
    static inline int BLITZ_SCORE_PER_TURN = 500; // for each turn left when the level is won
    static inline double SCORE_MULTIPLIER = 2;    // a match with k multiplier cells: times (k + 1) * this

    // Sizes in pixels, and touch.
    static inline int HEX_W = 90;
    static inline int HEX_H = 78;                     // also the step from row to row
    static inline int BLOCK_OVERLAP_W = 23;           // of neighbouring columns
    static inline int BLOCK_ROW_OFFSET_Y = HEX_H / 2; // how much lower the columns stand that are not raised
    static inline int HEX_BLOCK_OFFSET_Y = -6;        // corrects a block's foot point
    static inline int GRID_OFFSET_Y = 200;            // of the tiles inside the board
    static inline int BOARD_OFFSET_FROM_GRID_X = 0;   // of the cells from the tiles
    static inline int BOARD_OFFSET_FROM_GRID_Y = 0;
    static inline int BLOCK_TOUCH_RADIUS = 31; // around a cell's centre
    static inline int BLOCK_TOUCH_RADIUS_SQ = BLOCK_TOUCH_RADIUS * BLOCK_TOUCH_RADIUS;
    static inline int TOUCH_LERP_DISTANCE = 15;    // a drag is replayed in steps of this length
    static inline int FUZZY_TOUCH_RADIUS_SQ = 156; // each step widens the squared radius by this much

    // Falls, pops and pace; seconds unless it says otherwise.
    static inline double BLOCK_FALL_DELAY = 0.02;      // for each place in the order of a column's fall
    static inline double BLOCK_FALL_TIME_VERT = 0.07;  // for each row
    static inline double BLOCK_FALL_TIME_HORIZ = 0.04; // for each column slid
    static inline double BLOCK_FALL_TIME_LEVEL_START_MOD = 1;
    static inline double BLITZ_REDUCE_FALL_TIME_MOD = 0.1;        // in the bonus run, less by this part for every turn
    static inline double BLITZ_REDUCE_FALL_TIME_MOD_MAX = 0.7;    // spent, but at most by this part
    static inline double BLOCK_FALL_SOUND_AUDIO_TIMER = 0.02;     // between two landing sounds
    static inline double BLOCK_POP_DELAY = 0.075;                 // between the pops of a path's cells
    static inline double BLOCK_POP_POWER_DELAY = 0.05;            // more for each cell that a power takes
    static inline double BLOCK_TRIGGER_SCORE_PERC = 0.4;          // the part of a pop after which its score rises:
    static inline double BLOCK_TRAPPED_TRIGGER_SCORE_PERC = 0.7;  // of a counter cell,
    static inline double BAD_BLOCK_TRIGGER_SCORE_ANIM_PERC = 0.2; // of a claw or blocker
    static inline double HINT_COUNTDOWN_SECS = 3.5;
    static inline double CLAW_SPREAD_TIME = 1;
    static inline double AUTO_TEST_TIME_MOD = 0.01; // times shrink to this part while the automatic player runs

    // Floating scores and praise.
    static inline int SCORE_FONT_SIZE = 20;
    static inline double BLOCK_SCORE_SCALE = 2.5;              // a score's end scale,
    static inline double BLOCK_SCORE_SCALE_INC_PER_SCORE = 50; // for every whole 50 points
    static inline double BLOCK_SCORE_SCALE_INC = 0.25;         // more by this much,
    static inline double BLOCK_SCORE_SCALE_MAX = 2.5;          // up to here; larger ones would cover one another
    static inline double BLOCK_SCORE_TIME_UNIT = 0.3;          // grows so long, stays and fades twice as long
    static inline std::vector<int> CONGRATS_BERRY_BUCKETS = {9, 14, 19, 24, 29, 34, 39, 49, 59, 69};
    static inline std::vector<int> CONGRATS_BERRY_TEXT_IDS // MB_CORE_CONGRATS_0 to MB_CORE_CONGRATS_9
        = {310, 309, 332, 311, 314, 313, 316, 315, 308, 307};
    static inline std::vector<int> CONGRATS_FIREWORKS = {1, 1, 2, 2, 3, 3, 3, 3, 4, 4};

    // Effects.
    static inline int SHAKE_PX = 8;
    static inline double SHAKE_TIME = 0.15;
    static inline Point OVERLAY_BOMB_OFFSET = {10, 16};
    static inline double ALPHA_PULSE_FPS = 60;
    static constexpr double POWER_OVERLAY_FPS = 10;
    static constexpr double OIL_REMOVE_ANIM_FPS = 20;
    static constexpr double OIL_HIGHLIGHT_ROW_DELAY = 0.075;
    static inline double PARTICLE_POP_MAX_SPEED = 500; // of a match's particle on its way to the pet
    static inline double PARTICLE_DEST_MIN_SPEED = 75;
    static inline double PARTICLE_DEST_MAX_SPEED = 1500;
    static inline double PARTICLE_DIST_SQ_THRESHOLD = 2500; // so near to the pet it slows down and fades
    static inline int NUM_EGG_PARTICLES = 3;
    static inline double PARTICLE_EGG_DELAY = 0.15;
    static inline double FIREWORK_POP_MAX_SPEED = 12.5; // pixels in a sixtieth of a second, as the next three
    static inline double FIREWORK_DEST_MIN_SPEED = 1;
    static inline double FIREWORK_DEST_MAX_SPEED = 12.5;
    static inline double FIREWORK_GRAVITY = 1.0 / 120;
    static inline double FIREWORK_MIN_TIME = 1; // of a rocket's coasting
    static inline double FIREWORK_MAX_TIME = 2.5;
    static inline double FIREWORK_BLITZ_COUNTDOWN_MIN = 3; // between two bursts
    static inline double FIREWORK_BLITZ_COUNTDOWN_MAX = 4;
    static inline double FIREWORK_BLITZ_MIN = 3; // rockets in a burst
    static inline double FIREWORK_BLITZ_MAX = 8;
    static inline double DAILY_REWARD_PARTICLES_DELAY = 1200; // milliseconds

    // The count-up of the bonus run.
    static inline int BLITZ_SCORE_DISPLAY_INC_DEFAULT = 200;
    static inline double BLITZ_TEXT_ALPHA_TIME = 0.25;
    static inline double BLITZ_TEXT_SCALE_START = 5;
    static inline double BLITZ_TEXT_SCALE_UPDATE = 0.002;
    static inline double BLITZ_TEXT_SCALE_MAX = 1.25;
    static inline double BLITZ_TEXT_SCALE_MIN = 0.65;
    static inline double BLITZ_SCORE_TURNS_MIN_TIME = 0.1;
    static inline double BLITZ_SCORE_UPDATE_WAIT = 0.5;
    static inline double BLITZ_SCORE_UPDATE_MIN = 1;
    static inline double BLITZ_SCORE_WAIT_END = 5;
    static inline double BLITZ_DELAY_EXPLOSIONS = 0.2;
    static inline double BLITZ_TOP_TEXT_SIZE = -1; // the font's own size
    static inline double BLITZ_BTM_TEXT_SIZE = -1;

    // Portals.
    static inline Colours PORTAL_COLOR_VALS = {0xDBFFFB, 0xF9D1F8, 0xD3FFBD, 0xE3CBFF, 0xFFF5CB}; // one a pair
    static inline int PORTAL_ENTRY_OFFSET_Y = -5; // below the cell's centre
    static inline int PORTAL_EXIT_OFFSET_Y = 5;
    static inline int PORTAL_GLOW_OFFSET_X = 4;
    static inline int PORTAL_GLOW_OFFSET_Y = -30;
    static inline double PORTAL_GLOW_ALPHA_INC = 0.1; // a frame
    static inline double PORTAL_GLOW_ALPHA_MAX = 0.8;

    // Nobody reads these; only documents may still name them.
    static constexpr std::array<std::string_view, NUM_COLORS> COLOR_STRINGS = {
        "BLUE",        "RED",      "GREEN", "PURPLE",         "YELLOW", "POLLUTION",
        "DESTROYABLE", "OBSTACLE", "HOLE",  "INVIS_OBSTACLE", "EGG"};
    static constexpr double BOARD_SCALE_X = 1;
    static constexpr double BOARD_SCALE_Y = 1;
    static constexpr int STATE_IDLE = 0;
    static constexpr int STATE_RESOLVE_VERTICALS = 2;
    static constexpr int STATE_RESOLVE_HORIZONTALS = 3;
    static inline double BLITZ_OVERLAY_FPS = 30;
    static inline double BLITZ_SCORE_WAIT_END_NO_PARTICLES = 2;
    static inline std::string PORTAL_GLOW_STATE_OFF = "PORTAL_GLOW_STATE_OFF";
    static inline std::string PORTAL_GLOW_STATE_INC = "PORTAL_GLOW_STATE_INC";
    static inline std::string PORTAL_GLOW_STATE_DEC = "PORTAL_GLOW_STATE_DEC";

    HAS_FIELDS(BoardConstants)
};
