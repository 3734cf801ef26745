/*
 * Checks what documents from outside may do to the game: their numbers need ranges, and they must
 * neither shut out later documents nor touch the player's save nor change what a screen's place on
 * the stack depends on. Documents come in as prepared HTTP answers or are handed straight to the
 * manager, and the tests then read the static settings and the shared screen definitions. The last
 * test makes the storage fail instead and follows its message until it goes.
 */
#include "Game.h"

#include "app/tables/ScreensConfigManager.h"
#include "configs/Config.h"
#include "framework/services/GameServer.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/stack/ScreenData.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "screens/callouts/CalloutConfig.h"

#include <set>

// A number without a range is one with which a document hangs the game.
TEST_F(Game, EveryNumberThatDocumentsWriteHasItsRange)
{
    start();
    // Two classes are named by hand; the others are found through the tables of settings and
    // screens. The set keeps a class that several screens share from being looked at again.
    std::set<const ClassInfo*> classes = {&ObjectivesDef::info(), &CalloutDefinition::info()};
    for (const auto& [section, settings] : ConfigFramework::CONFIG_CLASSES)
        classes.insert(settings);
    for (const auto& [id, definition] : ScreenData::all())
        classes.insert(&definition->classInfo());
    // The inner loop climbs by parent to the root, so inherited fields are checked along with a
    // class's own.
    for (const ClassInfo* info : classes)
        for (const ClassInfo* each = info; each; each = each->parent)
            for (const Field& field : each->fields)
                EXPECT_FALSE(field.takesAnyNumber()) << each->name << "." << field.name();
}

TEST_F(Game, ADocumentCannotLockTheDoorBehindItself)
{
    // Queues two answers in the order in which they are asked for: the index, which gives address
    // and version, then the document with the same version.
    const auto serve = [&](const std::string& settings, const std::string& number) {
        for (const std::string& body :
             {R"({"config": {"DATA": "https://127.0.0.1/config", "CONFIG_VERSION": )" + number + "}}",
              R"({"CONFIG_VERSION": )" + number + R"(, "DEFAULT": {"CONFIG": )" + settings + "}}"})
            http.answerNext({.result = HttpResult::Complete, .status = 200, .body = body});
    };
    // No later version would be greater than 1e300. If it were kept as it stands, version 3 below
    // would look old and be passed over, and the game would stay offline for good.
    serve(R"({"OFFLINE_MODE": true, "SCREENS_CONFIG_SAVE_NAME": "com.kestrune.mossbud",
              "INIT_LEVELS_FROM_JSON_FILE": false})",
          "1e300");
    start();
    EXPECT_TRUE(Config::OFFLINE_MODE);
    EXPECT_TRUE(Config::INIT_LEVELS_FROM_JSON_FILE);                             // else a new start has no levels
    EXPECT_EQ(Config::SCREENS_CONFIG_SAVE_NAME, "com.kestrune.mossbud.screens"); // not the player's save
    end();
    // This answer is read only if a game that was told to be offline still asks for its settings.
    serve(R"({"OFFLINE_MODE": false})", "3");
    start();
    EXPECT_FALSE(Config::OFFLINE_MODE);
    end();
    storage.open(Config::GAME_CONFIG_SAVE_NAME).clear();
}

TEST_F(Game, DocumentsChangeHowScreensLookAndNotWhereTheyStand)
{
    start();
    // Names that don't exist, a null and values of the wrong type stand among good ones, so the
    // checks also show that a bad entry doesn't stop those around it.
    ScreensConfigManager::getInstance().onConfigLoaded(*readJson(R"({
        "SHOP": {"mAlphaBg": 0.5, "mNoSuchField": 1, "mCloseBtnId": "", "mClass": 1},
        "POSTGAME": {"mRemoveAll": true, "mButtonsLayout": "BUTTONS_LAYOUT_VERTICAL"},
        "ID_CORE_GAME": {"mShowPregameScreen": true, "mClearAssetManagerFull": true},
        "ID_DAILY_REWARD": {"mButtonsLayout": "BUTTONS_LAYOUT_HORIZONTAL"},
        "NO_SUCH_SCREEN": {"mAlphaBg": 0}, "MAP": null})"));
    const auto shop = ScreenData::getDef(ScreenData::ID_SHOP), result = ScreenData::getDef(ScreenData::ID_POSTGAME);
    const auto level = ScreenData::getDef(ScreenData::ID_CORE_GAME);
    EXPECT_EQ(shop->mAlphaBg, 0.5);
    EXPECT_EQ(shop->mCloseBtnId, "BTN_ID_SHOP_CLOSE");
    EXPECT_EQ(result->mButtonsLayout, KSScreenDef::BUTTONS_LAYOUT_VERTICAL);
    // The document asks for the horizontal layout here, and the screen still has the vertical one.
    EXPECT_EQ(ScreenData::getDef(ScreenData::ID_DAILY_REWARD)->mButtonsLayout, KSScreenDef::BUTTONS_LAYOUT_VERTICAL);
    EXPECT_FALSE(result->mRemoveAll); // the level under it would be gone, and "Continue" with it
    EXPECT_FALSE(level->mClearAssetManagerFull);
    // Reading the field by its name needs no cast to the level's own definition.
    EXPECT_FALSE(level->classInfo().find("mShowPregameScreen")->get(level.get()).truth());
}

// As with a disk that is full, and then no longer.
TEST_F(Game, AMessageThatNothingCanBeSavedGoesWithItsCause)
{
    struct Server : GameServer { // it has failed meanwhile, and nobody heard of it
        void retryLastCall() override { isAskedAgain = true; }
        bool isAskedAgain = false;
    };
    start();
    const auto failing = std::make_shared<Server>();
    GameServer::use(failing);
    // Compared again at the end: the message must be taken off the stack, not just covered by
    // another title.
    const auto screens = stack().screens().size();
    storage.onFailure("profile");
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_ERROR_POPUP_UNABLE_TO_SAVE);
    storage.onRecovery();
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
    EXPECT_EQ(stack().screens().size(), screens);
    EXPECT_FALSE(stack().isInErrorState());
    // The message went without a button, and its going still has to repeat the server's last call.
    EXPECT_TRUE(failing->isAskedAgain);
    storage.onRecovery(); // there is none to end
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
}
