// The first screen of every run. The splash still shows while it loads what the loading screen needs.
#pragma once

#include "framework/stack/KSScreen.h"

class Preloader : public KSScreen {
public:
    void init() override;
    void initLoading() override;
    void onLoadingComplete() override;
};
