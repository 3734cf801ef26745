/*
 * Drives a real game through the hand-turned clock and interrupts it at chosen frames. The first
 * test opens a slow dialog over the base screen, lets something happen after a set number of
 * frames, waits for rest and checks which screen is left and that it takes touches. The second
 * keeps something under way while news is told on every frame, and counts when the screen hears
 * it. Both use one Game for all their cases, so each round has to bring the stack back to where it
 * began.
 */
#include "Game.h"

#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/ErrorHandler.h"
#include "scene/Quad.h"
#include "screens/callouts/CalloutConfig.h"
#include "screens/dialogs/MBScreenView.h"
#include "screens/dialogs/PopupDefinition.h"
#include "screens/dialogs/PopupScreen.h"

#include <gtest/gtest.h>

namespace {

class SlowPopup : public PopupScreen {
    void initLoading() override
    {
        // Returns true four times and false on the fifth call. The count lives in the closure, so
        // every dialog starts again from 5.
        mAssetLoader->addFunctionToLoader([left = 5]() mutable { return --left > 0; });
    }
};

class Reader : public Meadow {
public:
    void onNews() override { ++heard; }
    int heard = 0;
};

void closeTop() { ActionsManager::getInstance().handleAction(Actions::GOTO_PREVIOUS_POP_CURRENT); }

} // namespace

// At every moment of a dialog's life, from its loading to its end, something happens to it. In the end there is a
// screen that can be used, and it is the right one.
TEST(Life, NothingThatHappensInTheMiddleLeavesAScreenStuck)
{
    Game game;
    // The frame at which the dialog is told to close. The rounds go on to frame 87, so events also
    // fall into the closing and after it.
    constexpr int CLOSING = 50;
    const struct {
        const char* name;
        std::function<void()> happens;
        // The id expected on top: left when the event comes before the dialog is closed,
        // leftAfterClosing when it comes later.
        const char *left, *leftAfterClosing;
    } CASES[] = {
        {"refresh", [] { Game::top()->refreshScreen(); }, "SLOW", "MEADOW"},
        {"pause", [&] { Game::top()->pause(), game.pass(5), Game::top()->unpause(); }, "SLOW", "MEADOW"},
        {"suspend", [] { AppManager::getInstance().onSuspend(), AppManager::getInstance().onResume(); }, "SLOW",
         "MEADOW"},
        {"close", closeTop, "MEADOW", "MEADOW"},
        {"open", [&] { game.open(ScreenData::ID_NO_CONNECTION); }, "ID_NO_CONNECTION", "ID_NO_CONNECTION"},
        {"refresh and open", [&] { game.open(ScreenData::ID_NO_CONNECTION), Game::top()->refreshScreen(); },
         "ID_NO_CONNECTION", "ID_NO_CONNECTION"},
    };
    for (const auto& each : CASES)
        for (int frame = 0; frame < CLOSING + 40; frame += 3) {
            SCOPED_TRACE(std::string(each.name) + " at frame " + std::to_string(frame));
            const auto slow = create<PopupDefinition>("SLOW", 1, 1);
            slow->mClass = CLASS(SlowPopup);
            game.open(slow);
            for (int i = 0; i < frame; ++i) {
                // Closes before the frame passes: in the round of 51 frames the event meets a
                // dialog that has been closing for just one.
                if (i == CLOSING)
                    closeTop();
                game.pass();
            }
            each.happens();
            game.rest();
            game.rest();
            const Ref<KSScreen> top = Game::top();
            EXPECT_EQ(top->mDefinition->mId, frame > CLOSING ? each.leftAfterClosing : each.left);
            EXPECT_TRUE(top->mHasFocus && top->mIsOnScreen && top->mViewContainer->touchable);
            EXPECT_EQ(top->mView->y, 0);
            if (const auto* dialog = dynamic_cast<const KSScreenView*>(top->mView.get())) {
                // A refresh that built the dialog a second time without clearing it would show
                // here as more children.
                EXPECT_EQ(dialog->numChildren(), 6 + (dialog->mCloseBtn ? 1 : 0)); // layers, box, its front: once
                EXPECT_TRUE(dynamic_cast<const Control&>(*dialog->mButtons.begin()->second).isEnabled());
            }
            // The next round needs MEADOW on top again, whatever this one opened.
            while (Game::top()->mDefinition->mId != "MEADOW")
                closeTop(), game.rest();
        }
}

TEST(Life, NewsWaitsForTheEndOfWhatIsUnderWay)
{
    Game game;
    const auto touch = [&](PointerEvent::Phase phase) { game.touch(phase, {30, 30}); };
    const auto tap = [&] { touch(PointerEvent::Phase::Began), touch(PointerEvent::Phase::Ended); };
    const auto overlay = create<Quad>(1, 1);
    const struct {
        const char* name;
        std::function<void()> begin, end;
    } CASES[] = {
        {"a hint", [] { Game::top()->mCalloutManager->calloutEvent(CalloutConfig::EVENT_CORE_BOARD_READY); }, tap},
        {"an answer is awaited", [&] { Game::top()->addChild(overlay); }, [&] { overlay->removeFromParent(); }},
        {"a finger is down", [&] { touch(PointerEvent::Phase::Began); }, [&] { touch(PointerEvent::Phase::Ended); }},
        {"another screen", [&] { game.open(ScreenData::ID_NO_CONNECTION); }, closeTop},
        {"an error",
         [] {
             ErrorHandler::getInstance().handleError({{}, "", ScreenData::ID_ERROR_POPUP_CATCHALL});
         },
         [] { AppStateManager::getInstance().endError(ScreenData::ID_ERROR_POPUP_CATCHALL); }},
    };
    const Ref<KSScreenDef> definition = Meadow::definition("READER");
    definition->mClass = CLASS(Reader);
    definition->mCallouts = {"ID_CORE_WELCOME"};
    ActionsManager::getInstance().handleAction(Actions::APP_CAN_HANDLE_ERRORS);
    game.open(definition);
    game.rest();
    // Held here because in some cases another screen is on top while the reader is still being
    // asked.
    const auto reader = std::static_pointer_cast<Reader>(Game::top());
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.name);
        each.begin();
        for (int frame = 0; frame < 90; ++frame) {
            AppStateManager::getInstance().tellNews();
            game.pass();
        }
        EXPECT_EQ(reader->heard, 0);
        each.end();
        game.pass(90);
        // Ninety tellings come to a single call once the way is free. The exchange sets the count
        // back to 0 for the next case.
        EXPECT_EQ(std::exchange(reader->heard, 0), 1);
    }
}
