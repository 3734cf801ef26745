// What a log-in to Facebook brings: a picture, a list on a panel, and the gold that the first one pays.
#pragma once

#include "screens/dialogs/MBScreenView.h"

class FBBonusScreenView : public MBScreenView {
public:
    explicit FBBonusScreenView(KSScreen& screen);
    void initPreLoading(AssetLoaderBulk& loader) override;
    void addGroup() override;
    void createBody() override;

protected:
    Ref<DisplayObject> makeButton(const std::string& buttonId, const std::string& text) const override;
};
