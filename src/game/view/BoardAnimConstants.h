// How the cells of the board move: for each code of BoardConstants the pictures of every animation state, and the
// points where those and all that lies over or under a block are placed. The points are tuned to the pictures.
#pragma once

#include "game/rules/BoardLogic.h"
#include "scene/Geometry.h"

class BoardAnimConstants {
public:
    using Frames = std::vector<int>; // image ids; a picture that has to stay longer stands there several times
    using FrameTable = std::array<Frames, BoardConstants::NUM_COLORS>; // by code; empty where a code has none
    using Offsets = std::array<Point, BoardConstants::NUM_COLORS>;     // by code, from the block's corner

    static const FrameTable STATIC, IDLES, PRESS, RELEASE, DROP, POP, POP_TRAPPED, POST_POP_BAD_BLOCKS, SCORE_MULTS;
    static const Offsets STATIC_OFFSETS, IDLES_OFFSETS, PRESS_OFFSETS, RELEASE_OFFSETS, DROP_OFFSETS, POP_OFFSETS,
        POST_POP_BAD_BLOCK_OFFSETS, SCORE_MULTS_OFFSETS;

    // Over and under a block; from its static picture unless it says otherwise.
    static const FrameTable GLOWS;
    static const Offsets GLOW_OFFSETS; // from the pressed picture
    static const Offsets POWER_OVERLAY_OFFSETS, MARK_UNDERLAY_OFFSETS;
    // Behind special berries, by mark: their pictures in the board's atlas, white, since they take on the berry's
    // colour.
    static constexpr std::array<std::string_view, MARK_CODES.size()> MARK_UNDERLAYS = {"", "", "hex_bomb_overlay"};
    static const Frames COUNTER_GLINT_IDS, COUNTER_POP_IDS, EGG_CRACK_IDS;
    static constexpr Point COUNTER_ANIM_OFFSET = {-7, -12};
    static constexpr Point COUNTER_TEXT_OFFSET = {35, 5};
    static constexpr Point COUNTER_ANIM_POP_OFFSET = {-65, -52};
    static constexpr Point COLOR_SWAP_OFFSET = {-30, -30};
    static constexpr Point EGG_CRACK_OFFSET = {30, 0};

    // The spider that walks from a claw to the cell that it takes.
    static const Frames SPIDER_POLLUTE_IDS;
    static constexpr Point SPIDER_POLLUTE_OFFSET_START = {-8, -3};
    static constexpr Point SPIDER_POLLUTE_OFFSET_END = {-10, 0};

    // Oil, by its layers less one.
    static constexpr int MAX_OIL_TURNS = 3;
    static const std::array<int, MAX_OIL_TURNS> OIL_IMG_IDS, OIL_GLOW_IDS;
    static constexpr std::array<double, MAX_OIL_TURNS> OIL_ALPHA = {0.5, 1, 1};
    // Over a berry that stands on all three layers, and within the ring of a trap.
    static constexpr Point OIL_OVERLAY_OFFSET = {2, 42}, OIL_OVERLAY_TRAPPED_OFFSET = {2, 35};
    static constexpr Point OIL_SPLASH_OFFSET = {-5, -5};
    static constexpr Point OIL_REMOVE_OFFSET = {0, 0};

    static constexpr const char* PORTAL_ANIM_STR = "portal_bg_";
    static constexpr const char* PORTAL_MASK_ANIM_STR = "portal_mask_";

    // Frames a second.
    static constexpr double FPS = 15; // of every state; the glow runs at half of it, the counter's glint at twice
    static constexpr double COLOR_SWAP_FPS = 15;
    static constexpr double EGG_CRACK_FPS = 15;
    static constexpr double MARK_UNDERLAY_FPS = 15;
    static constexpr double PORTAL_IDLE_FPS = 20;

    // Seconds between two glints of counters and between two twitches of eggs.
    static constexpr double COUNTER_MIN_SECS = 5, COUNTER_MAX_SECS = 10;
    static constexpr double EGG_MIN_SECS = 3, EGG_MAX_SECS = 10;
};
