// The analytics service. As it stands nobody is told anything.
#pragma once

#include "base/Service.h"
#include "base/Value.h"

#include <functional>

class SwrveService : public Object, public Service<SwrveService> {
public:
    virtual void start(const std::string& /*appVersion*/) {}
    // The payload is made when the event is sent.
    virtual void event(const std::string& /*name*/, const std::function<Value()>& /*payload*/ = {}) {}
};
