#include "metagame/profile/GameSave.h"

#include "base/Json.h"
#include "configs/Config.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "platform/Digest.h"

std::vector<GameField> GameSave::fields()
{
    using enum GameField::Rule;
    LevelProfileData firstLevel;
    firstLevel.mStatus = LevelProfileData::LEVEL_STATUS_UNLOCKED;
    constexpr double MOST_LIVES = 1000; // settings allow no more
    constexpr Within COUNT{0, Saved::MOST};
    // Places have no meaning: a new row stands beside its kin.
    return {
        {"HIGHEST_LEVEL_ID_KEY", mHighestLevelId, ObjectivesConfig::SEQUENCE_LEVELS.front(), Ruled},
        {"CALLOUTS_DATA_KEY", mCalloutSaveData, {}, Joined},
        {"FOOD_UNITS_KEY", mFoodUnits, Config::FOOD_PLAYER_START_AMOUNT, Ruled, COUNT},
        {"GOLD", mGold, Config::GOLD_PLAYER_START_AMOUNT, Ruled, COUNT},
        {"PET_FAMILY_SELECTED_ID_KEY", mPetFamilySelectedId, std::string(PetConfig::ID_PET_FAMILY_1), Own},
        {"GATE_KEY", mCurrentGate, 0, Ruled, Within{0, 1000}},
        {"GATE_PAID_KEY", mGatePaid, "", Own},
        {"GATE_REWARD_OWED_KEY", mGateRewardOwed, "", Own},
        {"LIVES_TIMESTAMP_KEY", mLivesTimestamp, -1, ByTheClock},
        {"LIVES_REMAINING_KEY", mNumLivesRemaining, STARTING_LIVES, Ruled | ByTheClock, Within{0, MOST_LIVES}},
        {"MAX_LIVES_KEY", mMaxLives, STARTING_LIVES, Ruled, Within{1, MOST_LIVES}},
        {"PREV_LOGGED_IN_WITH_FB_KEY", mPrevLoggedInWithFB, false, Joined},
        {"PURCHASES_KEY", mPurchases, {}, Ruled},
        {"DELIVERED_PURCHASES_KEY", mDeliveredPurchases, {}, Ruled},
        {"BOUGHT_WITH_GOLD_KEY", mBoughtWithGold, {}, Ruled},
        {"RATE_GAME_STATUS_KEY", mRateGameStatus, 0, Own},
        {"RATE_GAME_SHOWN_NUM_SESSIONS_KEY", mRateGameShownSessionCount, 0, Own},
        {"RATE_GAME_SHOWN_LEVEL_INDEX_KEY", mRateGameShownLevelIndex, 0, Own},
        {"RATE_GAME_SHOWN_TIMESTAMP_KEY", mRateGameShownTimestamp, 0, Own},
        {"RETRO_PET_FAMILY_ID_TO_UNLOCK_KEY", mRetroPetFamilyIdToUnlock, "", Own},
        {"SWRVE_AB_TESTS_KEY", mSwrveABTestFlags, {}, Own},
        {"NUM_MSGS", mNumMessagesSeen, 0, Own},
        {"CUR_GATE_FBIDS", mCurGateFriendReqFbids, {}, Ruled},
        {"FB_LIKED_IDS", mFBLikedIds, {}, Ruled},
        {"FB_LIKE_SHOWN_NUM_SESSIONS", mFBLikeShownSessionCount, 0, Own},
        {"FB_LIKE_SHOWN_LEVEL_INDEX", mFBLikeShownLevelIndex, 0, Own},
        {"FB_LIKE_SHOWN_TIMESTAMP", mFBLikeShownTimestamp, 0, Own},
        {"REWARDS_KEY", mRewards, {}, Ruled},
        {"DAILY_REWARD_INDEX", mDailyRewardDayIndex, 0, Ruled, Within{0, 31}},
        {"DAILY_REWARD_DAY", mDailyRewardDayCount, -1, Ruled | ByTheClock},
        {"HAVE_OFFLINE_HIGHSCORE", mHaveOfflineHighscore, false, ByTheClock},
        {"OFFLINE_HIGHSCORES", mOfflineHighscores, {}, Ruled | ByTheClock},
        {"ACHIEVEMENTS_KEY", mAchievementsSaveData, {}, Joined},
        {"RETRY_LEVEL_COUNT_KEY", mNumRetries, 0, Own},
        {"INVITE_SENT_KEY", mInvitesSent, 0, Ruled},
        {"INVITE_REWARDS_DATA_KEY", mInviteRewardsSaveData, {}, Ruled},
        {"INVITE_REWARDS_SHOWN_COUNT", mInviteScreenShownCount, 0, Own},
        {"INVITE_REWARDS_SHOWN_TIMESTAMP", mInviteScreenTimeStamp, 0, Own},
        {"INVITED_FRIENDS_DATA_KEY", mInvitedFriendsSaveData, {}, Joined | ByTheClock},
        {"OFFER_SCREEN_SHOWN_COUNT", mOfferScreenShownCount, 0, ByTheClock},
        {"OFFER_SCREEN_SHOWN_TIMESTAMP", mOfferScreenTimeStamp, 0, ByTheClock},
        {"LEVELS_DATA_KEY2", mLevelsSaveData, {{ObjectivesConfig::SEQUENCE_LEVELS.front(), firstLevel}}, Ruled},
        {"STARS_TO_COUNT_KEY", mStarsToCount, false, Own},
        {"PETS_DATA_KEY", mPetsSaveData, {}, Ruled},
        {"PET_SELECTED_ID_KEY", mPetSelectedId, "", Own},
        {"UPDATE_REWARDS_DATA_KEY", mUpdateRewardsSaveData, {}, Own},
        {"OPT_IN_VIDEO_ADS_KEY", mOptInVideosSaveData, {}, Own},
        {"OFFER_REWARDS_DATA_KEY", mOfferSaveData, {}, ByTheClock},
    };
}

std::string GameSave::fingerprint(const Value& save)
{
    Value::Record players;
    for (const GameField& field : GameSave().fields())
        if (!(field.rule & GameField::ByTheClock))
            players.emplace_back(field.key, save[field.key]);
    if (const Value::Record* messages = save["fbRequests"].record())
        for (const auto& [id, message] : *messages)
            if (message.has("data")) // else he has handled it
                players.emplace_back(id, true);
    return sha256(writeJson(players));
}
