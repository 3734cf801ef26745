// The player's account at Facebook. As it stands nobody is logged in.
#pragma once

#include "base/Service.h"
#include "base/Value.h"

class FacebookUsers : public Object, public Service<FacebookUsers> {
public:
    virtual bool isLoggedIn() const { return false; }

    // Requests that arrived and that no save has yet, by their ids.
    virtual Value getLocalRequestsData() const { return {}; }
    virtual void deleteLocalRequestsData() {}
};
