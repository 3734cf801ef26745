// What the views of all menus and pop-ups of the game have in common: a dialog on the game's background, which may have
// the player's counters above it and the friends' scores below.
#pragma once

#include "framework/stack/KSScreenView.h"
#include "screens/components/LeaderboardView.h"
#include "screens/components/TopBar.h"

class MBScreen;

class MBScreenView : public KSScreenView {
public:
    static constexpr std::uint32_t COLOR_INSET = 0x9C63C1; // of panels on the paper

    explicit MBScreenView(KSScreen& screen) : KSScreenView(screen) {}

    void initPreLoading(AssetLoaderBulk& loader) override; // what every menu shows; mostly it is there
    void initBg() override;
    void addGroup() override;

    // Views that want one make it in initPostLoading(). Counters that are forced show before their time.
    void createTopBar(bool touchable, const TopBar::Counters& always = {});
    virtual void highlightTopBar(); // in front of everything
    virtual void createLeaderboard();
    virtual void positionTopBar();
    virtual int getLeaderboardY() const;
    double getOffsetBelowTopBar() const; // for a dialog in the middle of what the top bar leaves free

    void update() override;
    void fitWindow() override;
    void positionObjectsToFinalPosition() override;
    CalloutTarget getCalloutTarget(std::string_view targetId, int cell) override;

    Ref<TopBar> mTopBar; // or none, as the next
    Ref<LeaderboardView> mLeaderboardView;

protected:
    // A coloured panel as wide as the dialog's content, for texts and pictures in a row or a column.
    Ref<LayoutGroup> makePanel(const Layout& layout, std::uint32_t color = COLOR_INSET) const;

    Ref<Label> makeTitleLabel(const std::string& text) const override;
    Ref<Label> makeBodyLabel(const std::string& text, double wrapWidth) const override;
    Ref<DisplayObject> makeButton(const std::string& buttonId, const std::string& text) const override;
    Ref<DisplayObject> makeNegativeButton(const std::string& buttonId, const std::string& text) const override;

    MBScreen& screen() const;
};
