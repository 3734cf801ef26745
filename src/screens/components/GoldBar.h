// The gold, as far as it has been counted up.
#pragma once

#include "screens/components/CounterBar.h"

class GoldBar : public CounterBar {
public:
    explicit GoldBar(bool touchable);

protected:
    std::string text() const override;
    void openShop() override;
};
