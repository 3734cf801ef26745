// The card of a friend: name, best score, portrait, pet, and place with a crown for the first three. The last card
// invites more friends.
#pragma once

#include "metagame/friends/LeaderboardEntry.h"
#include "scene/controls/Label.h"

class LeaderboardEntryView : public Control {
public:
    static constexpr double WIDTH = 138, HEIGHT = 144;

    explicit LeaderboardEntryView(Ref<LeaderboardEntry> entry) : mEntry(std::move(entry)) {}
    void init() override;

private:
    void addInvitation();
    void addScore();
    void addPortrait();
    void addPosition();
    void addPet();
    void addImage(int imageId, double x, double y);
    Ref<Label> addLine(const std::string& text, double y);

    const Ref<LeaderboardEntry> mEntry;
};
