// One tile of the map. A worker reads its picture and cuts it into strips, which reach the graphics processor one by
// one: to make room for all of it at once can take longer than a frame.
#pragma once

#include "scene/Container.h"

class MapTile : public Container {
public:
    explicit MapTile(int index);

    void load(); // unless it is there or on its way
    void unload();
    void update(); // once a frame: shows what has come, as far as a frame has time

    bool isLoading() const { return mPicture != nullptr; }
    bool isLoaded() const { return !isLoading() && numChildren() > 0; }

private:
    struct Picture;

    void showStrip();
    void showStandIn();

    const int mIndex;
    Ref<Picture> mPicture; // on its way
};
