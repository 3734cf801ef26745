// The player's inbox: what friends have asked of him and given him. As it stands it is empty.
#pragma once

#include "base/Replaceable.h"

class MessagesController : public Object, public Replaceable<MessagesController> {
public:
    // Fetches them. The callback hears when all are there.
    virtual void loadMessageItems(Callback<> onLoaded) { onLoaded(); }
    virtual bool isLoaded() const { return true; }
    virtual int getNumMessages() const { return 0; }
};
