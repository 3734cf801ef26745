/*
 * Opens a dialog with a search field and a list of friends, made only for these tests, and looks
 * at where its box stands and what scrolls in it. The screen records the ids of what was pressed,
 * the view builds the content, and addFriends() joins both in a definition under the id "FRIENDS".
 * One test compares a long list with a short one. The other changes the window at several moments,
 * with and without a second dialog on top, and expects the box in the middle or out of sight.
 */
#include "Game.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/components/ControlCheckboxFactory.h"
#include "screens/components/ControlLabelFactory.h"
#include "screens/components/ControlTextInputFactory.h"
#include "screens/dialogs/MBScreen.h"
#include "screens/dialogs/MBScreenTransition.h"
#include "screens/dialogs/MBScreenView.h"

#include <gtest/gtest.h>

namespace {

// A dialog with all that a menu may hold: forty friends to choose from.
class FriendsScreen : public MBScreen {
public:
    std::string getTitleText() const override { return "Friends"; }
    std::vector<MenuButton> getButtons() const override
    {
        return {{"BACK", -1, Actions::GOTO_PREVIOUS_POP_CURRENT}, {"SEND", -1, std::string_view("SEND_TO_FRIENDS")}};
    }
    // The dialog's own handling comes first, then the id is noted, whether or not it had an
    // action.
    void handleViewInput(const std::string& id) override
    {
        MBScreen::handleViewInput(id);
        pressed.push_back(id);
    }
    std::vector<std::string> pressed;
};

class FriendRow : public KSItemRenderer {
    Ref<DisplayObject> createView(const Value& name) override
    {
        // The row's id is the friend's name; it is what the screen hears when the row is touched.
        mId = name.text();
        const auto row = create<LayoutGroup>(Layout{.kind = Layout::Row, .gap = 12, .padding = Insets::even(8)});
        row->addChild(ControlCheckboxFactory::createDefaultCheckbox());
        row->addChild(ControlLabelFactory::createDefaultLabel(name.text()));
        return row;
    }
};

class FriendsView : public MBScreenView {
public:
    // 608 leaves 16 on either side of a window 640 wide.
    explicit FriendsView(KSScreen& screen) : MBScreenView(screen) { mBoxWidth = 608; }

    void createMainImg() override
    {
        const auto rays = mBg->addChild(AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_BIGSUN_ID));
        rays->setPosition(104, 0);
        const auto star = mFront->addChild(AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_STAR_ID));
        star->setPosition(0, 300);

        search = ControlTextInputFactory::createDefaultTextInput("", "SEARCH");
        search->setWidth(450);
        // The search field is placed first and so stands above the list.
        place(search, *mMainSpriteScrollContainer);

        list = create<KSList>("FRIENDS", Layout{.kind = Layout::Column, .gap = 8}, [] { return create<FriendRow>(); });
        Value::List friends;
        for (int i = 0; i < count; ++i)
            friends.emplace_back("Friend " + std::to_string(i));
        list->setItems(friends);
        list->setWidth(contentWidth());
        place(list, *mMainSpriteScrollContainer);
        // Names the list as the part that gives way when the dialog would grow too high: it
        // scrolls in itself, and the box around it needs no scrolling.
        mLongPart = list;
    }
    // Measured in the screen's container and not in the view, so a box that has been moved out of
    // sight is seen to be there.
    Rectangle box() const { return mMainSpriteScrollContainer->bounds(mSceneScreen.mViewContainer.get()); }

    // Static, because the view is made from its class. Set it before the screen opens.
    static inline int count = 40;
    Ref<TextInput> search;
    Ref<KSList> list;
};

// Call it after the Game has been made: the end of the Game before empties the table of screens.
void addFriends()
{
    const auto definition = create<KSScreenDef>();
    definition->mId = "FRIENDS";
    definition->mClass = CLASS(FriendsScreen);
    definition->mViewClass = CLASS(FriendsView);
    definition->mTransitionManagerClass = CLASS(MBScreenTransition);
    definition->mCloseBtnId = "BACK";
    ScreenData::setDef("FRIENDS", definition);
}

// Throws when another screen is on top, so a test can't measure the wrong dialog unnoticed.
FriendsView& view() { return dynamic_cast<FriendsView&>(*Game::top()->mView); }

} // namespace

TEST(Dialogs, ALongListScrollsAndTheDialogAroundItStays)
{
    for (const auto& [friends, isLong] : {std::pair(40, true), {2, false}}) {
        // Works without pictures too; they are used only where they have been built.
        Game game({.finished = !Game::assets().empty()});
        FriendsView::count = friends;
        addFriends();
        game.open("FRIENDS");
        game.rest();
        const ScrollContainer& box = *view().mMainSpriteScrollContainer;
        EXPECT_EQ(box.width(), 608);
        EXPECT_LE(box.height(), KSScreenView::LARGEST_HEIGHT);
        EXPECT_EQ(box.scrollRoom().y, 0);
        // Forty rows are more than the box can hold, two aren't.
        EXPECT_EQ(view().list->scrollRoom().y > 0, isLong);
        // The list may shrink to fit, but not to nothing.
        EXPECT_GT(view().list->height(), 50);
        game.look("friends_" + std::to_string(friends));

        // The event bubbles from the row up to the list, which passes the row's id on to the
        // screen.
        view().list->childAt(0)->dispatchEventWith(ItemRenderer::TRIGGERED, true);
        EXPECT_EQ(std::static_pointer_cast<FriendsScreen>(Game::top())->pressed, std::vector<std::string>{"Friend 0"});
    }
}

// In the middle whatever happens, until it has gone: then out of sight.
TEST(Dialogs, StandWhereTheyBelongAfterEveryChangeOfTheWindow)
{
    FriendsView::count = 40;
    constexpr std::pair<int, int> SHAPES[] = {{640, 960}, {768, 960}, {640, 1136}, {1600, 900}};
    for (const auto& [width, height] : SHAPES)
        for (const int frame : {1, 12, 100}) // while it loads, comes, stands
            for (const bool isCovered : {false, true}) {
                SCOPED_TRACE(std::to_string(width) + " x " + std::to_string(height) + " after "
                             + std::to_string(frame));
                Game game;
                addFriends();
                game.open("FRIENDS");
                // Covered, the dialog must have arrived before the other one opens on top, so the
                // frames counted below belong to its leaving. Uncovered, they belong to its own
                // loading and coming.
                if (isCovered)
                    game.rest();
                // Kept here, since the top is another screen once the cover has opened.
                const Ref<KSScreen> screen = Game::top();
                if (isCovered)
                    game.open(ScreenData::ID_NO_CONNECTION);
                game.pass(frame);
                game.resize(width, height);
                game.rest();
                if (isCovered) {
                    const Rectangle away = dynamic_cast<FriendsView&>(*screen->mView).box();
                    // The right edge of what can be seen, in the game's coordinates, with one unit
                    // to spare for rounding. The box has to begin there or beyond, also when the
                    // window has become wider meanwhile.
                    EXPECT_GT(away.x, GameSettings::sGameWidthScreen - GameSettings::sStageOffsetX - 1);
                    ActionsManager::getInstance().handleAction(Actions::GOTO_PREVIOUS_POP_CURRENT);
                    game.rest();
                }
                ASSERT_EQ(Game::top()->mDefinition->mId, "FRIENDS");
                const Rectangle box = view().box();
                // The middle of the game's area is the same in every shape of window; the stage's
                // offset takes up the difference.
                EXPECT_NEAR(box.x + box.width / 2, GameSettings::GAME_WIDTH / 2, 1);
                EXPECT_NEAR(box.y + box.height / 2, GameSettings::GAME_HEIGHT / 2, 1);
                // The star lies in a layer of its own and has to move along with the box.
                EXPECT_EQ(view().mFront->x, view().mMainSpriteScrollContainer->x);
            }
}
