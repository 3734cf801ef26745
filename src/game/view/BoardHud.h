// The display around the board, as far as the board needs it. The parts that a level lacks do nothing.
#pragma once

#include "scene/DisplayObject.h"

class BoardHud {
public:
    virtual ~BoardHud() = default;
    virtual void setGoal(int left) = 0; // or the score to reach
    virtual void setScore(double score) = 0;
    virtual void setMoves(int turnsLeft, bool isInBlitz) = 0;
    virtual void setPetProgress(double charge) = 0;

    virtual void update(double /*seconds*/) {} // every frame, after the numbers
    virtual void showFinalScore() {}           // the score is shown whole at once
    virtual void setGameOver(bool /*win*/) {}
    virtual void doMoreTurns() {} // the game goes on

    // The pet.
    virtual void setPet() {}                 // the one that the player has chosen comes in
    virtual void showPet() {}                // it stands there at once, and doesn't tell
    virtual void showFullPetProgress() {}    // at once, and doesn't tell
    virtual void doPowerActivatePreAnim() {} // it is about to lend its power
    virtual void doPowerActivate(Callback<> onJump, Callback<> onComplete) { onJump(), onComplete(); }
    virtual bool isPet(const DisplayObject* /*touched*/) const { return false; }

    // Places on the canvas: where the charge flies to, and where bolts start.
    virtual Rectangle getPetBounds() const { return {}; }
    virtual Point getPetPowerCenter() const { return {}; }
    virtual Rectangle getMovesBounds() const { return {}; }
    virtual Ref<DisplayObject> getCalloutTarget(std::string_view /*target*/) const { return nullptr; }
};
