// Its dialog wears a large lock. The whole panel with the friends is a button.
#pragma once

#include "screens/dialogs/MBScreenView.h"

class GateLockedScreen;

class GateLockedScreenView : public MBScreenView {
public:
    explicit GateLockedScreenView(KSScreen& screen);

    void initPreLoading(AssetLoaderBulk& loader) override;
    void initPostLoading() override;
    void addGroup() override;
    void createMainImg() override;
    void createBody() override;
    void createFooter() override; // the friends
    void positionMainContainter(double offsetX = 0, double offsetY = 0) override;

protected:
    Ref<DisplayObject> makeButton(const std::string& buttonId, const std::string& text) const override;

private:
    GateLockedScreen& gate() const;
    void addProgress(Container& panel) const;
    void addLock();
};
