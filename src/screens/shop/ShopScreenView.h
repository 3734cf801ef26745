// The shop's dialog under the player's counters, with a row for each item.
#pragma once

#include "screens/dialogs/MBScreenView.h"

class ShopScreen;

class ShopScreenView : public MBScreenView {
public:
    explicit ShopScreenView(KSScreen& screen);

    void initPreLoading(AssetLoaderBulk& loader) override;
    void initPostLoading() override;
    void createMainImg() override; // a banner on the title's band
    void positionMainContainter(double offsetX = 0, double offsetY = 0) override;
    void onTransitionOnComplete() override;

    void update() override;
    CalloutTarget getCalloutTarget(std::string_view targetId, int cell) override;

protected:
    Ref<DisplayObject> makeButton(const std::string& buttonId, const std::string& text) const override;

private:
    void showGlow();

    ShopScreen& mShop;
    Ref<Label> mLivesTimer;
};
