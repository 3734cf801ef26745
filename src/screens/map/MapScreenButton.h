// What stands on the map for a level or a gate. This much they have in common: the portrait of the player where he is,
// elsewhere that of a friend who has come so far.
#pragma once

#include "metagame/catalogue/ObjectivesDef.h"
#include "scene/Container.h"

class MapScreenView;

// All buttons share these, from the bottom: what comes from one atlas lies together and is drawn at once.
struct MapLayers {
    Ref<Container> gates, bases, stars, numbers, portraits, unlock;
};

class MapScreenButton : public Container {
public:
    static constexpr double PLAYER_PROFILE_PIC_PAD = 6, PLAYER_PROFILE_ARROW_HEIGHT = 25;
    static constexpr double FRIENDS_PROFILE_PIC_PAD = 4, PET_PROFILE_PIC_PAD = 2;

    MapScreenButton(MapScreenView& view, const Ref<ObjectivesDef>& level) : mView(view), mLevelOrGateObjDef(level) {}

    virtual Point getCenterPos() const = 0;                             // on the map
    const Ref<Container>& getPlayerIcon() const { return mPlayerIcon; } // stands there, too; none where he isn't

protected:
    Ref<Container> addProfileImages(); // in their layer; none when nobody is here

    MapScreenView& mView;
    const Ref<ObjectivesDef> mLevelOrGateObjDef;
    Ref<Container> mPlayerIcon;

private:
    static void addPlayerImage(Container& container);
    void addFriendsImages(Container& container) const;
    static void addPetImage(Point centre, int petImgId, Container& container);
};
