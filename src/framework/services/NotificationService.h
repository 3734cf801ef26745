// Messages that reach the player while the game is away. As it stands none do.
#pragma once

#include "base/Callback.h"
#include "base/Service.h"

#include <string>

class NotificationService : public Object, public Service<NotificationService> {
public:
    virtual void initialise() {}
    virtual void subscribe(Callback<const std::string&> /*onToken*/) {}
    virtual void setIsAppInForeground(bool) {}
};
