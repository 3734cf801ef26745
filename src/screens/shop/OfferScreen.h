// A bundle of the shop for a limited time. Its item is the definition's data. The time runs from when it is seen first.
#pragma once

#include "metagame/shop/ShopItemData.h"
#include "screens/dialogs/MBScreen.h"

class OfferScreen : public MBScreen {
public:
    static constexpr std::string_view BTN_ID_OFFER_BUY = "BTN_ID_OFFER_BUY";
    static constexpr std::string_view BTN_ID_OFFER_CLOSE = "BTN_ID_OFFER_CLOSE";

    void setDefinition(const Ref<KSScreenDef>& definition) override;
    void onLoadingComplete() override;
    void onNews() override { refreshScreen(); }

    std::string getTitleText() const override;
    std::string getBodyText() const override { return mOffer->mTitle; }
    std::string getTimerText() const;
    std::vector<MenuButton> getButtons() const override;
    std::string getButtonText(const std::string& buttonId) const override;

    const ShopItemData& getOffer() const { return *mOffer; }

private:
    void buy();
    void onPaid(const Value& result);

    Ref<ShopItemData> mOffer;
};
