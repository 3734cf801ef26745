// What friends who were invited earn the player. As it stands nobody can be invited: there are no rewards.
#pragma once

#include "base/Replaceable.h"

#include <string>
#include <vector>

class InviteRewards : public Object, public Replaceable<InviteRewards> {
public:
    virtual std::vector<std::string> getItemIds() const { return {}; } // in the order in which they are earned

    static inline int MIN_LEVEL_INDEX = 9; // invitations begin after this level
};
