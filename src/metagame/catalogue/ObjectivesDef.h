// One entry of the catalogue: a level, a gate, or a reward. All readers share the record, and documents write into it
// by the names of its fields, also while a game runs.
#pragma once

#include "configs/Goal.h"
#include "metagame/catalogue/ObjectivesConfig.h"

// What is to be reached, by the kind of goal.
struct Goals : std::map<std::string, double, std::less<>> {
    using map::map;
    double sum() const;
};
Value toValue(const Goals& goals);
bool fromValue(const Value& value, Goals& out, Convert convert); // as a whole; leaves out what is no number

class ObjectivesDef : public Object {
public:
    explicit ObjectivesDef(std::string id, int titleId = ObjectivesConfig::UNDEFINED_STRING_ID,
                           int descriptionId = ObjectivesConfig::UNDEFINED_STRING_ID);

    std::string mId;

    // Goals and limits.
    Goals mRequirementsGoal;
    int mNumTurns = ObjectivesConfig::UNDEFINED_INT; // undefined: no limit
    int mTime = ObjectivesConfig::UNDEFINED_INT;     // seconds; undefined: no limit
    std::vector<double> mScoreTiers;    // scores for the stars; getScoreTiers() has them even when none are set
    std::vector<double> mScoreTiersOld; // what stars cost before the profile's version 3
    bool mFailWithOutOfTime = true;
    bool mEndGameOnSuccess = true;                                    // else play goes on until something runs out
    std::string mNextObjectiveId{ObjectivesConfig::UNDEFINED_STRING}; // goes on on the same board
    bool mResetScore = true;

    // The board.
    int mSeed = ObjectivesConfig::UNDEFINED_INT; // undefined: every game differs
    int mLevelDataId;                            // the file with the usual layout
    std::string mLevelConfigOverwrite;           // a layout of its own as JSON, unless empty
    int mImgBg;
    int mEggsTotal = 0; // over the whole game
    int mEggsMaxOnBoard = 1;
    bool mHighlightOils = true; // in the last three turns

    // Rewards of the three stars, the first star first.
    std::vector<std::string> mStarRewardTypes;
    std::vector<int> mStarRewardAmounts;

    // Texts; getNameText() and getDescrptionText() make them.
    std::string mDescriptionTextFromConfig; // in place of all others, unless empty
    Value mTextFormats;                     // a list that fills the holes of the description, or none

    // Guidance.
    std::vector<std::string> mCallouts;
    bool mHintEnabled = false;
    bool mTutorialCongrats = false; // praise instead of an end at once
    bool mForceChargePetPower = false;
    bool mCanDeactivatePetPowerOnFirstAttempt = true;
    bool mShowObjectivesBanner = true;
    bool mShowInGamePetSelect = true;
    bool mShowMapButtonInPrePostScreens = false;
    bool mShowRetryButtonInPostGameScreen = true;
    bool mForceGotoMapForTutorial = false;
    bool mRewardTutorialPopup = false;

    // Gates, and the reward of an update.
    std::string mGateReward{ObjectivesConfig::UNDEFINED_STRING}; // a family of pets, or a type of reward
    int mGateRewardAmount = 0;
    std::string mGateLevel{ObjectivesConfig::UNDEFINED_STRING}; // the level before the gate
    std::string mGateLevelStart;                                // the first level of its group
    int mRewardMinProfileVersion = 0;                           // players of an older version get the reward
    int mExtraLevelsConfig = 0;                                 // hidden while Config::EXTRA_LEVELS_VERSION is lower

    void initCalloutDefs() { mCallouts.clear(); }
    void setTextFormats(Value list) { mTextFormats = std::move(list); }
    void setTime(int seconds) { mTime = seconds; }
    void setScoreTiers(std::vector<double> tiers) { mScoreTiers = std::move(tiers); }
    // Without tiers of its own a record gets them from its goals, once: goals set later don't change them.
    const std::vector<double>& getScoreTiers();
    int getNumStars(double score) { return numStars(score, getScoreTiers()); }
    // 0 to 3: one for every tier reached. A single tier gives all three.
    static int numStars(double score, std::span<const double> tiers);

    bool isPlayable() const; // there are goals, and a game can reach them all
    bool hasLimit() const;   // of turns or time
    bool endsOnSuccess() const { return mEndGameOnSuccess || !hasLimit(); }

    void setRequirement(std::string_view key, double goal);
    bool hasRequirement(std::string_view key) const { return mRequirementsGoal.contains(key); }
    double getGoal(std::string_view key) const;                  // 0 when there is none
    std::string getRequirementValue(std::string_view key) const; // "1,500"; empty when there is none
    std::string getReqKeysString() const;                        // joined by "_", in the same order as their values
    std::string getReqValuesString() const;

    std::string_view getObjectiveType() const; // the goal that counts most; empty for none
    Goal getBoardGoal() const;                 // what has to be cleared, before any score
    int getGoalIconId() const;                 // -1 for none
    std::string getNameText() const;
    std::string getDescrptionText(bool useDefault = false) const;
    std::string getDefaultDescText() const; // by the type

    HAS_FIELDS(ObjectivesDef)

private:
    const int mTitleId;
    const int mDescriptionId;
};
