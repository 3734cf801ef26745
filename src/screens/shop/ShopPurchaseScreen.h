// Thanks the player for what he has bought.
#pragma once

#include "screens/dialogs/MBScreen.h"
#include "screens/shop/ShopPurchaseScreenDefinition.h"

class ShopPurchaseScreen : public MBScreen {
public:
    const ShopPurchaseScreenDefinition& definition() const
    {
        // The cast is not checked, so the screen must have been opened with a
        // ShopPurchaseScreenDefinition; with another definition, reading its fields would be
        // undefined.
        return static_cast<const ShopPurchaseScreenDefinition&>(*mDefinition);
    }

    std::string getTitleText() const override;
    std::string getBodyText() const override;
    std::vector<MenuButton> getButtons() const override;
};
