// The publisher's advertisements. As it stands there are none.
#pragma once

#include "base/Callback.h"
#include "base/Service.h"

class ExtDunmarrow : public Object, public Service<ExtDunmarrow> {
public:
    virtual void initialise() {}
    virtual void initUnityAds(Callback<bool> onReady) { onReady(false); }
};
