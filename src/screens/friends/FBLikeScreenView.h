// A row for each page that the player may still like.
#pragma once

#include "screens/dialogs/MBScreenView.h"

class FBLikeScreenView : public MBScreenView {
public:
    explicit FBLikeScreenView(KSScreen& screen);
    void initPreLoading(AssetLoaderBulk& loader) override;

protected:
    Ref<DisplayObject> makeButton(const std::string& buttonId, const std::string& text) const override;
};
