// Shows a level: the board, the HUD around it, and the banners that slide over both.
#pragma once

#include "framework/stack/KSView.h"
#include "game/autotest/AutoTest.h"
#include "game/editor/Editor.h"
#include "game/hud/MossbudHudController.h"
#include "game/view/Board.h"

class CoreGameScreen;

class CoreGameView : public KSView {
public:
    explicit CoreGameView(KSScreen& screen);

    void initPreLoading(AssetLoaderBulk& loader) override;
    void initPostLoading() override;

    void update() override;
    void fitWindow() override;
    void handleTouch(TouchEvent& event) override { mBoard->handleTouch(event); }
    CalloutTarget getCalloutTarget(std::string_view targetId, int cell) override;

    void showObjectiveBanner(const Callback<>& onComplete);
    void startNextObjective(); // on the board as it is
    void showBlitzBanner(const std::string& title, const std::string& subtitle, const Callback<>& onComplete);

    // The automatic player; nobody else needs to wait for anything then.
    void initAutoTest(bool enable = true);

    // There from the end of loading on.
    Ref<Board> mBoard;
    std::unique_ptr<Editor> mEditor;
    std::unique_ptr<AutoTest> mAutoTest; // none plays
    Ref<MossbudHudController> mHud;

protected:
    void onDispose() override;

private:
    void initHud();
    double bannerTimes() const;

    CoreGameScreen& mGame;
};
