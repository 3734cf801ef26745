/*
 * Gives the menus around a level what they show: the goal, score, stars and selected pet. A
 * derived class must call setLevel() first, because levelId(), objective() and the rewards read
 * mObjectivesDef without a test. Where it also supplies a record of the finished game, score and
 * goal come from that. Paid stars, highscore and pet are asked for on each call, so a refresh
 * shows their present state.
 */
#include "screens/level/IPrePostGameScreen.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/utils/KSString.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "screens/level/PostgameMenuView.h"

namespace {

std::string pointsText(int text, double points)
{
    // Nothing is put between the two, so a gap has to be part of the text.
    return KSString::format("%s%n", AssetManager::getTextFromId(text), points);
}

} // namespace

void IPrePostGameScreen::setLevel(const std::string& id)
{
    mObjectivesDef = ObjectivesConfig::getInstance().getObjectives(id);
    // Later methods can rely on mObjectivesDef because an unknown id stops here.
    if (!mObjectivesDef)
        throw std::runtime_error("there is no level " + id);
}

const ObjectivesDef& IPrePostGameScreen::objective() const
{
    const EndGameData* end = getEndGameData();
    // The record may hold later goals than those the level was opened with, and then these count.
    return end && end->mObjective ? *end->mObjective : *mObjectivesDef;
}

// The first level of the sequence has no stars to show.
bool IPrePostGameScreen::showStars() const { return levelId() != ObjectivesConfig::SEQUENCE_LEVELS.front(); }

int IPrePostGameScreen::getNumPaidStars() const { return levels().getNumLevelStarsHighscore(levelId()); }

std::string IPrePostGameScreen::getStarRewardType(int star) const
{
    // A negative star turns into a huge index and fails the test below. With three types, 2 gives
    // the last, while 3 and -1 give the type for none.
    const auto index = static_cast<std::size_t>(star);
    const std::vector<std::string>& types = mObjectivesDef->mStarRewardTypes;
    return index < types.size() ? types[index] : std::string(ObjectivesConfig::REWARD_TYPE_NONE);
}

int IPrePostGameScreen::getStarRewardAmount(int star) const
{
    // Tested against its own list, as the amounts may be fewer than the types.
    const auto index = static_cast<std::size_t>(star);
    const std::vector<int>& amounts = mObjectivesDef->mStarRewardAmounts;
    return index < amounts.size() ? amounts[index] : 0;
}

void IPrePostGameScreen::doFoodAwarded()
{
    // Asks when the transition is over, not when it starts: a screen or callout that has come over
    // the menu meanwhile keeps the touches off.
    const auto allowTouches = [this] {
        if (!isCovered())
            setTouchable(true);
    };
    // Only for a menu whose view is a PostgameMenuView, as the cast isn't checked.
    static_cast<PostgameMenuView&>(*mView).doFoodParticleTransition(Callback<>(this, allowTouches));
}

std::string IPrePostGameScreen::getScoreText() const
{
    const EndGameData* end = getEndGameData();
    return pointsText(TextIds::MB_PREGAME_DESC_SCORE, end ? end->mScore : 0);
}

std::string IPrePostGameScreen::getHighscoreText() const
{
    return pointsText(TextIds::MB_PREGAME_DESC_HIGHSCORE, profile().getHighscore(levelId()));
}

bool IPrePostGameScreen::showPetDesc() const { return pets().getSelectedPetFamilyId() != PetConfig::ID_NONE; }
std::string IPrePostGameScreen::getPetName() const { return pets().getPetSelectedName(); }
std::string IPrePostGameScreen::getPetLvlText() const
{
    return AssetManager::getTextFromId(TextIds::MB_PETS_LVL) + std::to_string(getPetLvlNum());
}
int IPrePostGameScreen::getPetLvlNum() const { return pets().getPetSelectedLevelNum(); }
int IPrePostGameScreen::getPetProgress() const { return pets().getPetSelectedLevelProgress(); }
int IPrePostGameScreen::getPetGoal() const { return pets().getPetSelectedLevelGoal(); }
int IPrePostGameScreen::getPetImgId() const { return pets().getPetSelectedImgId(); }
