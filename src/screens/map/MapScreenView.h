// What the player sees of the map: the ground with a button for each level and gate, the top bar, and a few buttons at
// the edges. It moves what is to be seen, and decides nothing.
#pragma once

#include "framework/graphics/KSButton.h"
#include "framework/stack/KSView.h"
#include "screens/components/TopBar.h"
#include "screens/map/MapDrag.h"
#include "screens/map/MapScreenButton.h"

#include <map>

class MapGateButton;
class MapOfferButton;
class MapScreen;

class MapScreenView : public KSView {
public:
    static constexpr double CHEAT_SCROLL = 50;

    using KSView::KSView;
    void initPreLoading(AssetLoaderBulk& loader) override;
    void initPostLoading() override;
    void update() override;
    void handleTouch(TouchEvent& event) override;
    void fitWindow() override;
    void onTransitionOnComplete() override;

    void createTopBar();      // anew, when other counters are to be shown
    void refreshHudButtons(); // messages have come
    void showHud(bool shown);
    void refreshOfferBtn(bool enable);

    void scrollMap(double amount); // upward when it is above 0
    // The player's portrait walks to the button where it stands now, if there is such a way. Nothing can be touched
    // meanwhile.
    void doMovePlayerToNextLevelAnimation(const std::string& from, const std::string& to);
    bool isPlayerWalking() const { return !touchable; }

    CalloutTarget getCalloutTarget(std::string_view targetId, int cell) override;
    std::string getTargetId(EventDispatcher* target) const override;

    MapScreen& screen() const;

    // For the buttons.
    MapLayers mLayers;
    bool mLevelButtonPressed = false; // one of them

protected:
    void onDispose() override;

private:
    void createMap();
    void createButtons();
    void createBufferImgs();
    void addHudButtons();
    Ref<KSButton> addHudButton(std::string_view id, int iconId, double iconOffsetX = 0);
    void placeHud();

    bool allowScrolling() const;
    void setFocus(const std::string& id, bool scroll);
    void startGateUnlock();

    Ref<Container> mTopLayer; // moves with the map
    std::map<std::string, Ref<MapScreenButton>, std::less<>> mButtons;
    MapDrag mDrag;
    Ref<TopBar> mTopBar;
    Ref<KSButton> mOptionsButton, mMessagesButton, mInviteButton; // the last two may be missing
    Ref<DisplayObject> mNewMessages;                              // marks the second
    Ref<MapOfferButton> mOfferButton;                             // none without an offer
};
