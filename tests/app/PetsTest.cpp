/*
 * Plays the screens where pets are fed, picked, bought and grow up, and checks food, gold and the
 * screen the player comes to. give() sets progress and food, a screen is opened with the changes
 * to its definition, and buttons are pressed by id. Two helpers go further: getsInto() presses its
 * way from the start of a level to a board that accepts matches, and endAfterAnyFrame() restarts
 * the game from the saves it finds while frames pass. The last test throws random input at the
 * same screens. What give() and sellPets() set up belongs to the running game, so a test that
 * restarts it has to see to that again.
 */
#include "Game.h"

#include "base/Json.h"
#include "configs/CalloutConstants.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/shell/Actions.h"
#include "metagame/currencies/FoodController.h"
#include "metagame/currencies/GoldController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/PetController.h"
#include "metagame/shop/ShopConfigManager.h"
#include "platform/Files.h"
#include "platform/KeyCodeUtils.h"
#include "screens/level/CoreGameScreen.h"
#include "screens/level/CoreGameView.h"
#include "screens/pets/FeedScreen.h"
#include "screens/pets/LevelupScreen.h"
#include "screens/pets/PetsMenu.h"
#include "screens/pets/PetsMenuView.h"

#include <random>

namespace {

constexpr std::string_view FEED = FeedScreen::BTN_ID_FEED_SCREEN_FEED;
constexpr std::string_view GO_ON = FeedScreen::BTN_ID_FEED_SCREEN_CONTINUE;
constexpr std::string_view PICK = PetsMenu::BTN_ID_PETS_SELECT_CURRENT_PET;
constexpr std::string_view FAMILY_1 = PetConfig::ID_PET_FAMILY_1, FAMILY_6 = PetConfig::ID_PET_FAMILY_6;

class Pets : public Game {
protected:
    void SetUp() override { start(); }

    static PetController& pets() { return PetController::getInstance(); }
    static int food() { return FoodController::getInstance().getFoodUnits(); }
    static void give(std::string_view level, int food)
    {
        ProfileMossbud::getInstance().setHighestLevelId(level);
        // False replaces the amount; true, as used with gold further down, adds to it.
        FoodController::getInstance().setFoodUnits(food, false);
    }
    void feedBefore(std::string_view family)
    {
        // The current screen stays underneath, which is why leaving the feed screen leads back to
        // the title in these tests.
        MBScreen::open(ScreenData::ID_FEED_SCREEN, {{"mPetFamilyId", family}, {"mRemoveCurrent", false}});
        pass(120);
    }
    void openMenu(const Value::Record& changes)
    {
        MBScreen::open(ScreenData::ID_PETS, changes);
        pass(120);
    }
    static void sellPets()
    {
        // The table has to be there before the shop reads it.
        AssetManager::addData(Ids::DATA_STORE_JSON_ID, *readJson(*readFile(TABLES "store.json")));
        ShopConfigManager::getInstance().initFromJsonFile();
    }
    bool isHeard(std::string_view action, int frames)
    {
        // Only the latest action is remembered, so it is looked at before each frame. With 120 the
        // action must show within 119 frames: when the count reaches 0 the answer is false, even
        // if the last frame brought it.
        for (; frames > 0 && ActionsManager::getInstance().mLastAction != action; --frames)
            pass(1);
        return frames > 0;
    }
    void resize(int width, int height)
    {
        // The renderer gets its size first, so that those who hear the event find the new one.
        static_cast<SilentRenderer&>(window->renderer()).resize(width, height);
        window->dispatchEventWith(Window::RESIZE);
    }
    void pressBackKey()
    {
        KeyboardEvent back(KeyboardEvent::KEY_DOWN, 0, KeyCodeUtils::BACK);
        // Handed to the current screen itself and not sent through the window.
        stack().getCurrentScreen()->onBackButtonPressed(back);
        pass(120);
    }
    static void startLevel(std::string_view level)
    {
        const auto game =
            std::static_pointer_cast<CoreGameScreenDefinition>(ScreenData::getDef(ScreenData::ID_CORE_GAME));
        game->mObjectivesId = level;
        ActionsManager::getInstance().handleAction(Actions::START_LEVEL, game);
    }
    // The player starts the level and presses what leads him into it, as soon as he can.
    bool getsInto(std::string_view level, bool hearsNews = false)
    {
        startLevel(level);
        // The limit turns a screen that leads nowhere into a failed test instead of an endless
        // one.
        for (int frame = 0; frame < 3000; ++frame) {
            // News told before every frame must not throw the player off his way.
            if (hearsNews)
                stack().tellNews();
            pass(1);
            const Ref<KSScreen> screen = stack().getCurrentScreen();
            // A board alone isn't enough; he has arrived only when it accepts matches.
            if (const auto* core = dynamic_cast<CoreGameView*>(screen->mView.get()); core && core->mBoard)
                if (core->mBoard->canAcceptMatches())
                    return true;
            const std::string_view button = leadsOn(*screen);
            // Pressed only when a player could do it too: the view takes touches and the screen
            // isn't moving. Without a button to press the loop just waits another frame.
            if (!button.empty() && screen->mViewContainer->touchable && !screen->isTransitioning())
                screen->handleViewInput(std::string(button));
        }
        return false;
    }
    // Names the button that leads towards the board, or nothing on a screen that has to be waited
    // for. While the hint asks for food it is the feed button, for the hint leaves nothing else to
    // touch. In the menu it goes on to the next family until one can be picked.
    static std::string_view leadsOn(const KSScreen& screen)
    {
        const std::string& id = screen.mDefinition->mId;
        if (id == ScreenData::ID_FEED_SCREEN)
            return screen.mCalloutManager->getCurrentCalloutID() == CalloutConstants::ID_PETS_USE_FOOD ? FEED : GO_ON;
        if (id == ScreenData::ID_PETS)
            return screen.isButtonActive(std::string(PICK)) ? PICK : PetsMenu::BTN_ID_PETS_NEXT;
        return id == ScreenData::ID_LEVELUP ? LevelupScreen::BTN_ID_LEVELUP_BACK : "";
    }

    // What a player has when the game ends now and begins again.
    struct Owned {
        int food, gold; // with what the first pet has eaten
        bool hasFamily6;
        bool operator==(const Owned&) const = default;
    };
    static void fill(LocalStorage& storage, const Value& save)
    {
        LocalStore& store = storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME);
        // Emptied first, so that no key of a later save is left beside those of an earlier one.
        // The values are copied to keep the save apart from what the game writes.
        store.clear();
        for (const auto& [key, value] : *save.record())
            store.put(key, value.copy());
    }
    Owned getOwned(const Value& save) const
    {
        // A storage of its own, so that a profile can be read from the save without touching the
        // running game.
        LocalStorage copy;
        fill(copy, save);
        const auto player = create<ProfileMossbud>(copy, clock);
        // Feeding moves food from the player to the pet, and the sum stays: 65 before the meal, or
        // 50 left and 15 eaten. A save with only one half of the move would give another sum.
        return {player->getFoodUnits() + player->getPetSaveData(FAMILY_1).mTotalFood, player->getGold(),
                player->getPetSaveData(FAMILY_6).mStatus == PetConfig::PET_FAMILY_STATUS_ACTIVE};
    }
    // The game ends after any of these frames. Nothing is lost, and the next one leads into the level.
    void endAfterAnyFrame(int frames, const Owned& owned, std::string_view level)
    {
        std::vector<Value> saves; // those that differ
        while (frames-- > 0) {
            // Looked at before the first frame passes, so what the button did at once counts as
            // well. The store goes on changing, so a copy is kept, and only when it differs from
            // the one before.
            const Value& save = storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).all();
            if (saves.empty() || writeJson(saves.back()) != writeJson(save))
                saves.push_back(save.copy());
            pass(1);
            const Ref<KSScreen> screen = stack().getCurrentScreen();
            // Closes the ceremony as a player would, so that the frames after it are tested too.
            if (top() == ScreenData::ID_LEVELUP && !screen->isTransitioning())
                screen->handleViewInput(std::string(LevelupScreen::BTN_ID_LEVELUP_BACK));
        }
        for (const Value& save : saves) {
            SCOPED_TRACE(writeJson(save));
            EXPECT_EQ(getOwned(save), owned);
            // The game ends before the storage is filled, or it could still write over the save,
            // and start() then reads it like any new start.
            end();
            fill(storage, save);
            start();
            EXPECT_TRUE(getsInto(level));
        }
    }
    static std::string says(std::string_view button)
    {
        // The button must exist and be a PushButton; otherwise at() or the cast throws and the
        // test fails.
        const auto& found = dynamic_cast<const PushButton&>(*dialog().mButtons.at(std::string(button)));
        return found.label() + (found.isEnabled() ? "" : " (off)");
    }
};

} // namespace

TEST_F(Pets, EatGrowAndLeaveForTheBoard)
{
    give("ID_LEVEL_10", 60);
    pets().setPetFamilyFeedLevel(FAMILY_1, 15); // hatched
    feedBefore(FAMILY_1);
    // 60 units pay for two meals of 25. The 10 that are left don't pay for a third, so the button
    // goes off.
    EXPECT_EQ(says(FEED), "Feed 25");
    press(FEED);
    EXPECT_EQ(food(), 35);
    EXPECT_EQ(pets().getPetLevelProgress(FAMILY_1), 25);
    press(FEED);
    EXPECT_EQ(says(FEED), "Feed 25 (off)");

    // Triggered directly, so that no frames pass unwatched before isHeard() looks for the action.
    dialog().mButtons.at(std::string(GO_ON))->dispatchEventWith(PushButton::TRIGGERED);
    EXPECT_TRUE(isHeard(Actions::RETURN_TO_GAME_AFTER_PET_CHOICE, 120));
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
}

TEST_F(Pets, TellWhatTheyCanDoWhenTheyHaveEvolved)
{
    // Exactly what the egg needs: one meal uses it all up and the pet evolves.
    give("ID_LEVEL_10", 15);
    feedBefore(FAMILY_1);
    press(FEED);
    // The back key must not make the player miss the level-up screen, nor the food be taken twice
    // or not at all.
    pressBackKey(); // in the middle of the ceremony
    pass(200);
    ASSERT_EQ(top(), ScreenData::ID_LEVELUP);
    EXPECT_EQ(food(), 0);
    press(LevelupScreen::BTN_ID_LEVELUP_BACK);
    pass(60);
    ASSERT_EQ(top(), ScreenData::ID_FEED_SCREEN);
    press(GO_ON);
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
}

TEST_F(Pets, HatchBeforeTheThirdLevelAndComeAlong)
{
    give("ID_LEVEL_3", 15);
    EXPECT_TRUE(getsInto("ID_LEVEL_3", true));
    EXPECT_EQ(pets().getCurPetId(), "ID_PET_1_1");
}

// The last meal takes only what is missing, but the button asks for a whole one.
TEST_F(Pets, StopEatingWhenTheyHaveGrownUp)
{
    const Ref<PetFamily> family = pets().getPetFamily(FAMILY_1);
    int total = 0;
    for (const Ref<Pet>& stage : family->mPets)
        for (const Ref<PetLevel>& level : stage->mPetLevels)
            total += level->isMaxLevel() ? 0 : level->mFoodNeededToLevelUp;
    give("ID_LEVEL_50", 250);
    // 30 units are missing, so the meal takes 250 down to 220 and the pet has reached its highest
    // level.
    pets().setPetFamilyFeedLevel(FAMILY_1, total - 30);
    feedBefore(FAMILY_1);
    press(FEED);
    EXPECT_EQ(food(), 220);
    EXPECT_TRUE(pets().getPetLevel(FAMILY_1)->isMaxLevel());
    EXPECT_NE(says(FEED).find("(off)"), std::string::npos);
}

// The hint to feed the egg leaves nothing else to touch. It must never stand where nothing can be fed.
TEST_F(Pets, NeverKeepAPlayerWithoutFoodFromHisLevel)
{
    give("ID_LEVEL_3", 0);
    // The pet has hatched and there is no food, so a hint to feed it could never be fulfilled.
    pets().setPetFamilyFeedLevel(FAMILY_1, 15);
    feedBefore(FAMILY_1);
    pass(120);
    EXPECT_FALSE(stack().getCurrentScreen()->mCalloutManager->calloutOnScreen());
    press(GO_ON);
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);

    // With something to eat the hint stays until the pet has got it, and then all can be touched again.
    give("ID_LEVEL_3", 50);
    feedBefore(FAMILY_1);
    pass(120);
    EXPECT_EQ(stack().getCurrentScreen()->mCalloutManager->getCurrentCalloutID(), CalloutConstants::ID_PETS_USE_FOOD);
    // While the hint stands, the back key doesn't lead out either; after the meal below it does.
    pressBackKey();
    ASSERT_EQ(top(), ScreenData::ID_FEED_SCREEN);
    press(FEED);
    pass(120);
    EXPECT_TRUE(stack().getCurrentScreen()->mViewContainer->touchable);
    pressBackKey();
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
}

TEST_F(Pets, ArePickedInALevel)
{
    give("ID_LEVEL_40", 0);
    pets().unlockPetFamily("ID_PET_FAMILY_2");
    constexpr std::string_view HIDE = PetsMenu::BTN_ID_PETS_HIDE;
    // Opened from within a level, the menu has a button that hides it, and the back key is tied to
    // the same one.
    openMenu({{"mFromMap", false}, {"mFromInGame", true}, {"mCloseBtnId", HIDE}, {"mBackButtonId", HIDE}});
    EXPECT_EQ(says(PICK), "Pick");

    press(PetsMenu::BTN_ID_PETS_NEXT); // a family that waits behind a gate
    // The selection moves on to the locked family, but only looking is allowed: it can't be
    // picked.
    EXPECT_EQ(pets().getSelectedPetFamilyId(), "ID_PET_FAMILY_2");
    EXPECT_EQ(says(PICK), "Pick (off)");
    press(PetsMenu::BTN_ID_PETS_PREV);
    EXPECT_EQ(says(PICK), "Pick");

    pressBackKey(); // hides the menu and shows it again
    const double hidden = dialog().mMainSpriteScrollContainer->y;
    pressBackKey();
    // The hidden menu lies more than 500 further down than the one shown again. Both places are
    // read after the 120 frames that pressBackKey() waits.
    EXPECT_GT(hidden, dialog().mMainSpriteScrollContainer->y + 500);

    press(PICK);
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_FEED_SCREEN);
    press(GO_ON);
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
}

TEST_F(Pets, AreUnlockedForGold)
{
    sellPets();
    give("ID_LEVEL_12", 0);
    // One short of the price of 50.
    GoldController::getInstance().setGoldUnits(49, false);
    constexpr std::string_view UNLOCK = PetsMenu::BTN_ID_PETS_UNLOCK_PREMIUM;
    openMenu({{"mFromMap", false}, {"mFromOptions", true}, {"mPetFamilyId", FAMILY_6}});
    EXPECT_EQ(says(UNLOCK), "Unlock: 50 (off)"); // from the next level on

    press(PetsMenu::BTN_ID_PETS_BACK);
    give("ID_LEVEL_13", 0);
    openMenu({{"mFromMap", false}, {"mFromOptions", true}, {"mPetFamilyId", FAMILY_6}});
    // Still only 49, yet the button works now: the level decides whether it is on, and missing
    // gold leads to the shop.
    press(UNLOCK);
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_SHOP); // there isn't enough
    EXPECT_TRUE(pets().isPetFamilyLocked(FAMILY_6));
    // Adds 1 to the 49, so the purchase below leaves exactly 0.
    GoldController::getInstance().setGoldUnits(1, true);
    pressBackKey();
    ASSERT_EQ(top(), ScreenData::ID_PETS);
    press(UNLOCK);
    EXPECT_EQ(GoldController::getInstance().getGoldUnits(), 0);
    EXPECT_FALSE(pets().isPetFamilyLocked(FAMILY_6));
    EXPECT_EQ(says(PetsMenu::BTN_ID_PETS_CONTINUE), "Continue");
}

TEST_F(Pets, AreNeitherFedNorBoughtForNothingWheneverTheGameEnds)
{
    // Unlike press(), this leaves the frames to the caller, so endAfterAnyFrame() sees the state
    // right after the button.
    const auto now = [](std::string_view button) {
        dialog().mButtons.at(std::string(button))->dispatchEventWith(PushButton::TRIGGERED);
    };
    give("ID_LEVEL_3", 65);
    feedBefore(FAMILY_1);
    pass(120); // the hint comes
    now(FEED);
    // The gold was never set here; 5 is what the new player has.
    endAfterAnyFrame(900, {.food = 65, .gold = 5, .hasFamily6 = false}, "ID_LEVEL_3");

    give("ID_LEVEL_13", 0);
    pets().unlockPetFamily("ID_PET_FAMILY_2");
    GoldController::getInstance().setGoldUnits(50, false);
    sellPets();
    openMenu({{"mFromMap", false}, {"mFromOptions", true}, {"mPetFamilyId", FAMILY_6}});
    now(PetsMenu::BTN_ID_PETS_UNLOCK_PREMIUM);
    // The game goes on from the last restart above, where the pet had eaten 15, and the player's
    // own food was set to 0. Gold and family are expected in the first save too, before any frame
    // has passed, so the payment and the unlocking must be stored together.
    endAfterAnyFrame(120, {.food = 15, .gold = 0, .hasFamily6 = true}, "ID_LEVEL_13");
}

// Whoever can't wait touches, presses keys, turns the phone, and puts the game away and takes it out again, while
// screens load and move and pets grow.
TEST_F(Pets, NoScreenStaysDeadWhateverHappensInTheMiddleOfAMove)
{
    // The fixed seed makes the random choices repeat, so a round that fails can be found again by
    // its number.
    std::mt19937 random(5);
    // From 0 to most, both included. happens(4) therefore draws from 0 to 3 and is true once in
    // four times.
    const auto upTo = [&random](int most) { return static_cast<int>(random() % static_cast<unsigned>(most + 1)); };
    const auto happens = [&](int once) { return upTo(once - 1) == 0; };
    const auto touch = [&] {
        const Point finger(upTo(640), upTo(960));
        for (const auto phase : {PointerEvent::Phase::Began, PointerEvent::Phase::Moved, PointerEvent::Phase::Ended}) {
            // The finger wanders up to 30 pixels sideways between the phases, so some touches are
            // taps and others small drags.
            PointerEvent event(0, phase, finger.x + upTo(30), finger.y);
            window->dispatchEvent(event);
            pass(upTo(3));
        }
    };
    const auto press = [&](int key) {
        for (const auto type : {KeyboardEvent::KEY_DOWN, KeyboardEvent::KEY_UP}) {
            KeyboardEvent event(type, 0, key);
            window->dispatchEvent(event);
            pass(upTo(2));
        }
    };
    sellPets();
    for (int round = 0; round < 20; ++round) {
        // Level 3 is where the egg waits to be fed and the hint holds the touches, so it comes up
        // in a quarter of the rounds.
        give(happens(4) ? "ID_LEVEL_3" : "ID_LEVEL_40", upTo(4000));
        GoldController::getInstance().setGoldUnits(upTo(80), false);
        if (happens(2))
            pets().unlockPetFamily("ID_PET_FAMILY_2");
        // A quarter of the rounds begin with feeding, another quarter in the menu, as a third of
        // the remaining three quarters, and half by starting one of the levels 1 to 40.
        if (happens(4))
            MBScreen::open(ScreenData::ID_FEED_SCREEN, {{"mRemoveCurrent", false}});
        else if (happens(3))
            MBScreen::open(ScreenData::ID_PETS, {{"mFromMap", false}, {"mFromOptions", true}});
        else
            startLevel(ObjectivesConfig::levelId(1 + upTo(39)));
        for (int step = 0; step < 60; ++step) {
            touch();
            if (happens(10))
                resize(640 + upTo(128), 960 + upTo(176));
            if (happens(10))
                press(happens(2) ? KeyCodeUtils::BACK : upTo(255));
            // The two events come as a pair, so a round never ends with the game put away.
            if (happens(30))
                for (const std::string_view event : {Window::DEACTIVATE, Window::ACTIVATE}) {
                    window->dispatchEventWith(event);
                    pass(upTo(3));
                }
            pass(upTo(25));
        }
        // Nobody touches anything now, which gives loading, moves and ceremonies time to finish
        // before the screen is judged.
        pass(900);
        if (!window->step()) { // he has found the way out
            end();
            start();
            // The shop's table went with the game that ended.
            sellPets();
            continue;
        }
        const KSScreen& screen = *stack().getCurrentScreen();
        const bool isHintShown = screen.mCalloutManager->calloutOnScreen(); // it may hold all touches but its own
        ASSERT_TRUE((screen.mViewContainer->touchable || isHintShown) && !screen.isTransitioning())
            << round << ": " << top();
        ASSERT_FALSE(stack().isInErrorState()) << round;
        ASSERT_GE(food(), 0);
    }
}
