// Takes new best scores for friends to see. As it stands nobody does.
#pragma once

#include "base/Replaceable.h"

#include <string_view>

class Highscores : public Object, public Replaceable<Highscores> {
public:
    virtual void postToServer(std::string_view /*levelId*/, int /*score*/, std::string_view /*petId*/) {}
};
