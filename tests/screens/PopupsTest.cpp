/*
 * Opens the game's message dialogs one after another, and checks their layout, what their buttons
 * send and how they take touches. The helpers look at whatever screen is on top, so a test opens a
 * dialog and usually lets it rest before it measures or presses. The first two tests walk through
 * POPUPS and return to the base screen after each dialog. The last one follows a single finger
 * closely, including touches that come while a dialog is still moving.
 */
#include "Game.h"

#include "framework/assets/TextIds.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/ScreenData.h"
#include "scene/Stage.h"
#include "screens/dialogs/ErrorPopupDefinition.h"
#include "screens/dialogs/MBScreenView.h"

#include <gtest/gtest.h>

namespace {

// The first two tests know only the dialogs named here, so a new one has to be added to be
// covered. Each must be a PopupDefinition, since the rows are cast to it unchecked.
constexpr std::string_view POPUPS[] = {
    ScreenData::ID_PAUSE_CONFIRM_RESTART,
    ScreenData::ID_PAUSE_CONFIRM_QUIT,
    ScreenData::ID_QUIT_APP_CONFIRM,
    ScreenData::ID_NOT_CONNECTED_TO_FACEBOOK,
    ScreenData::ID_NO_CONNECTION,
    ScreenData::ID_SHOP_PURCHASE_CANCELLED,
    ScreenData::ID_SHOP_PURCHASE_FAIL,
    ScreenData::ID_SEND_LIVES_FAIL,
    ScreenData::ID_IAP_RESTORE_COMPLETED,
    ScreenData::ID_IAP_RESTORE_FAILED,
    ScreenData::ID_LOGIN_CANCELLED,
    ScreenData::ID_LOGIN_FAIL,
    ScreenData::ID_FB_REQUEST_FAIL,
    ScreenData::ID_ERROR_POPUP_SERVER_MISMATCH,
    ScreenData::ID_ERROR_POPUP_SERVER,
    ScreenData::ID_ERROR_POPUP_SERVER_OUTOFDATE_CLIENT,
    ScreenData::ID_ERROR_POPUP_SERVER_SESSION_INVALID,
    ScreenData::ID_ERROR_POPUP_SERVER_ACCESS_TOKEN_INVALID,
    ScreenData::ID_ERROR_POPUP_SERVER_TIMEOUT,
    ScreenData::ID_ERROR_POPUP_CATCHALL,
    ScreenData::ID_ERROR_POPUP_UNABLE_TO_SAVE,
};

// Throws std::bad_cast when the screen on top has another kind of view. The reference belongs to
// that screen, so fetch it anew after opening or closing.
MBScreenView& view() { return dynamic_cast<MBScreenView&>(*Game::top()->mView); }

// Brings parts from different depths of the tree into the one coordinate system of the view, so
// that they can be compared.
Rectangle onCanvas(const DisplayObject& object) { return object.bounds(&view()); }

// Everything in the box, nothing on anything else, nothing to scroll.
void expectFits()
{
    const MBScreenView& dialog = view();
    const ScrollContainer& box = *dialog.mMainSpriteScrollContainer;
    EXPECT_EQ(box.scrollRoom().x, 0);
    EXPECT_EQ(box.scrollRoom().y, 0);
    const Rectangle frame = onCanvas(box);
    EXPECT_GE(frame.x, 0);
    EXPECT_LE(frame.right(), GameSettings::GAME_WIDTH);
    EXPECT_GE(frame.y, 0);
    EXPECT_LE(frame.bottom(), GameSettings::GAME_HEIGHT);
    // The lowest edge reached so far. Each part must start at or below it, which keeps title, body
    // and buttons in order and apart.
    double above = frame.y;
    for (const DisplayObject* part : std::initializer_list<const DisplayObject*>{
             dialog.mTitleLabel.get(), dialog.mBodyLabel.get(), dialog.mButtonsGroup.get()}) {
        const Rectangle bounds = onCanvas(*part);
        // An empty part takes no room, so it is neither checked nor moves the edge.
        if (bounds.height <= 0)
            continue;
        // A margin of 20 on both sides: in a box from 100 to 540 a part has to lie between 120 and
        // 520.
        EXPECT_GE(bounds.x, frame.x + 20);
        EXPECT_LE(bounds.right(), frame.right() - 20);
        EXPECT_GE(bounds.y, above);
        above = bounds.bottom();
    }
    EXPECT_LE(above, frame.bottom());
}

} // namespace

TEST(Popups, EveryTextFitsOnEveryScreen)
{
    if (Game::assets().empty())
        GTEST_SKIP() << "build the target \"assets\" first";
    // The first pair is spelled out because the list takes its type from it; bare braces have
    // none.
    for (const auto& [width, height] : {std::pair(640, 960), {768, 960}, {640, 1136}}) {
        Game game({.width = width, .height = height, .finished = true});
        for (const std::string_view id : POPUPS) {
            SCOPED_TRACE(id);
            game.open(id);
            game.rest();
            // Stops the test here, as measuring some other dialog would say nothing about this id.
            ASSERT_EQ(Game::top()->mDefinition->mId, id);
            expectFits();
            game.look(std::string(id) + "_" + std::to_string(width) + "x" + std::to_string(height));
            ActionsManager::getInstance().handleAction(Actions::GOTO_PREVIOUS_POP_CURRENT);
            game.rest();
        }
    }
}

TEST(Popups, EveryButtonRunsItsActions)
{
    Game game;
    const auto press = [&](std::string_view button) {
        game.actions.clear();
        const auto found = view().mButtons.find(std::string(button));
        // A button that isn't in mButtons is taken to be the close button, which the view keeps
        // apart.
        game.tap(found == view().mButtons.end() ? static_cast<DisplayObject&>(*view().mCloseBtn) : *found->second);
        // Taken before the dialog rests, so only what the tap itself sends is counted.
        const std::vector<std::string> sent = std::exchange(game.actions, {});
        game.rest();
        return sent;
    };
    const std::vector<std::string> closing = {std::string(Actions::GOTO_PREVIOUS_POP_CURRENT)};
    for (const std::string_view id : POPUPS) {
        SCOPED_TRACE(id);
        const auto row = std::static_pointer_cast<PopupDefinition>(ScreenData::getDef(id, true));
        const bool isError = std::dynamic_pointer_cast<ErrorPopupDefinition>(row) != nullptr;
        const std::vector<std::string> agreeing = {"FIRST", "SECOND"};
        const auto asked = AppStateManager::getConfirmDefinition(id, agreeing, "data", TextIds::ALL_CONTINUE);
        // The row itself stays as it was.
        EXPECT_NE(row->mButtonActions[PopupDefinition::BTN_ID_POPUP_YES], toValue(agreeing));
        for (const std::string& button : row->mButtonIds) {
            game.open(copyOf(*asked));
            game.rest();
            // The buttons of an error must send their actions even while the manager is told not
            // to handle any.
            if (isError)
                ActionsManager::getInstance().allowHandleActions(false);
            // The confirming button sends the caller's actions in place of the row's; every other
            // button keeps those of its row.
            std::vector<std::string> expected = agreeing;
            if (button != PopupDefinition::BTN_ID_POPUP_YES)
                fromValue(row->mButtonActions[button], expected, Convert::Strict);
            EXPECT_EQ(press(button), expected) << button;
            ActionsManager::getInstance().allowHandleActions(true);
            // Not every action closes the dialog. One that is still there is popped, so that the
            // next button starts from MEADOW.
            if (Game::top()->mDefinition->mId == id)
                ActionsManager::getInstance().handleAction(Actions::GOTO_PREVIOUS_POP_CURRENT);
            game.rest();
            EXPECT_EQ(Game::top()->mDefinition->mId, "MEADOW");
        }
        // Notices are tried only for rows that are no errors and have at most one button.
        if (isError || row->mButtonIds.size() > 1)
            continue;
        game.open(AppStateManager::getNotice(id));
        game.rest();
        EXPECT_EQ(press(PopupDefinition::BTN_ID_POPUP_YES), closing);
        EXPECT_EQ(Game::top()->mDefinition->mId, "MEADOW");
    }
}

TEST(Popups, AButtonAnswersAtOnceAndLetsGoOfAFingerThatLeaves)
{
    using Phase = PointerEvent::Phase;
    Game game;
    game.open(ScreenData::ID_QUIT_APP_CONFIRM);
    // Three frames are 51 milliseconds, so the dialog is still on its way in.
    game.pass(3);
    const auto& no = dynamic_cast<const PushButton&>(*view().mButtons.at("BTN_ID_POPUP_NO"));
    EXPECT_EQ(no.state(), PushButton::Up); // as it will be
    EXPECT_TRUE(game.back());              // taken, but nothing happens while the dialog comes in
    game.tap(*view().mCloseBtn);
    game.rest();
    ASSERT_EQ(Game::top()->mDefinition->mId, ScreenData::ID_QUIT_APP_CONFIRM);

    game.actions.clear();
    // Measured at rest, when places in the view agree with the canvas units a touch is given in.
    const Rectangle place = onCanvas(no);
    const Point inside = {place.x + 20, place.y + 20};
    game.touch(Phase::Began, inside);
    EXPECT_EQ(no.state(), PushButton::Down); // before the next frame
    // A finger may stray about 50 units before the button lets go: 49 beyond the left edge still
    // holds it, 51 doesn't.
    game.touch(Phase::Moved, {place.x - 49, inside.y});
    EXPECT_EQ(no.state(), PushButton::Down);
    game.touch(Phase::Moved, {place.x - 51, inside.y});
    EXPECT_EQ(no.state(), PushButton::Up);
    // Coming back doesn't take hold again, so lifting the finger inside sends nothing.
    game.touch(Phase::Moved, inside);
    game.touch(Phase::Ended, inside);
    EXPECT_TRUE(game.actions.empty());

    game.touch(Phase::Began, inside);
    game.touch(Phase::Ended, inside);
    EXPECT_EQ(game.actions.size(), 1u);
    EXPECT_TRUE(Game::top()->isTransitioning()); // within the same event
    // The dialog is already leaving, so a second tap must not send the action twice.
    game.tap(no);
    game.rest();
    EXPECT_EQ(game.actions.size(), 1u);
    EXPECT_EQ(Game::top()->mDefinition->mId, "MEADOW");

    game.open(ScreenData::ID_NO_CONNECTION); // the back key closes also what has no close button
    game.rest();
    game.back();
    game.rest();
    EXPECT_EQ(Game::top()->mDefinition->mId, "MEADOW");
}
