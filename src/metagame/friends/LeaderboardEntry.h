// One card of the friends' scores: a player's best on the level, or the invitation at the end.
#pragma once

#include "framework/services/FacebookUsers.h"
#include "metagame/progression/PetController.h"

class LeaderboardEntry : public Object {
public:
    LeaderboardEntry(std::string uid, std::string name, int score, std::string petId, int position)
        : mUid(std::move(uid)), mNameStr(std::move(name)), mScore(score), mPetId(std::move(petId)), mPosition(position)
    {
    }

    const std::string& getUid() const { return mUid; }
    std::string getName() const // friends may be known later than their scores
    {
        const auto friendOrMe = getUser();
        return friendOrMe ? friendOrMe->name : mNameStr;
    }
    int getScore() const { return mScore; }
    const std::string& getPetId() const { return mPetId; }
    int getPosition() const { return mPosition; } // from 1
    bool isInviteFriendsBtn() const { return mIsInviteFriendsBtn; }
    void setIsInviteFriendsBtn(bool isInvitation) { mIsInviteFriendsBtn = isInvitation; }

    int getPetImgId() const // -1: none
    {
        const Ref<Pet> pet = PetController::isValidPet(mPetId) ? PetController::getInstance().getPet(mPetId) : nullptr;
        return pet ? pet->mIconId : -1;
    }
    std::string getFBImgURL() const // empty for whom nobody knows
    {
        const auto friendOrMe = getUser();
        return friendOrMe ? friendOrMe->picture : "";
    }

private:
    std::optional<FacebookUsers::Friend> getUser() const
    {
        FacebookUsers& users = FacebookUsers::getInstance();
        return users.getFBUser(users.getFbidFromUid(mUid));
    }

    const std::string mUid, mNameStr;
    const int mScore;
    const std::string mPetId;
    const int mPosition;
    bool mIsInviteFriendsBtn = false;
};
