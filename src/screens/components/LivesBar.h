// The lives, on a heart, and the time until the next one.
#pragma once

#include "screens/components/CounterBar.h"

class LivesBar : public CounterBar {
public:
    explicit LivesBar(bool touchable);
    void init() override;
    bool update() override;

protected:
    std::string text() const override;
    void openShop() override;

private:
    Ref<Label> mLives;
};
