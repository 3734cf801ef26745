// A dialog at the window's lower edge: the pet is seen above it.
#pragma once

#include "screens/dialogs/MBScreenView.h"

class LevelupScreenView : public MBScreenView {
public:
    explicit LevelupScreenView(KSScreen& screen);
    void addGroup() override;
    void createBody() override;
    void positionMainContainter(double offsetX, double offsetY) override;
};
