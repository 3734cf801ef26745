// Before a level the player feeds the pet that comes along: each press gives it some of his food, and it grows. When he
// goes on the pet leaves for the board.
#pragma once

#include "screens/dialogs/MBScreen.h"
#include "screens/pets/FeedScreenDef.h"

class FeedScreenView;

class FeedScreen : public MBScreen {
public:
    static constexpr std::string_view BTN_ID_FEED_SCREEN_FEED = "BTN_ID_FEED_SCREEN_FEED";
    static constexpr std::string_view BTN_ID_FEED_SCREEN_CONTINUE = "BTN_ID_FEED_SCREEN_CONTINUE";

    void setDefinition(const Ref<KSScreenDef>& definition) override;
    std::vector<MenuButton> getButtons() const override;
    std::string getButtonText(const std::string& buttonId) const override;
    void handleTouch(TouchEvent& event) override;
    void focusReceived() override;
    void focusLost() override;
    void onCalloutComplete(const std::string& calloutId) override;
    void onNews() override { refreshScreen(); }
    bool isBusy() const override { return mIsLevellingUp || MBScreen::isBusy(); }

    // The pet.
    std::string getPetFamilyId() const;
    std::string getPetLvlText() const;
    std::string getActivateText() const; // what charges its power
    int getPetProgress() const;          // food eaten on its level, as the next
    int getPetGoal() const;
    bool isPetMaxedOut() const;

    int getFeedAmount() const;                          // that a press gives
    int getMaxRemainingFeedAmount(int btnAmount) const; // the last one before the end gives only what is missing
    bool hasEnoughFoodToFeedPet() const;
    bool hasEnoughFoodForLevel() const; // to reach the next one

    // Its view calls these.
    void onLevelupComplete();
    void onEvolveComplete();        // shows what the pet can do now
    void onTransitionOffComplete(); // the pet has left

private:
    void feed();
    void feedPet();
    void goOn();
    bool canFeed() const;
    FeedScreenView& view() const;

    bool mIsLevellingUp = false;
    bool mIsPetChosen = false;
};
