#include "Game.h"

#include "framework/assetSystem/TextIds.h"
#include "framework/game/Actions.h"
#include "framework/game/ActionsManager.h"
#include "framework/game/ScreenData.h"
#include "scene/Stage.h"
#include "screens/screens/mbscreen/MBScreenView.h"
#include "screens/screens/popups/error/ErrorPopupDefinition.h"

#include <gtest/gtest.h>

namespace {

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

MBScreenView& view() { return dynamic_cast<MBScreenView&>(*Game::top()->mView); }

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
    double above = frame.y;
    for (const DisplayObject* part : std::initializer_list<const DisplayObject*>{
             dialog.mTitleLabel.get(), dialog.mBodyLabel.get(), dialog.mButtonsGroup.get()}) {
        const Rectangle bounds = onCanvas(*part);
        if (bounds.height <= 0)
            continue;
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
    for (const auto& [width, height] : {std::pair(640, 960), {768, 960}, {640, 1136}}) {
        Game game({.width = width, .height = height, .drawn = true});
        for (const std::string_view id : POPUPS) {
            SCOPED_TRACE(id);
            game.open(id);
            game.rest();
            ASSERT_EQ(Game::top()->mDefinition->mId, id);
            expectFits();
            game.look(std::string(id) + "_" + std::to_string(width) + "x" + std::to_string(height));
            ActionsManager::getInstance().handleAction(Actions::GOTO_PREVIOUS_POP_CURRENT);
            game.rest();
        }
    }
}
