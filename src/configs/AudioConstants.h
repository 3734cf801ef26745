// What the game's sounds are for.
#pragma once

#include "framework/assets/Ids.h"

#include <array>

class AudioConstants {
public:
    // Tunes, without end.
    static constexpr int MENU_MUSIC_ID = Ids::AUDIO_MUSIC_WALTZ_ID;
    static constexpr int CORE_MUSIC_ID = Ids::AUDIO_MUSIC_TROPICAL_ID;
    static constexpr int CORE_MUSIC_BLITZ_ID = Ids::AUDIO_MUSIC_MOSS_TROPICAL_FRENZY_ID; // the bonus run

    // The board.
    static constexpr std::array CORE_SELECTED = { // by the length of the path
        Ids::AUDIO_CORE_BLOCK_CONNECT_1_ID, Ids::AUDIO_CORE_BLOCK_CONNECT_2_ID, Ids::AUDIO_CORE_BLOCK_CONNECT_3_ID,
        Ids::AUDIO_CORE_BLOCK_CONNECT_4_ID, Ids::AUDIO_CORE_BLOCK_CONNECT_5_ID, Ids::AUDIO_CORE_BLOCK_CONNECT_6_ID,
        Ids::AUDIO_CORE_BLOCK_CONNECT_7_ID, Ids::AUDIO_CORE_BLOCK_CONNECT_8_ID};
    static constexpr std::array CORE_POPS = { // by the block's place in the match
        Ids::AUDIO_CORE_BLOCK_POP_1_ID, Ids::AUDIO_CORE_BLOCK_POP_2_ID, Ids::AUDIO_CORE_BLOCK_POP_3_ID,
        Ids::AUDIO_CORE_BLOCK_POP_4_ID, Ids::AUDIO_CORE_BLOCK_POP_5_ID, Ids::AUDIO_CORE_BLOCK_POP_6_ID,
        Ids::AUDIO_CORE_BLOCK_POP_7_ID, Ids::AUDIO_CORE_BLOCK_POP_8_ID};
    static constexpr int CORE_INVALID_MATCH_ID = Ids::AUDIO_CORE_SELECT_NEGATIVE_ID;
    static constexpr int CORE_BLOCKS_FALL_ID = Ids::AUDIO_CORE_POP_ID;          // one comes to rest
    static constexpr int CORE_POWER_ACTIVATE = Ids::AUDIO_CORE_POWER_ACTIVE_ID; // the pet's power works
    static constexpr int CORE_POWER_READY = Ids::AUDIO_CORE_POWER_READY_ID;
    static constexpr int CORE_POWER_DEACTIVATE = Ids::AUDIO_CORE_POWER_DEACTIVATE_ID;
    static constexpr int CORE_POLLUTE_SPREAD = Ids::AUDIO_CORE_POLLUTE_SPREAD_ID; // a claw takes another cell
    static constexpr int CORE_BAD_REMOVE = Ids::AUDIO_CORE_BAD_REMOVE_ID;         // a claw, a blocker or an egg's shell
    static constexpr int CORE_BAD_BLOCK_APPEAR = Ids::AUDIO_CORE_PADDLE_BALL_5_ID;
    static constexpr int CORE_STAMP = Ids::AUDIO_CORE_STAMP_ID; // a banner of the final count lands

    // Around the levels.
    static constexpr int LEVEL_LOSE = Ids::AUDIO_CORE_LEVEL_LOSE_ID;
    static constexpr int LEVEL_WIN = Ids::AUDIO_CORE_LEVEL_UNLOCKED_ID;
    static constexpr int REWARD = Ids::AUDIO_CORE_REWARD_ID;
    static constexpr int HEART_MOVE = Ids::AUDIO_CORE_HEART_MOVE_ID;          // a star gives its reward
    static constexpr int MAP_AREA_UNLOCKED = Ids::AUDIO_MAP_DRUM_GAME_WIN_ID; // a gate opens
    static constexpr int PET_EVOLVE = Ids::AUDIO_CORE_PET_EVOLVE_ID;
    static constexpr int PET_LEVEL_UP = Ids::AUDIO_CORE_GAME_OVER_APPLAUSE_ID;
    static constexpr int PET_FEED = Ids::AUDIO_CORE_PET_FEED_ID;
    static constexpr int PET_ON = Ids::AUDIO_MENU_POPUP_SWISH_ON_ID;        // the pet lands
    static constexpr int PET_OFF = Ids::AUDIO_MENU_POPUP_SWISH_OFF_ID;      // the pet jumps
    static constexpr int BTN_POSITIVE_ID = Ids::AUDIO_MENU_MENU_FORWARD_ID; // sound is on again; buttons are silent

    // Nothing plays these yet.
    static constexpr int BTN_NEGATIVE_ID = Ids::AUDIO_MENU_MENU_BACKWARDS_ID;
    static constexpr int HEART_SPEND = Ids::AUDIO_CORE_HEART_SPEND_ID;
    static constexpr std::array FOOD_REWARD = {Ids::AUDIO_CORE_SELECT_1_ID, Ids::AUDIO_CORE_SELECT_2_ID,
                                               Ids::AUDIO_CORE_SELECT_3_ID};
};
