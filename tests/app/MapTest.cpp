/*
 * Drives the map screen from outside, by touches, keys and screen actions, and checks which screen
 * ends up on top and where the background stands. Progress comes first: win() feeds results to
 * LevelController or a test sets the highest level, and then openMap() goes to the map, with a
 * level or gate to walk to if one is named. From there map() and placeOf() reach into the screen
 * to find a button, and tap() or touch() sends events through the window. Waits are counted in
 * frames, so the numbers given to pass() are part of what is tested.
 */
#include "Game.h"

#include "framework/shell/Actions.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "platform/KeyCodeUtils.h"
#include "platform/KeyboardEvent.h"
#include "screens/map/MapBackground.h"
#include "screens/map/MapScreen.h"
#include "screens/map/MapScreenConfig.h"
#include "screens/map/MapScreenView.h"

namespace {

class Map : public Game {
protected:
    Map() { start(); }

    // Reports finished levels without playing them, firstLevel and lastLevel included. The score
    // is exactly the tier for the wanted stars: 3 stars read tiers[2], 1 star reads tiers[0]. So
    // stars has to lie between 1 and the number of tiers, as 0 would wrap round to a huge index.
    static void win(int firstLevel, int lastLevel, int stars)
    {
        for (int level = firstLevel; level <= lastLevel; ++level) {
            const auto end = create<EndGameData>();
            end->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
            end->mLevelId = ObjectivesConfig::levelId(level);
            const auto& tiers = ObjectivesConfig::getInstance().getObjectives(end->mLevelId)->getScoreTiers();
            end->mScore = tiers[static_cast<std::size_t>(stars) - 1];
            LevelController::getInstance().levelComplete(end->mLevelId, end);
        }
    }

    void openMap(const std::string& autoStart = {})
    {
        const auto definition = std::static_pointer_cast<MapScreenDefinition>(ScreenData::getDef(ScreenData::ID_MAP));
        // Written on every call, also with an empty string, so that a walk asked for by an earlier
        // openMap() isn't left in the definition.
        definition->mAutoStartLevelOrGate = autoStart;
        ActionsManager::getInstance().handleAction(Actions::GOTO_SCREEN_DEFINITION, definition);
        pass(10);
    }
    // Null while another screen is the current one.
    static Ref<MapScreen> map() { return std::dynamic_pointer_cast<MapScreen>(stack().getCurrentScreen()); }

    // The middle of a button, in the window.
    static Point placeOf(const std::string& id)
    {
        // The map must be the current screen and must have this button, for neither pointer is
        // checked.
        const Rectangle area = findButton(*map()->mView, id)->bounds(nullptr);
        return {area.x + area.width / 2, area.y + area.height / 2};
    }
    // Searches depth first: a child is compared before its own children are looked through, and
    // the first match wins. Null when no button in the tree has the id.
    static DisplayObject* findButton(Container& container, const std::string& id)
    {
        for (const Ref<DisplayObject>& child : container.children()) {
            if (const auto* button = dynamic_cast<const KSButton*>(child.get()); button && button->getId() == id)
                return child.get();
            if (auto* inner = dynamic_cast<Container*>(child.get()))
                if (DisplayObject* found = findButton(*inner, id))
                    return found;
        }
        return nullptr;
    }
    void touch(PointerEvent::Phase phase, Point where, int finger = 0)
    {
        PointerEvent event(finger, phase, where.x, where.y);
        window->dispatchEvent(event);
        pass(1);
    }
    void tap(Point where)
    {
        touch(PointerEvent::Phase::Began, where);
        pass(5);
        touch(PointerEvent::Phase::Ended, where);
        pass(30);
    }

    static ProfileMossbud& profile() { return ProfileMossbud::getInstance(); }
};

} // namespace

TEST_F(Map, ATapStartsAnOpenLevel)
{
    // Two wins leave level 4 out of reach, while level 2 has been won and may be played again.
    win(1, 2, 3);
    openMap();
    ASSERT_TRUE(map());
    tap(placeOf("ID_LEVEL_4")); // locked
    EXPECT_EQ(top(), ScreenData::ID_MAP);
    tap(placeOf("ID_LEVEL_2"));
    EXPECT_EQ(top(), ScreenData::ID_PREGAME);
}

TEST_F(Map, TheWalkLeadsIntoTheNextLevel)
{
    win(1, 1, 1);
    openMap("ID_LEVEL_2");
    tap(placeOf("ID_LEVEL_1"));
    EXPECT_EQ(top(), ScreenData::ID_MAP); // nothing else can begin meanwhile
    KeyboardEvent back(KeyboardEvent::KEY_DOWN, 0, KeyCodeUtils::BACK);
    window->dispatchEvent(back);
    pass(30);
    EXPECT_EQ(top(), ScreenData::ID_MAP);
    // 77 frames have gone by since the map was asked for: 10 in openMap(), 37 in tap() and 30
    // after the key. The walk was still going on then and has to be over 150 frames later.
    pass(150);
    EXPECT_EQ(top(), ScreenData::ID_PREGAME);

    openMap("ID_LEVEL_2");
    pass(60);
    // Comes 70 frames into the walk, so the screen is made anew in the middle of it and must still
    // arrive.
    map()->refreshScreen(); // he has logged in
    pass(150);
    EXPECT_EQ(top(), ScreenData::ID_PREGAME);
}

TEST_F(Map, AWalkThatCannotBeShownIsSkipped)
{
    win(1, 3, 1);
    openMap("ID_LEVEL_2"); // the player stands elsewhere
    pass(30);
    // Only 40 frames after opening, when a walk that is shown would still be on its way.
    EXPECT_EQ(top(), ScreenData::ID_PREGAME);
    openMap("ID_LEVEL_1"); // there is nothing before it
    pass(30);
    EXPECT_EQ(top(), ScreenData::ID_PREGAME);
}

TEST_F(Map, AGateWithEnoughStarsOpens)
{
    const int food = profile().getFoodUnits();
    win(1, 11, 3);
    win(12, 12, 3);
    // The twelfth win alone doesn't lead on to level 13, because the gate stands between them.
    EXPECT_EQ(profile().getHighestLevelId(), "ID_LEVEL_12");
    openMap("ID_GATE_1");
    pass(60 * 6);
    EXPECT_EQ(profile().getCurrentGateIndex(), 1);
    EXPECT_EQ(profile().getHighestLevelId(), "ID_LEVEL_13");
    // The reward may add food, but opening the gate must not cost any.
    EXPECT_GE(profile().getFoodUnits(), food);
    EXPECT_EQ(top(), ScreenData::ID_GATE_REWARD);
}

TEST_F(Map, OpensWhereSomethingIsAboutToHappen)
{
    MapBackground& ground = MapBackground::getInstance();
    profile().setHighestLevelId("ID_LEVEL_11"); // on another device
    openMap();
    EXPECT_EQ(ground.getCentreY(), MapScreenConfig::getMapPosY("ID_LEVEL_11"));
    win(1, 12, 3);
    // Moves the ground away from the gate, so that the next opening has to find it by itself.
    ground.setCentreY(MapScreenConfig::getMapPosY("ID_LEVEL_1")); // where the last star was won
    openMap();
    EXPECT_EQ(ground.getCentreY(), MapScreenConfig::getMapPosY("ID_GATE_1"));
    pass(60);
    openMap("ID_LEVEL_13");
    EXPECT_LT(ground.getCentreY(), MapScreenConfig::getMapPosY("ID_LEVEL_12"));
}

TEST_F(Map, KeepsItsGroundWhenItIsMadeAnew)
{
    openMap();
    const auto ground = [] { return static_cast<Container&>(*MapBackground::getInstance().childAt(0)).childAt(0); };
    // Holding the old view and the old ground keeps them alive, so nothing new can be made at
    // their addresses and the comparisons below mean what they say.
    const Ref<KSView> before = map()->mView;
    const Ref<DisplayObject> seen = ground();
    ASSERT_TRUE(seen);
    map()->refreshScreen();
    pass(60);
    EXPECT_NE(map()->mView, before);
    EXPECT_EQ(ground(), seen);
}

TEST_F(Map, StandsStillWhileTheFingerHoldsALevel)
{
    win(1, 3, 3);
    openMap();
    const MapBackground& ground = MapBackground::getInstance();
    const double before = ground.getCentreY();
    const Point level = placeOf("ID_LEVEL_3");
    touch(PointerEvent::Phase::Began, level);
    // 40 pixels still count as holding the level, so the ground must not follow yet.
    touch(PointerEvent::Phase::Moved, {level.x, level.y + 40});
    EXPECT_EQ(ground.getCentreY(), before);
    touch(PointerEvent::Phase::Moved, {level.x, level.y + 200}); // lets go of it
    touch(PointerEvent::Phase::Moved, {level.x, level.y + 230});
    EXPECT_LT(ground.getCentreY(), before);
    touch(PointerEvent::Phase::Ended, {level.x, level.y + 230});
    pass(60);
    // The finger went down on an open level, but after the drag lifting it starts nothing.
    EXPECT_EQ(top(), ScreenData::ID_MAP);
}

TEST_F(Map, ReachesTheEdgeOfAWindowThatHasGrownMeanwhile)
{
    openMap();
    // The map has to be off the screen while the window changes, so that it learns the new size
    // only when it is opened again.
    ActionsManager::getInstance().handleAction(
        Actions::GOTO_SCREEN_DEFINITION,
        ScreenData::getChangedDef(ScreenData::ID_CORE_GAME, {{"mObjectivesId", "ID_LEVEL_1"}}));
    pass(60);
    ASSERT_EQ(top(), ScreenData::ID_CORE_GAME);
    static_cast<SilentRenderer&>(window->renderer()).resize(640, 1136);
    window->dispatchEventWith(Window::RESIZE);
    openMap();
    MapBackground& ground = MapBackground::getInstance();
    const double centre = ground.getCentreY();
    // Setting the centre to its own value would move it if it lay outside the limits for the new
    // size.
    ground.setCentreY(centre); // no further than its ends
    EXPECT_EQ(ground.getCentreY(), centre);
}

TEST_F(Map, ItsButtonsStayAtTheEdgesOfTheWindow)
{
    openMap();
    // The first pair is spelled out so that the list gets its type, and the bare braces after it
    // follow.
    for (const auto& [width, height] : {std::pair(768, 960), {640, 1136}, {640, 960}}) {
        static_cast<SilentRenderer&>(window->renderer()).resize(width, height);
        window->dispatchEventWith(Window::RESIZE);
        const Rectangle options =
            findButton(*map()->mView, std::string(MapScreenDefinition::BTN_ID_MAP_OPTIONS))->bounds(nullptr);
        EXPECT_NEAR(options.x, 4, 1);
        // For a height of 960 the lower edge may lie between 951 and 961.
        EXPECT_NEAR(options.bottom(), height - 4, 5) << width << " x " << height;
    }
}
