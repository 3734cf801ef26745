/*
 * Drives the stack of screens on a manual clock in a silent window and checks that, whatever the
 * order of requests, the stack, the stage and the input state agree in the end. Tests write
 * requests as short texts; play turns them into actions that ActionsManager hands to
 * AppStateManager, and pass moves the clock and steps the window, which lets loading and
 * transitions go on. The fixture registers a row in ScreenData for each kind of screen. Managers
 * and rows are global, so tests with many cases call close and then open between them.
 */
#include "framework/graphics/KSButton.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/SceneManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ErrorHandler.h"
#include "framework/stack/ScreenData.h"
#include "framework/stack/VertSlideTransition.h"
#include "platform/KeyCodeUtils.h"
#include "scene/Quad.h"

#include <gtest/gtest.h>
#include <random>

namespace {

// The manager is looked up on each call, because open replaces it for every case.
void send(std::string_view action, const Value& data = {}) { ActionsManager::getInstance().handleAction(action, data); }

// Loads for as many frames as its data says, and notes what happens to it.
class PlainScreen : public KSScreen {
public:
    void initLoading() override
    {
        // With 4 as data the function returns true three times and false on the fourth call, which
        // ends the loading. With 0 nothing is added. The count lives in the lambda, so each
        // opening counts afresh.
        if (const int frames = mDefinition->mData.integer())
            mAssetLoader->addFunctionToLoader([left = frames]() mutable { return --left > 0; });
    }
    void startAnimating() override { ++started; }
    void handleViewInput(const std::string& buttonId) override { pressed.push_back(buttonId); }
    void update() override
    {
        KSScreen::update();
        ++updates;
    }

    // At rest, expectAtRest wants started to be exactly 1 and, for the screen in front, updates to
    // be above 0.
    int started = 0, updates = 0;
    std::vector<std::string> pressed;
};

// Opens another screen while it closes.
class ClosingScreen : public PlainScreen {
    // The request arrives while the stack is still busy closing this screen, and must not be lost:
    // "closing ... clear" leaves "clear A".
    void preDispose() override { send("A"); }
};

// The exception leaves through window->step and so reaches whoever called pass.
class BrokenScreen : public PlainScreen {
    void postOnLoadingComplete() override { throw std::runtime_error("no view"); }
};

class ScreenStackTest : public testing::Test {
protected:
    // The work is in open and close rather than here, so that a test can start anew between its
    // cases.
    ScreenStackTest() { open(); }
    ~ScreenStackTest() override { close(); }

    void open()
    {
        window = Window::open({.kind = Window::Options::Kind::Silent, .clock = &clock});
        ActionsManager::use(std::make_shared<ActionsManager>(clock));
        SceneManager::getInstance().setWindow(window);
        AppManager::getInstance().init(window);
        SceneManager::getInstance().init(Callback<>());
        AppStateManager::use(std::make_shared<AppStateManager>());
        // stack() gives a reference, but the handler is passed as a shared pointer.
        // shared_from_this needs an object that a shared pointer already owns, which is why the
        // manager is made with make_shared above.
        ActionsManager::getInstance().addActionHandler(
            std::static_pointer_cast<AppStateManager>(stack().shared_from_this()));
        SceneManager::getInstance().getSceneStage()->addChild(stack().getMainSprite());

        const ClassOf<KSScreen> plain = CLASS(PlainScreen);
        row("A", plain);
        // The only row here with a sliding transition; ACoveredScreenComesBackAsItWas relies on it
        // to see the view move out and back.
        row("B", plain)->mTransitionManagerClass = CLASS(VertSlideTransition);
        // The 4 is the number of loading frames that PlainScreen::initLoading reads. It leaves
        // time for requests to arrive in the middle of loading.
        row("slow", plain)->mData = 4;
        // Takes the place of the screen in front only: "A ... B ... replace" leaves "A replace",
        // while the row "clear" leaves nothing but itself.
        row("replace", plain)->mRemoveCurrent = true;
        row("clear", plain)->mRemoveAll = true;
        row("error", plain)->mSkipPrevScreenTransitionOff = true;
        // Such a screen is neither replaced nor closed by a plain "<": "A ... fixed ... <" leaves
        // "A fixed".
        row("fixed", plain)->mDisableTransition = true;
        row("closing", CLASS(ClosingScreen));
        row("broken", CLASS(BrokenScreen));
    }
    void close()
    {
        Singletons::clear();
        ScreenData::clear();
    }

    // Callers set further fields on the returned definition after it has been registered, so the
    // table must hold this very object and not a copy.
    static Ref<KSScreenDef> row(const std::string& id, ClassOf<KSScreen> screen)
    {
        const auto definition = create<KSScreenDef>();
        definition->mId = id;
        definition->mClass = screen;
        ScreenData::setDef(id, definition);
        return definition;
    }
    static AppStateManager& stack() { return AppStateManager::getInstance(); }
    // Goes from the bottom of the stack to the front, in the form that the expected texts of the
    // cases use.
    static std::string ids()
    {
        std::string all;
        for (const Ref<KSScreen>& screen : stack().screens())
            all += (all.empty() ? "" : " ") + screen->mDefinition->mId;
        return all;
    }
    void pass(int frames = 1, int milliseconds = 17)
    {
        while (frames-- > 0) {
            // The clock stands still by itself, so it is moved before the step; the step then sees
            // the time that has passed.
            clock.advance(milliseconds);
            window->step();
        }
    }
    // A screen's id opens it, "<" closes the current one and "<A" the one of that id, "|" lets a frame pass and "..."
    // all come to rest. "!" is an error, and "ok" the press on its pop-up's button.
    void play(const std::string& steps)
    {
        std::istringstream words(steps);
        // The exact words "<" and "<<" must be tried before the general "<" with an id, or "<<"
        // would ask to close a screen called "<". "<<" asks for the previous screen and, unlike
        // "<", makes it anew.
        for (std::string word; words >> word;)
            if (word == "<")
                send(Actions::GOTO_PREVIOUS_POP_CURRENT);
            else if (word == "<<")
                send(Actions::GOTO_PREVIOUS);
            else if (word.starts_with("<"))
                send(Actions::GOTO_PREVIOUS_POP_CURRENT, word.substr(1));
            else if (word == "!")
                ErrorHandler::getInstance().handleError({std::nullopt, "", "error"});
            else if (word == "ok") {
                // Two things end an error: the first call takes the stack out of its error state,
                // and the second closes the pop-up itself.
                stack().comeOutOfErrorState();
                send(Actions::GOTO_PREVIOUS_POP_CURRENT);
            } else if (word == "|")
                pass();
            else if (word == "...")
                pass(100, 50);
            else
                send(Actions::GOTO_SCREEN_DEFINITION, ScreenData::getDef(word));
    }

    // What is on the stage is the stack, everything is at rest, and the player can use what is in front.
    static void expectAtRest()
    {
        const auto& screens = stack().screens();
        // The code below needs a last screen and one child for each screen, so these two checks
        // end the function on failure. They don't end the calling test, which has to ask
        // HasFailure itself.
        ASSERT_FALSE(screens.empty());
        ASSERT_EQ(stack().getMainSprite()->numChildren(), static_cast<int>(screens.size()));
        for (std::size_t i = 0; i < screens.size(); ++i) {
            // The order counts too: the screen in front must be the last child, which is drawn
            // over the others.
            EXPECT_EQ(stack().getMainSprite()->childAt(static_cast<int>(i)), screens[i]->mViewContainer);
            EXPECT_FALSE(screens[i]->mLoading || screens[i]->isTransitioning() || screens[i]->isDisposed());
            // The cast holds because each class that the fixture registers derives from
            // PlainScreen. Exactly 1 means that a screen which was covered and uncovered isn't
            // started again.
            EXPECT_EQ(static_cast<const PlainScreen&>(*screens[i]).started, 1);
        }
        const KSScreen& top = *screens.back();
        EXPECT_TRUE(top.mHasFocus && top.mViewContainer->touchable && top.mIsOnScreen);
        EXPECT_GT(static_cast<const PlainScreen&>(top).updates, 0);
    }

    ManualClock clock;
    Ref<Window> window;
};

} // namespace

TEST_F(ScreenStackTest, EveryOrderOfRequestsLeavesTheStackThatIsOnTheStage)
{
    // The steps are in the language of play, and left is what ids gives when all is at rest. In
    // "slow | clear | replace | B", clear removes slow, replace takes the place of clear, and B
    // opens over it, so "replace B" is left.
    struct {
        std::string steps, left;
    } const CASES[] = {
        {"A", "A"},
        {"A B", "A B"},
        {"A ... B | <", "A"},
        {"A ... B ... <", "A"},
        {"A ... <", "A"}, // there would be nothing left to see
        {"A ... B ... < <", "A"},
        {"A ... replace", "replace"},
        {"A ... B ... replace", "A replace"},
        {"A ... B ... clear", "clear"},
        {"A ... B ... <<", "A A"}, // made anew, in place of the current one
        // Two in one frame: the second waits for the first.
        {"A ... B slow", "A B slow"},
        {"A ... clear B", "clear B"},
        {"A ... replace <", "replace"},
        {"A ... B ... < replace", "replace"},
        // During loading and transitions.
        {"slow | B", "slow B"},
        {"slow | clear | replace | B", "replace B"},
        {"A ... B | | | slow | | <", "A B"},
        {"A ... B ... < | | B", "A B"},
        // Errors open over whatever happens, and stay in front of what comes by a transition.
        {"error", "error"},
        {"A ... error", "A error"},
        {"A ... B ... clear | error", "clear error"},
        {"A ... B ... slow | error", "A B slow error"},
        {"A ... B ... slow | error ... <", "A B slow"},
        {"slow | error", "slow error"},
        {"A ... error error ... < <", "A"},
        {"A ... error ... clear", "clear"},
        // By its id, wherever it is; one that has gone already takes nobody with it.
        {"A ... B ... slow ... <B", "A slow"},
        {"A ... B ... <slow", "A B"},
        {"A ... B | <B", "A"},
        // Those that stay where they are.
        {"fixed ... replace", "fixed replace"},
        {"A ... fixed ... <", "A fixed"},
        // From inside a closing screen's own work.
        {"closing ... clear", "clear A"},
        {"A ... closing ... replace", "A replace A"},
        {"A ... closing ... <", "A A"},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.steps);
        // The added "..." lets 100 frames of 50 milliseconds pass, 5 seconds in all, for queued
        // requests and transitions to finish.
        play(each.steps + " ...");
        EXPECT_EQ(ids(), each.left);
        expectAtRest();
        close();
        open();
    }
}

TEST_F(ScreenStackTest, AnyThousandRequestsLeaveAScreenToUse)
{
    // The pause stands here twice, so about one step in six lets a frame pass. The other requests
    // pile up within a frame.
    constexpr std::array STEPS = {"A",     "B",       "slow", "replace", "clear", "error",
                                  "fixed", "closing", "<",    "<<",      "|",     "|"};
    // A fixed seed repeats the same games on each run. The standard lays down the numbers of this
    // generator, and the plain remainder below keeps a library's own distributions out of it.
    std::minstd_rand random(7);
    for (int game = 0; game < 200; ++game) {
        std::string steps = "A";
        for (int i = 0; i < 10; ++i)
            steps.append(" ").append(STEPS[random() % STEPS.size()]);
        // The text that a failure shows can be given to play as it is, to repeat that one game.
        SCOPED_TRACE(steps);
        play(steps + " ...");
        expectAtRest();
        // This also catches an ASSERT that ended expectAtRest early. Going on would only bury the
        // first failing game under later ones.
        if (HasFailure())
            return;
        close();
        open();
    }
}

TEST_F(ScreenStackTest, AnErrorAtAnyMomentLiesOnTopUntilItsButtonIsPressed)
{
    // The row "error" is left out, since errors come by "!" here and may also come more than once
    // in a game.
    constexpr std::array STEPS = {"A", "B",  "slow", "replace", "clear", "fixed", "closing",
                                  "<", "<B", "<<",   "!",       "|",     "|"};
    std::minstd_rand random(11);
    // Each step brings its own leading space, so the pieces can be joined to other steps without a
    // separator.
    const auto anySteps = [&](int number) {
        std::string steps;
        while (number-- > 0)
            steps.append(" ").append(STEPS[random() % STEPS.size()]);
        return steps;
    };
    for (int game = 0; game < 1000; ++game) {
        // Needed in every game, because open has installed a new AppStateManager.
        stack().setCanHandleErrors();
        const std::string steps = "A" + anySteps(6) + " !" + anySteps(4) + " ...";
        SCOPED_TRACE(steps);
        play(steps);
        EXPECT_EQ(stack().getCurrentScreen()->mDefinition->mId, "error");
        expectAtRest();
        // One press must be enough, even if the random steps raised further errors besides the one
        // that is always there.
        play("ok ...");
        EXPECT_FALSE(stack().isInErrorState());
        EXPECT_NE(stack().getCurrentScreen()->mDefinition->mId, "error");
        expectAtRest();
        if (HasFailure())
            return;
        close();
        open();
    }
}

TEST_F(ScreenStackTest, ACoveredScreenComesBackAsItWas)
{
    play("B ...");
    const Ref<KSScreen> below = stack().getCurrentScreen();
    // The quad reaches down to 500 + 200 = 700, so the view has to move up by 700 to be out of
    // sight. That is the -700 expected below.
    below->mView->addChild(create<Quad>(100, 200))->y = 500;
    play("A ...");
    EXPECT_FALSE(below->mHasFocus || below->mViewContainer->touchable || below->mIsOnScreen);
    EXPECT_NEAR(below->mView->y, -700, 1e-6);
    play("< ...");
    EXPECT_TRUE(below->mHasFocus && below->mViewContainer->touchable && below->mIsOnScreen);
    EXPECT_EQ(below->mView->y, 0);
    // The text is made of class names and not of ids, so B and A both appear as PlainScreen.
    EXPECT_EQ(stack().getPreviousScreenData()->mLastThreeScreens, "PlainScreen_PlainScreen");
}

TEST_F(ScreenStackTest, AScreenThatLoadsDoesntDarkenTheOneBeneath)
{
    play("A ... slow");
    // Three frames are fewer than the 4 that slow needs, so it is still loading when its layer is
    // looked at.
    pass(3);
    const Ref<KSScreen> loading = stack().getCurrentScreen();
    ASSERT_TRUE(loading->mLoading);
    EXPECT_FALSE(loading->mView->mAlphaLayer->visible);
    play("...");
    EXPECT_TRUE(loading->mView->mAlphaLayer->visible);
}

TEST_F(ScreenStackTest, AScreenMayBeRefreshedOrPausedAtAnyMoment)
{
    const struct {
        // The steps in after follow the refresh or the pause. Only the last case has any: it
        // closes slow again, to see that A comes back.
        std::string before, after, left;
    } CASES[] = {
        {"A ... B ...", "", "A B"},       {"A ... B ... < | |", "", "A"}, // while it leaves for good
        {"B ... A | |", "", "B A"},                                       // while it makes room
        {"slow | |", "", "slow"},                                         // while it loads
        {"A ... slow | | | |", "<", "A"},                                 // while it comes
    };
    for (const auto& each : CASES)
        for (const bool refresh : {true, false}) {
            SCOPED_TRACE(each.before);
            play(each.before);
            // Held by a Ref, because the screen may be on its way out and leave the stack while
            // the test still uses it.
            const Ref<KSScreen> screen = stack().getCurrentScreen();
            refresh ? screen->refreshScreen() : screen->pause();
            play(each.after + " ...");
            EXPECT_EQ(ids(), each.left);
            close();
            open();
        }

    // A covered screen stays out of sight, and comes back.
    play("B ... A ...");
    // The front of the list is the bottom of the stack: this is B, with A lying over it.
    const Ref<KSScreen> covered = stack().screens().front();
    covered->refreshScreen();
    EXPECT_FALSE(covered->mViewContainer->touchable || covered->mIsOnScreen);
    play("< ...");
    EXPECT_EQ(covered->mView->y, 0);
    EXPECT_TRUE(covered->mViewContainer->touchable && covered->mIsOnScreen);

    // The application's clocks don't stop with a screen that is gone.
    covered->pause();
    // This removes the paused screen without resuming it, so a pause that had reached the shared
    // juggler would stay there.
    play("clear ...");
    EXPECT_FALSE(AppManager::getInstance().getJuggler().isPaused());
}

TEST_F(ScreenStackTest, TheBackKeyStandsForAButtonWhileNothingMoves)
{
    row("back", CLASS(PlainScreen))->mBackButtonId = "BTN_ID_BACK";
    row("back", CLASS(PlainScreen))->mBackButtonId = "BTN_ID_BACK";
    play("A ... back |");
    // Tells whether the key was taken. An event whose default isn't prevented is left to the
    // platform.
    const auto back = [&] {
        KeyboardEvent key(KeyboardEvent::KEY_DOWN, 0, KeyCodeUtils::BACK);
        window->dispatchEvent(key);
        return key.defaultPrevented;
    };
    EXPECT_TRUE(back()); // during a transition it does nothing
    pass(10);
    const auto top = std::static_pointer_cast<PlainScreen>(stack().getCurrentScreen());
    // The press during the transition was swallowed, not saved up for when the screen is at rest.
    EXPECT_TRUE(top->pressed.empty());
    EXPECT_TRUE(back());
    EXPECT_EQ(top->pressed, std::vector<std::string>{"BTN_ID_BACK"});
    const auto button = create<KSButton>("BTN_ID_PLAY", nullptr);
    top->mView->addChild(button);
    top->mView->handleInput(button.get());
    // The view isn't a button and has no button's id, so the screen is told TARGET_NOT_FOUND
    // instead.
    top->mView->handleInput(top->mView.get());
    EXPECT_EQ(top->pressed, (std::vector<std::string>{"BTN_ID_BACK", "BTN_ID_PLAY", "TARGET_NOT_FOUND"}));
    stack().removeAllScreens();
    // With no screen left nobody takes the key, and its default action goes ahead.
    EXPECT_FALSE(back());
}

TEST_F(ScreenStackTest, AScreenThatBreaksWhileItOpensBlocksNoOther)
{
    play("A ... broken");
    EXPECT_THROW(pass(3), std::runtime_error);
    // The exception cut the loop in pass short. These frames must run without another one, so the
    // broken screen isn't tried again.
    pass(10);
    play("error ...");
    EXPECT_EQ(ids(), "A error");
    play("clear ...");
    EXPECT_EQ(ids(), "clear");
    // The broken screen must not stay noted as the one that loads, although its loading never came
    // to a proper end.
    EXPECT_EQ(KSScreen::screenLoading(), nullptr);
}

TEST_F(ScreenStackTest, ADefinitionIsCopiedWithItsListsAndSharesItsData)
{
    // With true this is the row itself; without it, as play asks for it, a copy.
    const Ref<KSScreenDef> row = ScreenData::getDef("A", true);
    row->mCallouts = {"ID_ONE"};
    row->mData = Value::Record{{"a", 1}};
    const Ref<KSScreenDef> copy = ScreenData::getDef("A");
    copy->mCallouts.push_back("ID_TWO");
    // The record is shared between the copies, so the row sees the 2 as well. The list of callouts
    // and plain fields such as mAlphaBg belong to each copy alone.
    copy->mData.set("a", 2);
    copy->mAlphaBg = 0.5;
    EXPECT_EQ(row->mCallouts.size(), 1u);
    EXPECT_EQ(row->mData["a"].integer(), 2);
    EXPECT_EQ(row->mAlphaBg, 0);
    EXPECT_EQ(copy->mClass, row->mClass);
}
