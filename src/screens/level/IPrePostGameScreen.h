// The menus before and after a level, as the view that they share sees them.
#pragma once

#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/progression/EndGameData.h"
#include "screens/dialogs/MBScreen.h"

class IPrePostGameScreen : public MBScreen {
public:
    void onNews() override { refreshScreen(); }

    virtual const EndGameData* getEndGameData() const { return nullptr; } // none before the game

    // The three cans. So many are won, the last of them just now. Others may have paid for an earlier game.
    bool showStars() const;
    virtual int getNumStars() const = 0;
    virtual int getNumNewlyAwardedStars() const { return 0; }
    int getNumPaidStars() const;
    std::string getStarRewardType(int star) const; // star from 0
    int getStarRewardAmount(int star) const;
    void doFoodAwarded(); // a new one has opened

    std::string getScoreText() const;
    std::string getHighscoreText() const;

    // The goal, or what was missing to it.
    virtual std::string getDescriptionText() const { return objective().getDescrptionText(); }
    int getLevelIconId() const { return objective().getGoalIconId(); }

    // The selected pet.
    bool showPetDesc() const;
    std::string getPetName() const;
    std::string getPetLvlText() const;
    int getPetLvlNum() const;
    int getPetProgress() const; // food, as the next
    int getPetGoal() const;
    int getPetImgId() const;

    const std::string& levelId() const { return mObjectivesDef->mId; }

protected:
    void setLevel(const std::string& id);
    const ObjectivesDef& objective() const;
    bool isCovered() const { return !mHasFocus || mCalloutManager->calloutOnScreen(); }

    Ref<ObjectivesDef> mObjectivesDef;
};
