// Takes new best scores for friends to see. As it stands nobody does.
#pragma once

#include "base/Service.h"

#include <string_view>

class Highscores : public Object, public Service<Highscores> {
public:
    virtual void postToServer(std::string_view /*levelId*/, int /*score*/, std::string_view /*petId*/) {}
};
