// The pop-up after a purchase. Once it has come, what was bought rains from the top of the screen.
#pragma once

#include "scene/particles/ParticleSystem.h"
#include "screens/dialogs/MBScreenView.h"

class ShopPurchaseScreenView : public MBScreenView {
public:
    using MBScreenView::MBScreenView;
    void initPreLoading(AssetLoaderBulk& loader) override;
    void onTransitionOnComplete() override;

private:
    void startShower();
};
