// An offer's dialog: its goods in a row, what they are worth, how long it lasts, and a ribbon over the corner.
#pragma once

#include "screens/dialogs/MBScreenView.h"
#include "screens/shop/OfferWidget.h"

class OfferScreen;

class OfferScreenView : public MBScreenView {
public:
    explicit OfferScreenView(KSScreen& screen);

    void initPreLoading(AssetLoaderBulk& loader) override;
    void initPostLoading() override;
    void createBody() override;
    double getButtonWidth(const std::string&) const override { return 180; }
    void update() override;

private:
    void createTiles();
    void createPriceBox();
    void createRibbon();
    void createRays(const OfferWidget& tile);
    void turnRays(const Ref<Image>& rays);

    OfferScreen& mOfferScreen;
    std::vector<Ref<OfferWidget>> mOfferWidgets;
    Ref<Label> mTimer;
    int mFrames = 0;
};
