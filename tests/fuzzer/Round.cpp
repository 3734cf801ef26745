/*
 * Builds the whole world of one round from its seed and plays the game in it. The constructor
 * picks which documents, levels and saves are spoilt and puts the save on the device; play() then
 * starts the game twice on the same storage. Meanwhile the round is also the game's network:
 * send() only queues a request, and update() answers it later out of mDocuments. The round's own
 * choices all draw on mSpoiler, so the order of the draws is part of what a seed means. Whatever
 * goes wrong leaves play() as an exception.
 */
#include "Round.h"

#include "app/tables/RemoteConfigs.h"
#include "app/tables/ScreenTable.h"
#include "base/Json.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/AppStateManager.h"
#include "metagame/catalogue/ObjectivesConfigManager.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/AchievementsConfig.h"
#include "metagame/progression/LevelController.h"
#include "metagame/shop/ShopConfigManager.h"
#include "platform/Files.h"
#include "screens/callouts/CalloutConfig.h"
#include "screens/level/CoreGameScreen.h"
#include "screens/level/CoreGameView.h"
#include "screens/shop/ShopScreenDefinition.h"

namespace {

constexpr int SECOND = 60; // frames

// Servers send the tables that the game ships with, too, with other rows.
std::map<std::string, std::string> tablesByDocument()
{
    return {{Config::SHOP_CONFIG_NAME, "store.json"},
            {Config::DAILY_REWARDS_CONFIG_NAME, "daily_rewards.json"},
            {Config::INVITE_REWARDS_CONFIG_NAME, "invite_rewards.json"},
            {Config::FB_LIKES_CONFIG_NAME, "fb_like_items.json"}};
}

// An index that names every document.
Value honestIndex()
{
    Value::Record index;
    // The last part of each address is the manager's name, which send() cuts out again to look the
    // document up in mDocuments.
    for (const auto& [name, manager] : KSConfigManager::CONFIG_MGRS)
        index.emplace_back(name, Value::Record{{"DATA", "https://127.0.0.1/" + name}, {"CONFIG_VERSION", 2}});
    return index;
}

Value honestSave(int version)
{
    return readJson(readFile(SAVES "version" + std::to_string(version) + ".json").value()).value();
}

// Some screens are only for those who have come far.
Value playerOnLevel(int number)
{
    // Starts from the version 4 save and replaces its levels. With number 3, levels 1 and 2 get
    // "NC" 1 and level 3 gets 0, and the highest level's id is that of level 3, so the two keys
    // agree.
    Value save = honestSave(4);
    Value levels = Value::Record();
    for (int each = 1; each <= number; ++each)
        levels.set(ObjectivesConfig::levelId(each),
                   Value::Record{
                       {"S", 2}, {"HS", 5000}, {"NA", 2}, {"NC", each < number ? 1 : 0}, {"P", "ID_PET_0"}, {"ST", 2}});
    save.set("LEVELS_DATA_KEY2", levels);
    save.set("HIGHEST_LEVEL_ID_KEY", ObjectivesConfig::levelId(number));
    return save;
}

// What the game's own server answers to everything: who the player is, his record there, and the time.
constexpr const char* ACCOUNT = "account";
// The record in here is the version 4 save, whatever mSave puts on the device, so the two may tell
// of different progress.
Value honestAccount()
{
    return Value::Record{{"uid", "player"},
                         {"username", "player"},
                         {"gender", "female"},
                         {"country", "IE"},
                         {"fbexpires_at", "2030-01-31 23:59:00"},
                         {"new_user", false},
                         {"paid", false},
                         {"PROFILE", honestSave(4)},
                         {"facebookmap", Value::Record{{"1001", "friend"}}},
                         {"ts", 1.8e9}};
}

Ref<KSScreen> top() { return AppStateManager::getInstance().getCurrentScreen(); }

} // namespace

// Adding, removing or reordering a draw in here changes what every later draw gives, and old seeds
// no longer repeat their rounds.
Round::Round(std::uint64_t seed) : mSpoiler(seed)
{
    mHand.onFrame = &Round::checkForErrors;
    RemoteConfigs::registerAll();
    fillScreenTable();
    // Lists what CONFIG_MGRS holds at this moment, so it comes after registerAll().
    const Value index = honestIndex();
    // One thing at a time in most rounds, so that what it does shows.
    const int hostile = mSpoiler.below(9);
    // Of the nine outcomes, 0 to 7 make one kind of input hostile and 8 makes all of them so. The
    // kinds are the index, settings, callouts, screens, levels, save, tables with achievements,
    // and account, in that order from 0.
    const auto is = [&](int kind) { return hostile == kind || hostile == 8; };
    mDocuments["config_urls.json"] = writeJson(is(0) ? mSpoiler.spoil(index, 2) : index);
    // The chance is drawn only when the first condition fails, so the number of draws differs
    // between kinds.
    mDocuments["config"] = is(1) || mSpoiler.chance(0.2) ? writeJson(settings()) : "{}";
    mDocuments["callouts"] = is(2) ? writeJson(callouts()) : "{}";
    mDocuments["screens"] = is(3) ? writeJson(screens()) : "{}";
    // Without kind 6 these names get no entry at all, unlike the "{}" of the others, and update()
    // has no document to send for them.
    for (const auto& [document, file] : tablesByDocument())
        if (is(6))
            mDocuments[document] = writeJson(mSpoiler.spoil(Hand::table(file), mSpoiler.below(60)));
    mDocuments[Config::ACHIEVEMENTS_CONFIG_NAME] = is(6) ? writeJson(achievements()) : "{}";
    mLevels = is(4) ? levels() : Value(Value::Record());
    // When neither branch runs, in three of ten rounds without a hostile save, mSave stays as it
    // was built and the game finds nothing stored.
    if (is(5))
        mSave = save();
    else if (mSpoiler.chance(0.7))
        mSave = playerOnLevel(1 + mSpoiler.below(190));
    // Four in five of the other rounds have no account entry, so that the game must do without an
    // answer from its own server.
    if (is(7) || mSpoiler.chance(0.2))
        mDocuments[ACCOUNT] = writeJson(is(7) ? account() : honestAccount());
    // Spoiling can replace the whole save by a number, a text or a list. Only a record has keys to
    // store, so anything else leaves the storage empty.
    if (mSave.record())
        for (const auto& [key, value] : *mSave.record())
            mHand.storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).put(key, value);
    ConfigFramework::SKIP_TUTORIALS = hostile != 2; // they refuse some of the automatic player's paths
}

// -- What is hostile --

Value Round::settings()
{
    Value::Record sections;
    // There is no object to read the present values from, so fields() gets null. About half of the
    // classes are named, each with 1 to 12 draws.
    for (const auto& [name, info] : ConfigFramework::CONFIG_CLASSES)
        if (mSpoiler.chance(0.5))
            sections.emplace_back(name, mSpoiler.fields(*info, nullptr, 1 + mSpoiler.below(12)));
    return Value::Record{{"CONFIG_VERSION", 2}, {"DEFAULT", sections}};
}

Value Round::callouts()
{
    Value::Record document;
    for (const Ref<CalloutDefinition>& callout : CalloutConfig::all())
        if (mSpoiler.chance(0.5))
            document.emplace_back(callout->mId, mSpoiler.fields(callout->classInfo(), callout.get(), 3));
    return document;
}

Value Round::screens()
{
    Value::Record document;
    for (const auto& [id, definition] : ScreenData::all())
        if (mSpoiler.chance(0.3))
            document.emplace_back(id, mSpoiler.fields(definition->classInfo(), definition.get(), 2));
    return document;
}

Value Round::achievements()
{
    Value::Record document;
    // below(4) may give 0, and the achievement is then sent as an empty record.
    for (const auto type : {AchievementDef::TYPE_AREA_STARS, AchievementDef::TYPE_LEVEL_PET})
        for (const Ref<AchievementDef>& each : AchievementsConfig::getInstance().getDefs(type))
            document.emplace_back(each->mId, mSpoiler.fields(each->classInfo(), each.get(), mSpoiler.below(4)));
    return document;
}

// Without a player's id it would be a refusal, and the player told of it.
Value Round::account()
{
    Value account = mSpoiler.spoil(honestAccount(), 1 + mSpoiler.below(20));
    // A change may have altered or removed the id, so it is put back. If the whole record became
    // something else, there is nowhere to put it and the honest account goes out instead.
    if (account.record())
        account.set("uid", "player");
    return account.record() ? account : honestAccount();
}

Value Round::save()
{
    const Value honest = mSpoiler.chance(0.5) ? honestSave(mSpoiler.below(5)) : playerOnLevel(1 + mSpoiler.below(190));
    // One time in ten the record is empty, and the constructor then stores nothing.
    return mSpoiler.chance(0.9) ? mSpoiler.spoil(honest, 1 + mSpoiler.below(40)) : Value(Value::Record());
}

// Fields of the records, and the layouts that some of them hold as text.
Value Round::levels()
{
    Value document = Hand::table("levels.json").copy();
    for (auto& [id, record] : *document.record()) {
        // About a third of the records stay as the game ships them, and so does an entry that
        // isn't a record.
        if (!record.record() || mSpoiler.chance(0.3))
            continue;
        constexpr auto LAYOUT = "mLevelConfigOverwrite";
        // The layout is JSON inside a text: it is parsed, spoilt and written back as text, so that
        // the damage lies within the layout and the text itself still parses. A record without a
        // readable layout keeps what it has.
        if (const auto layout = readJson(record[LAYOUT].text()))
            record.set(LAYOUT, writeJson(mSpoiler.spoil(*layout, mSpoiler.below(60))));
        const auto def = ObjectivesConfig::getInstance().getObjectives(id);
        // An id without a definition asks for 0 fields, so fields() never reads from the null
        // object and the loop below adds nothing.
        const Value changed = mSpoiler.fields(ObjectivesDef::info(), def.get(), def ? mSpoiler.below(4) : 0);
        for (const auto& [name, value] : *changed.record())
            record.set(name, value);
    }
    return document;
}

// Whoever plays one round alone may look into what it is made of.
std::string Round::documents() const
{
    std::string all;
    for (const auto& [name, document] : mDocuments)
        all += name + ": " + document + "\n";
    return all + "levels: " + writeJson(mLevels, 1) + "\nsave: " + writeJson(mSave, 1) + "\n";
}

// -- The servers --

HttpClient::Call Round::send(HttpRequest request, Answered answered)
{
    // An address that ends in "/config?x=1" gives "config". Without a question mark find() returns
    // npos and substr() keeps the whole address.
    const std::string path = request.address.substr(0, request.address.find('?'));
    const bool isGameServer = path.find("/v1/") != std::string::npos;
    // Counting up first makes the first call 1, so no request ever has the number 0.
    mCalls[++mLastCall] = {isGameServer ? ACCOUNT : path.substr(path.rfind('/') + 1), std::move(answered)};
    return mLastCall;
}

void Round::update()
{
    // The queue is emptied before the first answer goes out, because an answer may send a new
    // request. That one lands in the fresh map and waits for the next update() instead of changing
    // the map under this loop.
    for (const auto& [call, request] : std::exchange(mCalls, {})) {
        const auto document = mDocuments.find(request.first);
        HttpAnswer answer;
        // A name without a document still gets its callback, with an HttpAnswer whose result and
        // status are left at their defaults.
        if (document != mDocuments.end())
            answer = {.result = HttpResult::Complete, .status = 200, .body = document->second};
        answer.readDocument();
        request.second(answer);
    }
}

// -- The player --

void Round::play()
{
    // The second start finds what the first has stored. It plays one level instead of two; the ids
    // run to 220 while honest saves end at 190, so levels beyond the player's progress are opened
    // as well.
    for (const bool again : {false, true}) {
        mHand.start();
        mHand.pass(2 * SECOND);
        for (int i = 0; i < (again ? 1 : 2); ++i)
            playLevel(ObjectivesConfig::levelId(1 + mSpoiler.below(220)));
        for (int i = 0; i < 3; ++i)
            leaveScreen();
        visitScreens();
        mHand.end();
    }
}

void Round::playLevel(const std::string& levelId)
{
    constexpr int LONGEST = 10 * 60 * SECOND; // without a match
    if (!LevelController::getInstance().isDefaultLoaded())
        LevelController::getInstance().initLevelsFromJsonFile();
    // Handed over only after the default levels are in. It is an empty record unless the levels
    // are hostile.
    ObjectivesConfigManager::getInstance().onConfigLoaded(mLevels);
    const auto definition =
        std::static_pointer_cast<CoreGameScreenDefinition>(ScreenData::getDef(ScreenData::ID_CORE_GAME));
    definition->mObjectivesId = levelId;
    definition->mSkipPetsMenu = true;
    ActionsManager::getInstance().handleAction(Actions::GOTO_SCREEN_DEFINITION, definition);
    mHand.pass(SECOND);
    // Gives null when some other screen stands on top after the first second.
    const auto level = std::dynamic_pointer_cast<CoreGameScreen>(top());
    if (!level)
        throw std::runtime_error(levelId + " doesn't open");
    CoreGameView& view = static_cast<CoreGameView&>(*level->mView);
    view.initAutoTest();
    int matches = 0, idle = 0;
    // Ends when another screen covers or replaces the level, or quietly after an hour of game
    // time, 216,000 frames. Only 36,000 frames in a row without a match count as an error.
    for (int frame = 0; top() == level && frame < 60 * 60 * SECOND; ++frame) {
        mHand.pass(1);
        // top() is asked again since the frame just passed may have closed the level. exchange()
        // stores the new count and returns the old, so idle restarts whenever the two differ.
        if (top() == level && std::exchange(matches, view.mBoard->game().mMatches) != matches)
            idle = 0;
        if (++idle > LONGEST)
            throw std::runtime_error("a level that doesn't end: " + levelId + ", callout "
                                     + level->mCalloutManager->getCurrentCalloutID());
        if (frame % SECOND == 0)
            mHand.tap({1. * mSpoiler.below(640), 1. * mSpoiler.below(960)});
    }
}

// Those that show the tables, and whatever else opens over the map.
void Round::visitScreens()
{
    const std::string gate = "ID_GATE_" + std::to_string(1 + mSpoiler.below(8));
    const std::string offer = "offer" + std::to_string(1 + mSpoiler.below(3));
    // below() leaves out its bound, hence the 1 that lets TYPE_GOLD itself be drawn. Gate and
    // offer are drawn once for the whole visit.
    const std::pair<std::string_view, Value::Record> SCREENS[] = {
        {ScreenData::ID_SHOP, {{"mType", mSpoiler.below(1 + ShopScreenDefinition::TYPE_GOLD)}}},
        {ScreenData::ID_OFFER, {{"mData", offer}}},
        {ScreenData::ID_DAILY_REWARD, {}},
        {ScreenData::ID_INVITE, {}},
        {ScreenData::ID_FB_LIKE, {}},
        {ScreenData::ID_GATE_LOCKED, {{"mObjectiveId", gate}}},
        {ScreenData::ID_GATE_REWARD, {{"mObjectiveId", gate}}},
        {ScreenData::ID_UPDATE_REWARD, {{"mObjectiveId", std::string(ObjectivesConfig::ID_UPDATE_REWARD_1)}}},
        {ScreenData::ID_FB_BONUS_SCREEN, {}},
        {ScreenData::ID_PETS, {}},
        {ScreenData::ID_LEVELUP, {}},
        {ScreenData::ID_OPTIONS, {}},
        {ScreenData::ID_CREDITS, {}},
        {ScreenData::ID_MESSAGES, {}},
        {ScreenData::ID_SEND_LIVES, {}},
        {ScreenData::ID_RATE_GAME, {}},
    };
    // Back to the map first, so that the screens below open over it and not over what the levels
    // left behind.
    ActionsManager::getInstance().handleAction(ScreenData::ID_MAP);
    for (int i = 0; i < 3; ++i) {
        mHand.pass(SECOND);
        const auto& [screen, changes] = SCREENS[mSpoiler.below(std::size(SCREENS))];
        ActionsManager::getInstance().handleAction(Actions::GOTO_SCREEN_DEFINITION,
                                                   ScreenData::getChangedDef(screen, changes));
        mHand.pass(SECOND);
        leaveScreen();
    }
}

// Touches everything there is.
void Round::leaveScreen()
{
    const Ref<KSScreen> screen = top();
    for (int sweep = 0; sweep < 3; ++sweep)
        for (double y = 940; y > 0; y -= 40) // most buttons stand at the bottom
            for (double x = 20; x < 640; x += 40) {
                // Asked before every tap, so that no tap of this sweep lands on the screen that
                // comes next. A full sweep is 24 rows of 16 taps.
                if (top() != screen)
                    return;
                mHand.tap({x, y});
                mHand.pass(3);
            }
    // A level may outlast all three sweeps without blame, as playLevel() can stop watching one
    // that is still open.
    if (!std::dynamic_pointer_cast<CoreGameScreen>(screen))
        throw std::runtime_error("no touch removes " + screen->mDefinition->mId);
}

void Round::checkForErrors()
{
    // Asks whether there is a manager first, so that the check itself doesn't call for one.
    if (AppStateManager::hasInstance() && AppStateManager::getInstance().isInErrorState())
        throw std::runtime_error("an error, told to the player");
}
