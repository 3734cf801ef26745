/*
 * Callouts are brought up by sending events to the manager of the top screen, and are then
 * followed frame by frame through a Game whose time moves only when told. What counts is which
 * callout is current, whether the view container takes touches, and what the profile remembers as
 * shown. Callout definitions are shared objects that several tests change in place; the end of
 * each Game resets them. The later tests go through combinations: many moments and mishaps for a
 * few callouts, then every callout of the table on several window sizes.
 */
#include "Game.h"

#include "framework/graphics/KSButton.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "metagame/profile/ProfileMossbud.h"
#include "scene/Quad.h"
#include "screens/callouts/CalloutConfig.h"
#include "screens/callouts/CalloutConfigManager.h"

#include <gtest/gtest.h>

namespace {

// A screen with one thing to point at, a button among it.
class GuidedView : public KSView {
public:
    using KSView::KSView;
    void initPostLoading() override
    {
        mLayerGame->addChild(create<Quad>(GameSettings::GAME_WIDTH, GameSettings::GAME_HEIGHT, 0x6B9A56));
        mTarget = mLayerHUD->addChild(create<KSButton>("TARGET", nullptr, ""));
        // The quad gives the button its 120 by 80 to be seen and touched.
        mTarget->addChild(create<Quad>(120, 80, 0xFFCB3F));
        mTarget->setPosition(sTargetPlace.x, sTargetPlace.y);
        mTarget->addEventListener(KSButton::TRIGGERED, Listener(this, &GuidedView::handleInputEvent));
    }
    // Any id other than NO_TARGET leads to the one button. A view without the button answers with
    // an empty target, just as if the callout had none.
    CalloutTarget getCalloutTarget(std::string_view targetId, int) override
    {
        return targetId == CalloutDefinition::NO_TARGET || !mTarget ? CalloutTarget() : CalloutTarget(mTarget);
    }

    // Static, because the view is made from its class when the screen opens and a test has no
    // other way to hand it a place. Set it before opening.
    static inline Point sTargetPlace{260, 300};
    Ref<KSButton> mTarget;
};

class Callouts : public testing::Test {
protected:
    // Returns when the screen stands still, so an event sent next meets a view that has loaded.
    // The definition is new each time and isn't in the table of screens.
    void open(const std::vector<std::string>& callouts)
    {
        const Ref<KSScreenDef> definition = Meadow::definition("GUIDED");
        definition->mViewClass = CLASS(GuidedView);
        definition->mCallouts = callouts;
        game.open(definition);
        game.rest();
    }
    // Asks for the top screen anew each time, so after another screen has opened this is another
    // manager.
    static CalloutManager& manager() { return *Game::top()->mCalloutManager; }
    static bool isTouchable() { return Game::top()->mViewContainer->touchable; }
    void tapAnywhere()
    {
        // This point lies outside the target, which begins at 260, 300 unless a test moves it.
        game.touch(PointerEvent::Phase::Began, {30, 30});
        game.touch(PointerEvent::Phase::Ended, {30, 30});
    }
    static bool wasShown(std::string_view id) { return ProfileMossbud::getInstance().calloutShown(id); }

    Game game;
};

} // namespace

TEST_F(Callouts, ComeOneAfterTheOtherAndOnceInAPlayersLife)
{
    // The id that no definition has must not keep the others from coming.
    open({"ID_CORE_WELCOME", "ID_CORE_FIRST_MATCH_PRE", "ID_UNKNOWN"});
    // One event fits both callouts: the first comes at once, the second waits in the queue until
    // the first has gone.
    manager().calloutEvent(CalloutConfig::EVENT_CORE_BOARD_READY);
    EXPECT_EQ(manager().getCurrentCalloutID(), "ID_CORE_WELCOME");
    EXPECT_FALSE(isTouchable());
    // The tap at frame 10 is too early and must be lost, not kept: 60 frames later the same
    // callout is still there.
    game.pass(10);
    tapAnywhere(); // while it comes in
    game.pass(60);
    EXPECT_TRUE(isTouchable());
    EXPECT_EQ(manager().getCurrentCalloutID(), "ID_CORE_WELCOME");
    tapAnywhere();
    EXPECT_FALSE(isTouchable());
    // Long enough for the first to leave and for the second to come in.
    game.pass(60);
    EXPECT_TRUE(wasShown("ID_CORE_WELCOME"));

    // Only what it points at can be touched, and only what it waits for closes it.
    EXPECT_EQ(manager().getCurrentCalloutID(), "ID_CORE_FIRST_MATCH_PRE");
    tapAnywhere();
    game.pass(60);
    EXPECT_EQ(manager().getCurrentCalloutID(), "ID_CORE_FIRST_MATCH_PRE");
    const auto screen = std::static_pointer_cast<Meadow>(Game::top());
    // The tap gets through to the button and the screen hears of it, but the callout stays until
    // its own event comes.
    game.tap(*static_cast<GuidedView&>(*screen->mView).mTarget);
    EXPECT_EQ(screen->pressed, std::vector<std::string>{"TARGET"});
    manager().calloutEvent(CalloutConfig::EVENT_CORE_MATCH_COMPLETE);
    // The second event finds the callout already on its way out and must not disturb that.
    manager().calloutEvent(CalloutConfig::EVENT_CORE_MATCH_COMPLETE);
    game.pass(60);
    EXPECT_FALSE(manager().calloutOnScreen());
    EXPECT_TRUE(isTouchable());

    // On the next screen only the one that always shows.
    open({"ID_CORE_WELCOME", "ID_CORE_FIRST_MATCH_PRE"});
    // The profile belongs to the Game and not to the screen, so ID_CORE_WELCOME is remembered as
    // shown and passed over.
    manager().calloutEvent(CalloutConfig::EVENT_CORE_BOARD_READY);
    EXPECT_EQ(manager().getCurrentCalloutID(), "ID_CORE_FIRST_MATCH_PRE");
}

TEST_F(Callouts, WaitForTheViewThatTheyPointInto)
{
    class EarlyScreen : public Meadow {
        // Sends the event while the screen is still loading, before there is a view that could be
        // asked for the target. The callout has to be kept until then.
        void initLoading() override { mCalloutManager->calloutEvent(CalloutConfig::EVENT_CORE_BOARD_READY); }
    };
    const Ref<KSScreenDef> definition = Meadow::definition("EARLY");
    definition->mClass = CLASS(EarlyScreen);
    definition->mViewClass = CLASS(GuidedView);
    definition->mCallouts = {"ID_CORE_FIRST_MATCH_PRE"};
    game.open(definition);
    game.rest();
    game.pass(60);
    ASSERT_EQ(manager().getCurrentCalloutID(), "ID_CORE_FIRST_MATCH_PRE");
    const auto screen = std::static_pointer_cast<Meadow>(Game::top());
    game.tap(*static_cast<GuidedView&>(*screen->mView).mTarget); // seen through the hole
    EXPECT_EQ(screen->pressed, std::vector<std::string>{"TARGET"});
}

TEST_F(Callouts, HoldTouchesBackAlsoWhenTheirScreenGetsTheFocus)
{
    open({"ID_CORE_FIRST_MATCH_PRE"});
    const Ref<KSScreen> guided = Game::top();
    game.open(Meadow::definition("ABOVE"));
    game.rest();
    // The way back has only begun when the event is sent, so the callout starts while its screen
    // is still arriving.
    ActionsManager::getInstance().handleAction(Actions::GOTO_PREVIOUS_POP_CURRENT);
    guided->mCalloutManager->calloutEvent(CalloutConfig::EVENT_CORE_BOARD_READY);
    // Stops at the very frame in which the screen has arrived. Getting the focus must not give
    // back the touches that the callout holds; they return only when it has come in.
    while (Game::top() != guided || guided->isTransitioning())
        game.pass();
    EXPECT_FALSE(isTouchable());
    game.pass(60);
    EXPECT_TRUE(isTouchable());
}

TEST_F(Callouts, WithoutATargetATapWillAlwaysDo)
{
    open({"ID_CORE_OIL_MATCH"});
    // From here on getCalloutTarget() answers with an empty target for every id.
    static_cast<GuidedView&>(*Game::top()->mView).mTarget = nullptr; // no match on the board
    manager().calloutEvent(CalloutConfig::EVENT_CORE_BOARD_READY);
    game.pass(60);
    tapAnywhere();
    game.pass(60);
    EXPECT_FALSE(manager().calloutOnScreen());
    EXPECT_TRUE(isTouchable());
}

TEST_F(Callouts, APausedScreenGoesOnWithTheCalloutsEnd)
{
    open({"ID_CORE_BLITZ_INTRO"});
    const Ref<KSScreen> screen = Game::top();
    manager().calloutEvent(CalloutConfig::EVENT_CORE_BLITZ);
    game.pass(100);
    // The screen counts its own frames, so a count that stands still over ten of them shows that
    // it is paused.
    const int frames = screen->mFrameCount;
    game.pass(10);
    EXPECT_EQ(screen->mFrameCount, frames);
    // Changes the definition while the callout is up. The screen must go on because it was paused,
    // whatever the definition says by now.
    CalloutConfig::getDef("ID_CORE_BLITZ_INTRO")->mPauseScreen = false; // a document comes
    tapAnywhere();
    game.pass(30);
    EXPECT_FALSE(manager().calloutOnScreen());
    EXPECT_GT(screen->mFrameCount, frames);

    // The way to another screen must not wait for it either.
    open({"ID_CORE_BLITZ_INTRO"});
    const Ref<CalloutDefinition> blitz = CalloutConfig::getDef("ID_CORE_BLITZ_INTRO");
    // The pause was switched off above, and the callout has been shown once already, so without
    // both of these it wouldn't come again or wouldn't pause.
    blitz->mPauseScreen = blitz->mAlwaysShow = true;
    manager().calloutEvent(CalloutConfig::EVENT_CORE_BLITZ);
    game.pass(100);
    // Without a paused screen the rest would prove nothing.
    ASSERT_TRUE(Game::top()->mPaused);
    game.open(ScreenData::ID_QUIT_APP_CONFIRM);
    game.rest();
    EXPECT_EQ(Game::top()->mDefinition->mId, ScreenData::ID_QUIT_APP_CONFIRM);
}

// Whatever happens to the screen, at whatever moment of a callout: no touch is lost for good, and nothing calls back.
TEST_F(Callouts, SurviveAllThatCanHappenToTheirScreen)
{
    // Each entry acts on whatever screen is on top when it is called, in the middle of a callout's
    // life. Those that open something wait until it stands.
    const std::pair<const char*, std::function<void()>> HAPPENS[] = {
        {"refresh", [] { Game::top()->refreshScreen(); }},
        {"another screen", [&] { game.open(ScreenData::ID_QUIT_APP_CONFIRM), game.rest(), game.back(); }},
        {"close", [&] { game.open("GUIDED_REPLACING"); }},
        {"error",
         [&] { game.open(ScreenData::ID_ERROR_POPUP_CATCHALL), game.rest(), game.top()->handleViewInput("NO"); }},
        {"suspend", [] { AppManager::getInstance().onSuspend(), AppManager::getInstance().onResume(); }},
        {"pause", [&] { Game::top()->pause(), game.pass(5), Game::top()->unpause(); }},
        {"removal", [] { manager().removeCallout(); }},
    };
    // Opened by its id, so it has to be in the table. It takes the place of the current screen,
    // which is how that one gets closed.
    const Ref<KSScreenDef> replacing = Meadow::definition("GUIDED_REPLACING");
    replacing->mRemoveCurrent = true;
    ScreenData::setDef(replacing->mId, replacing);
    for (const char* id : {"ID_CORE_WELCOME", "ID_CORE_MOVE_LIMIT", "ID_CORE_LEVEL_EGG_TYPE"})
        for (const auto& [name, happen] : HAPPENS)
            for (const int frame : {0, 1, 8, 17, 30, 70, 72, 80}) {
                // The frames are chosen around the callout's coming and going. The tap is made
                // before frame 70 passes, so 70 ends just short of it, 72 is two frames after it
                // and 80 ten.
                SCOPED_TRACE(std::string(id) + ", " + name + " at frame " + std::to_string(frame));
                // The same callouts come up dozens of times in one profile; without this only the
                // first round would show them.
                CalloutConfig::getDef(id)->mAlwaysShow = true;
                open({id});
                manager().calloutEvent(CalloutConfig::EVENT_CORE_BOARD_READY);
                for (int i = 0; i < frame; ++i) {
                    if (i == 70)
                        tapAnywhere();
                    game.pass();
                }
                happen();
                game.rest();
                if (Game::top()->mDefinition->mId.starts_with("ERROR"))
                    ActionsManager::getInstance().handleAction("GOTO_PREVIOUS_POP_CURRENT");
                // A callout that outlived the event, or came back after it, gets time to come in,
                // a tap and time to leave. Whatever is still held after that is held for good.
                game.pass(70);
                tapAnywhere();
                game.pass(70);
                EXPECT_TRUE(isTouchable());
                EXPECT_FALSE(Game::top()->mPaused);
                EXPECT_FALSE(manager().calloutOnScreen()) << manager().getCurrentCalloutID();
                // The next round starts with an empty stack, so nothing of this one can lie
                // beneath it.
                AppStateManager::getInstance().removeAllScreens();
            }
}

TEST_F(Callouts, DocumentsChangeWhatTheTableHas)
{
    // A value given as text becomes a number, and a field that no definition has is passed over.
    // So is a callout that the table doesn't know. The id stays as it was, or the lookup below
    // would fail.
    CalloutConfigManager::getInstance().onConfigLoaded(Value::Record{
        {"CONFIG_VERSION", 3},
        {"ID_NEW", Value::Record{{"mEvent", "X"}}},
        {"ID_CORE_WELCOME",
         Value::Record{{"mInputDelay", "250"}, {"mNothing", 1}, {"mId", "OTHER"}, {"mAllowBeQueued", false}}},
    });
    const Ref<CalloutDefinition> welcome = CalloutConfig::getDef("ID_CORE_WELCOME");
    ASSERT_TRUE(welcome);
    EXPECT_EQ(welcome->mInputDelay, 250);
    EXPECT_FALSE(welcome->mAllowBeQueued);
    // The number of rows is the same as before, so neither the version nor ID_NEW became a
    // callout.
    EXPECT_EQ(CalloutConfig::all().size(), 40u);
    EXPECT_FALSE(CalloutConfig::getDef("ID_NEW"));
}

// The strip never covers its target, and everything it says can be seen.
TEST(CalloutViews, FitOnEveryScreen)
{
    if (Game::assets().empty())
        GTEST_SKIP() << "build the target \"assets\" first";
    for (const auto& [width, height] : {std::pair(640, 960), {768, 960}, {640, 1136}}) {
        // A Game for each size. Its end resets the definitions, so what is overwritten below
        // doesn't reach the next size.
        Game game({.width = width, .height = height, .finished = true});
        int place = 0;
        for (const Ref<CalloutDefinition>& callout : CalloutConfig::all()) {
            SCOPED_TRACE(callout->mId);
            // The conditions are overwritten, so that one event brings up any row of the table.
            callout->mEvent = "NOW";
            callout->mShowAfterLevelIndex = 0;
            callout->mAppearOnLevelIndex = -1;
            // The target wanders over three columns and four rows. Place 7 is column 1, row 2, so
            // x is 230 and y is 560; after twelve the places repeat.
            GuidedView::sTargetPlace = {60.0 + 170 * (place % 3), 60.0 + 250 * (place / 3 % 4)};
            ++place;
            const Ref<KSScreenDef> definition = Meadow::definition("GUIDED");
            definition->mViewClass = CLASS(GuidedView);
            definition->mCallouts = {callout->mId};
            // Each screen replaces the one before, so the stack doesn't grow with the table.
            definition->mRemoveCurrent = true;
            game.open(definition);
            game.rest();
            CalloutManager& manager = *Game::top()->mCalloutManager;
            manager.calloutEvent("NOW");
            // Twenty frames of 100 ms are two seconds, and a twentieth of the delay is added to
            // each. A delay of 250 gives 112 ms a frame, 2240 in all, so the callout is in and its
            // delay is over.
            game.pass(20, 100 + static_cast<int>(callout->mInputDelay / 20));
            ASSERT_EQ(manager.getCurrentCalloutID(), callout->mId);
            game.look(callout->mId + "_" + std::to_string(width) + "x" + std::to_string(height));

            const auto& view = static_cast<const GuidedView&>(*Game::top()->mView);
            const auto shown = std::static_pointer_cast<Container>(view.mLayerFront->childAt(0));
            if (callout->mType == CalloutConfig::TYPE_CHARACTER_SPEECH)
                continue;
            // The part to measure is the first child in a strip without a click to continue, and
            // the second in the others.
            const int strip = callout->mType == CalloutConfig::TYPE_HORIZ_STRIP && !callout->mClickToContinue ? 0 : 1;
            const Rectangle area = shown->childAt(strip)->bounds(&view);
            // Bounds are in the view's own coordinates, whose zero lies sStageOffsetY below the
            // upper edge of the screen. So the visible part runs from minus the offset to the
            // height less the offset.
            EXPECT_GE(area.y, -GameSettings::sStageOffsetY);
            EXPECT_LE(area.bottom(), GameSettings::sGameHeightScreen - GameSettings::sStageOffsetY);
            const Rectangle target = view.mTarget->bounds(&view);
            if (callout->mTargetID != CalloutDefinition::NO_TARGET) {
                // Wholly above or wholly below; the edges may touch.
                EXPECT_TRUE(area.bottom() <= target.y || area.y >= target.bottom());
            }
        }
    }
}
