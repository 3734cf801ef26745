// The map's tiles in one tall column, moved up and down beneath the canvas. Only the tile in the middle and its
// neighbours are in memory: the next one is loaded when the middle is about to enter another tile, at least half a
// screen before it can be seen. One background lives as long as the game, so the map opens where the player left it.
#pragma once

#include "base/Singleton.h"
#include "framework/assets/AssetLoaderBulk.h"
#include "screens/map/MapDrag.h"
#include "screens/map/MapTile.h"

class MapBackground : public Container, public Singleton<MapBackground> {
public:
    void init() override;

    // Which y of the map stands in the middle of the canvas. It goes as far as there are tiles to see: those that are
    // loaded, or all while the map is closed.
    double getCentreY() const;
    void setCentreY(double y); // at once
    double getTopY() const;
    double getBotY() const;
    // To where the player stands, if that is elsewhere than last time: he may have played on another device.
    void followPlayer();

    void scrollMap(double amount); // softly; toward higher levels when it is above 0
    void drag(const MapDrag::Step& step);

    // For a map about to open, once it is centred: the loader is complete when there is something to see.
    void addImagesToAssetLoader(AssetLoaderBulk& loader);
    void update(); // once a frame while the map is open: loads what comes next
    void close();  // lets go of all tiles

    // Clouds over the ends of what is loaded, in case it takes too long. They are the caller's.
    void setBufferImgs(const Ref<DisplayObject>& bottom, const Ref<DisplayObject>& top);

    HAS_FIELDS(MapBackground)

private:
    void makeTiles();
    void setImageLoading(int middle); // that tile and its neighbours, and no other
    bool isLoading() const;
    void moveTo(double y);
    void updateBufferImgs();

    std::vector<Ref<MapTile>> mTiles; // from the bottom
    int mMiddle = 0;
    double mLastCentreY = 0; // a frame ago
    Ref<DisplayObject> mBottomImg, mTopImg;
    double mPosY = 0;         // where it is scrolling
    std::string mPlayerPlace; // level or gate
};
