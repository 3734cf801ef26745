#include "metagame/profile/GameSave.h"

#include "base/Json.h"
#include "configs/Config.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "platform/Digest.h"

#include <algorithm>

std::vector<SavedField> GameSave::fields()
{
    LevelProfileData firstLevel;
    firstLevel.mStatus = LevelProfileData::LEVEL_STATUS_UNLOCKED;
    constexpr double MOST_LIVES = 1000; // settings allow no more
    constexpr Within COUNT{0, Saved::MOST};
    // Places have no meaning: a new row stands beside its kin.
    return {
        {"HIGHEST_LEVEL_ID_KEY", mHighestLevelId, ObjectivesConfig::SEQUENCE_LEVELS.front()},
        {"CALLOUTS_DATA_KEY", mCalloutSaveData, {}},
        {"FOOD_UNITS_KEY", mFoodUnits, Config::FOOD_PLAYER_START_AMOUNT, COUNT},
        {"GOLD", mGold, Config::GOLD_PLAYER_START_AMOUNT, COUNT},
        {"PET_FAMILY_SELECTED_ID_KEY", mPetFamilySelectedId, std::string(PetConfig::ID_PET_FAMILY_1)},
        {"GATE_KEY", mCurrentGate, 0, Within{0, 1000}},
        {"GATE_PAID_KEY", mGatePaid, ""},
        {"GATE_REWARD_OWED_KEY", mGateRewardOwed, ""},
        {"LIVES_TIMESTAMP_KEY", mLivesTimestamp, -1},
        {"LIVES_REMAINING_KEY", mNumLivesRemaining, STARTING_LIVES, Within{0, MOST_LIVES}},
        {"MAX_LIVES_KEY", mMaxLives, STARTING_LIVES, Within{1, MOST_LIVES}},
        {"PREV_LOGGED_IN_WITH_FB_KEY", mPrevLoggedInWithFB, false},
        {"PURCHASES_KEY", mPurchases, {}},
        {"DELIVERED_PURCHASES_KEY", mDeliveredPurchases, {}},
        {"BOUGHT_WITH_GOLD_KEY", mBoughtWithGold, {}},
        {"RATE_GAME_STATUS_KEY", mRateGameStatus, 0},
        {"RATE_GAME_SHOWN_NUM_SESSIONS_KEY", mRateGameShownSessionCount, 0},
        {"RATE_GAME_SHOWN_LEVEL_INDEX_KEY", mRateGameShownLevelIndex, 0},
        {"RATE_GAME_SHOWN_TIMESTAMP_KEY", mRateGameShownTimestamp, 0},
        {"RETRO_PET_FAMILY_ID_TO_UNLOCK_KEY", mRetroPetFamilyIdToUnlock, ""},
        {"SWRVE_AB_TESTS_KEY", mSwrveABTestFlags, {}},
        {"NUM_MSGS", mNumMessagesSeen, 0},
        {"CUR_GATE_FBIDS", mCurGateFriendReqFbids, {}},
        {"FB_LIKED_IDS", mFBLikedIds, {}},
        {"FB_LIKE_SHOWN_NUM_SESSIONS", mFBLikeShownSessionCount, 0},
        {"FB_LIKE_SHOWN_LEVEL_INDEX", mFBLikeShownLevelIndex, 0},
        {"FB_LIKE_SHOWN_TIMESTAMP", mFBLikeShownTimestamp, 0},
        {"REWARDS_KEY", mRewards, {}},
        {"DAILY_REWARD_INDEX", mDailyRewardDayIndex, 0, Within{0, 31}},
        {"DAILY_REWARD_DAY", mDailyRewardDayCount, -1},
        {"HAVE_OFFLINE_HIGHSCORE", mHaveOfflineHighscore, false},
        {"OFFLINE_HIGHSCORES", mOfflineHighscores, {}},
        {"ACHIEVEMENTS_KEY", mAchievementsSaveData, {}},
        {"RETRY_LEVEL_COUNT_KEY", mNumRetries, 0},
        {"INVITE_SENT_KEY", mInvitesSent, 0},
        {"INVITE_REWARDS_DATA_KEY", mInviteRewardsSaveData, {}},
        {"INVITE_REWARDS_SHOWN_COUNT", mInviteScreenShownCount, 0},
        {"INVITE_REWARDS_SHOWN_TIMESTAMP", mInviteScreenTimeStamp, 0},
        {"INVITED_FRIENDS_DATA_KEY", mInvitedFriendsSaveData, {}},
        {"OFFER_SCREEN_SHOWN_COUNT", mOfferScreenShownCount, 0},
        {"OFFER_SCREEN_SHOWN_TIMESTAMP", mOfferScreenTimeStamp, 0},
        {"LEVELS_DATA_KEY2", mLevelsSaveData, {{ObjectivesConfig::SEQUENCE_LEVELS.front(), firstLevel}}},
        {"STARS_TO_COUNT_KEY", mStarsToCount, false},
        {"PETS_DATA_KEY", mPetsSaveData, {}},
        {"PET_SELECTED_ID_KEY", mPetSelectedId, ""},
        {"UPDATE_REWARDS_DATA_KEY", mUpdateRewardsSaveData, {}},
        {"OPT_IN_VIDEO_ADS_KEY", mOptInVideosSaveData, {}},
        {"OFFER_REWARDS_DATA_KEY", mOfferSaveData, {}},
    };
}

std::string GameSave::fingerprint(const Value& save)
{
    constexpr std::string_view BY_THE_CLOCK[] = {
        "LIVES_TIMESTAMP_KEY",      "LIVES_REMAINING_KEY",          "DAILY_REWARD_DAY",
        "INVITED_FRIENDS_DATA_KEY", "HAVE_OFFLINE_HIGHSCORE",       "OFFLINE_HIGHSCORES",
        "OFFER_SCREEN_SHOWN_COUNT", "OFFER_SCREEN_SHOWN_TIMESTAMP", "OFFER_REWARDS_DATA_KEY"};
    Value::Record players;
    for (const SavedField& field : GameSave().fields())
        if (std::ranges::find(BY_THE_CLOCK, field.key) == std::end(BY_THE_CLOCK))
            players.emplace_back(field.key, save[field.key]);
    if (const Value::Record* messages = save["fbRequests"].record())
        for (const auto& [id, message] : *messages)
            if (message.has("data")) // else he has handled it
                players.emplace_back(id, true);
    return sha256(writeJson(players));
}
