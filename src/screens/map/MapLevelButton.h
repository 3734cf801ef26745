// A level on the map: what kind it is, its number, the stars won. It grows under the finger, and opens when it has
// shrunk again.
#pragma once

#include "framework/graphics/KSButton.h"
#include "screens/map/MapScreenButton.h"

class MapLevelButton : public MapScreenButton {
public:
    static constexpr double BTN_NORMAL_SCALE = 0.7, BTN_HIGHLIGHT_SCALE = 1;
    static constexpr std::uint32_t COLOR_LOCKED = 0xFFFFFF, COLOR_UNLOCKED = 0x5C3672;

    using MapScreenButton::MapScreenButton;
    void init() override;

    Point getCenterPos() const override { return {mButton->x, mButton->y}; }

private:
    void createButton(bool isLocked);
    void addStars();
    void addNumber(std::uint32_t color);
    void addPortrait();
    Ref<Container> addPart(Container& layer); // grows with the button
    void placeAsPart(const Ref<Container>& part, Point place = {});

    void onTouch(Event& event);
    void onTriggered();
    void onUnclicked();
    void unhighlight(const Callback<>& onComplete = {});
    void scaleTo(double scale, double seconds, std::string_view curve, const Callback<>& onComplete = {});
    void scaleParts();

    Ref<KSButton> mButton;
    std::vector<Ref<Container>> mParts;
    bool mIsHighlighted = false;
};
