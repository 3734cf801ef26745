// Where everything stands on the map: a column of large tiles, and the buttons of levels and gates on them. In units of
// the canvas. The lowest tile ends at 0, and y grows downward: higher levels have lower numbers.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

class MapScreenConfig {
public:
    // The middle of a button. Ids are those of levels and gates.
    static int getMapPosX(std::string_view id);
    static int getMapPosY(std::string_view id);

    // Tiles, from the bottom.
    static int getTileIndex(double posY); // beyond the ends: the nearest
    static int getImgTopY(int index);
    static int getImgBottomY(int index) { return index == 0 ? 0 : getImgTopY(index - 1); }
    static int getImgId(int index);                // -1 for none
    static std::vector<int> getActiveImgIndexes(); // the others come with later levels

    static constexpr double DRAG_TIME = 0.5; // seconds in which a scrolling map comes to rest
    // How many frames of the finger's last speed a map glides on: an easeOut of DRAG_TIME begins at just that speed.
    static constexpr double DRAG_ACCEL = 10;

    struct ButtonPosition {
        double x, y; // from its tile's corner
        int bgIndex;
    };
    static const std::map<std::string, ButtonPosition, std::less<>> BUTTON_POSITIONS;
};
