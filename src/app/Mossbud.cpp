/*
 * Sets up the game's managers and services on the parts in Machine, in steps that the window's
 * events and timer drive. init() waits for the first size, onFirstSize() shows the splash, and
 * start() then builds the managers in one go, in an order where later ones use earlier ones. Two
 * things still run after that: the scene and the counted extensions. Both report to finish(), and
 * whichever comes last starts the AppStateManager. From then on onFrame() keeps network, storage,
 * sound and extensions going, until onDispose() takes down the singletons and puts back the static
 * settings.
 */
#include "app/Mossbud.h"

#include "app/ScriptedFinger.h"
#include "app/actions/ActionHandlerAds.h"
#include "app/actions/ActionHandlerAnalytics.h"
#include "app/actions/ActionHandlerCheats.h"
#include "app/actions/ActionHandlerFacebook.h"
#include "app/actions/ActionHandlerMossbud.h"
#include "app/actions/ActionHandlerSwrve.h"
#include "app/actions/ActionsFramework.h"
#include "app/actions/AutoTestRun.h"
#include "app/actions/LevelAtStart.h"
#include "app/phone/PhoneServices.h"
#include "app/phone/ScriptedPhone.h"
#include "app/tables/RemoteConfigs.h"
#include "app/tables/ScreenTable.h"
#include "app/tables/VersionConfig.h"
#include "backend/analytics/SwrveClient.h"
#include "backend/analytics/SwrveExludeFromLiveCheck.h"
#include "backend/facebook/FacebookLogin.h"
#include "backend/facebook/StandInExtension.h"
#include "backend/gameserver/BackendGameService.h"
#include "backend/gameserver/Extern.h"
#include "base/Log.h"
#include "configs/Config.h"
#include "configs/LoadGroups.h"
#include "framework/assets/AssetManager.h"
#include "framework/audio/AudioManager.h"
#include "framework/graphics/ButtonId.h"
#include "framework/services/DesktopController.h"
#include "framework/services/DeviceController.h"
#include "framework/services/ExtDunmarrow.h"
#include "framework/services/FacebookUsers.h"
#include "framework/services/NotificationService.h"
#include "framework/services/SwrveHelper.h"
#include "framework/services/SwrveService.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/KSConfigManager.h"
#include "framework/settings/Settings.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/Device.h"
#include "framework/shell/SceneManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ErrorHandler.h"
#include "framework/stack/ScreenData.h"
#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/friends/FacebookUsersService.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SessionData.h"
#include "metagame/progression/PetController.h"
#include "metagame/shop/EcommerceService.h"
#include "metagame/shop/ScriptedStore.h"
#include "metagame/shop/ShopConfig.h"
#include "metagame/shop/ShopDelivery.h"
#include "platform/Date.h"
#include "platform/Files.h"
#include "platform/Picture.h"
#include "scene/Image.h"
#include "screens/callouts/CalloutConfig.h"
#include "screens/callouts/CalloutViews.h"
#include "screens/level/CoreGameScreen.h"
#include "screens/level/CoreGameView.h"
#include "screens/loading/LoadingScreen.h"
#include "screens/map/MapBackground.h"

#include <thread>

namespace {

// Gives LoadGroups functions instead of values, so the current pet, the highest level and the map
// are looked up when a group is asked for. They change while the game runs, and some of these
// singletons may not be there yet at this point.
void connectLoadGroups()
{
    LoadGroups::setGame({
        .getPetAnimId = [](std::string_view family) { return PetController::getInstance().getCurPet(family)->mAnimId; },
        .getSelectedPetFamilyId = [] { return PetController::getInstance().getSelectedPetFamilyId(); },
        .getPetFamilyIds =
            [] {
                return std::vector<std::string>(PetConfig::SEQ_PET_FAMILIES.begin(), PetConfig::SEQ_PET_FAMILIES.end());
            },
        .getHighestLevelBg =
            [] {
                // A level without objectives has no background, which -1 stands for.
                const auto level = ObjectivesConfig::getInstance().getObjectives(profile().getHighestLevelId());
                return level ? level->mImgBg : -1;
            },
        .addMapImages = [](AssetLoaderBulk& loader) { MapBackground::getInstance().addImagesToAssetLoader(loader); },
    });
}

// More turns are for the level that the player has just lost.
void connectShop(HttpClient& http, LocalStorage& storage)
{
    // Looked up anew at each call, as the level screen comes and goes. It gives null when there is
    // no level screen or when the level was won.
    const auto lostLevel = [] {
        const auto game =
            std::dynamic_pointer_cast<CoreGameScreen>(AppStateManager::getInstance().getScreenType<CoreGameView>());
        return game && !game->mEndGameData->success() ? game : nullptr;
    };
    // The first function answers 1000 while a lost level is there and 0 otherwise. The second
    // counts on that level, so it may only run while the first answers more than 0.
    ShopDelivery::getInstance().mKinds[std::string(ShopConfig::MORE_TURNS_ID)] = {
        [lostLevel] { return lostLevel() ? 1000 : 0; },
        [lostLevel](int amount, bool) { lostLevel()->doMoreTurns(amount); }};

    std::unique_ptr<IInAppPurchase> store;
    // A desktop takes the Android branch too, since only iOS is asked for.
    if (ConfigFramework::isIos())
        store = std::make_unique<IOSInAppPurchase>();
    else
        store = std::make_unique<AndroidInAppPurchase>();
    EcommerceService::use(std::make_shared<EcommerceService>(create<MBInAppPurchase>(std::move(store), http, storage)));
}

// An empty data folder stays empty. Joined with "shared" it would become a relative path, and the
// files would land wherever the program was started.
std::filesystem::path sharedFolder(const HostDevice& device)
{
    const std::filesystem::path folder = device.dataFolder();
    return folder.empty() ? folder : folder / "shared";
}

} // namespace

Mossbud::Splash Mossbud::readSplash(const std::filesystem::path& assets)
{
    // launch::async makes it begin at once on another thread; without it the reading could be put
    // off until get(). The path is built before that thread starts, so the caller's assets needn't
    // outlive this call. A file that can't be read gives an empty result, not an exception.
    return std::async(std::launch::async, [path = assets / "res/root/splash.pix"] {
        const auto file = readFile(path);
        return file ? readPicture(*file) : std::nullopt;
    });
}

// Only gets ready to listen: the rest waits until the window reports its size, which the splash
// needs.
void Mossbud::init()
{
    SceneManager::getInstance().setWindow(mMachine.window);
    mMachine.window->addEventListener(Window::RESIZE, Listener(this, &Mossbud::onFirstSize));
    if (!mMachine.switches.presses.empty())
        mFinger = create<ScriptedFinger>(mMachine.window, mMachine.switches.presses);
}

void Mossbud::onFirstSize()
{
    // Taken off first, for a later RESIZE would otherwise run start() a second time and build a
    // second set of managers.
    mMachine.window->removeEventListener(Window::RESIZE, Listener(this, &Mossbud::onFirstSize));
    showSplash();
    mMachine.window->timer().after(1, Callback<>(this, &Mossbud::start)); // the splash shows meanwhile
}

// As wide as the window, in its middle.
void Mossbud::showSplash()
{
    // get() waits for the reading thread if it isn't done, and can be called once only. valid()
    // covers a Machine that was given no splash. In both cases without a picture the game goes on,
    // with just a line in the log.
    const auto pixels = mMachine.splash.valid() ? mMachine.splash.get() : std::nullopt;
    if (!pixels)
        return trace("Mossbud: no splash in", mMachine.assets.string());
    const PixelArea window = mMachine.window->size();
    const auto splash = create<Image>(create<Texture>(mMachine.window->renderer().createTexture(*pixels)));
    // The scale comes first, for the height used below has to be the scaled one. A picture of 640
    // by 960 in a window of 800 by 1300 grows by 1.25 to 800 by 1200 and moves down by 50. One
    // that is higher than the window gets a negative place and loses as much at the top as at the
    // bottom.
    splash->setScale(window.width / splash->width());
    splash->setPosition(0, (window.height - splash->height()) / 2);
    SceneManager::getInstance().getNativeStage()->addChild(splash);
    onStep("splash");
}

// The order matters. The configs tell the services which platform this is; initProfile() needs the
// DeviceController from initServices(); initSwrve() and initTables() need the managers from
// initAppManager(); initAnalytics() sends actions, so the handlers from initStateManager() must be
// there, and it starts the client that initSwrve() made.
void Mossbud::start()
{
    readAndSetConfigs();
    initServices();
    initAppManager();
    initProfile();
    initSwrve();
    initTables();
    initStateManager();
    initErrorHandler();
    initVersion();
    initAnalytics();
    // Runs from the timer, when startExtensions() below has already counted its extensions. So the
    // scene can't find a count of 0 just because nothing has been counted yet.
    mMachine.window->timer().after(1, Callback<>(this, &Mossbud::initScene));
    startExtensions();
    onStep("managers");
}

// Fills the static settings that the other steps read. The device comes before anything that asks
// isIos(), isAndroid() or isDesktop(), because those answers depend on it.
void Mossbud::readAndSetConfigs()
{
    ConfigFramework::APP_NAME = VersionConfig::APP_NAME;
    ConfigFramework::APP_VERSION = VersionConfig::APP_VERSION;
    // With the --as switch a desktop passes for a phone from here on, as both Device and
    // ConfigFramework get the disguised values.
    const DeviceInfo info = mMachine.switches.disguise(mMachine.device.info());
    Device::setInfo(info);
    ConfigFramework::setDevice(info.version, info.manufacturer);
    ConfigFramework::ENSURE_VERSION = ConfigFramework::isAndroid() || ConfigFramework::isIos();
    // Keeps what follows the last "-g" of a build's name: "1.4-12-g3fa9c1e" becomes "3fa9c1e". The
    // client's and the framework's are then joined with a dash.
    const auto hash = [](std::string_view build) { return std::string(build.substr(build.rfind("-g") + 2)); };
    ConfigFramework::DEVICE_VERSION = hash(VersionConfig::CLIENT) + "-" + hash(VersionConfig::FRAMEWORK);

    // A desktop matches neither case and keeps the URL as it is.
    if (ConfigFramework::isIos())
        Config::APP_STORE_URL = "itms-apps://itunes.apple.com/app/" + Config::IOS_STORE_ID;
    else if (ConfigFramework::isAndroid())
        Config::APP_STORE_URL = "https://play.google.com/store/apps/details?id=" + Config::ANDROID_STORE_PACKAGE;
    if (!ConfigFramework::isDesktop())
        Config::UNITY_ADS_ID = ConfigFramework::isIos() ? Config::UNITY_ADS_IOS_ID : Config::UNITY_ADS_ANDROID_ID;
    ConfigFramework::FACEBOOK_APP_NAME = "mossbud";
    ConfigFramework::FACEBOOK_PAGE_ID = Config::FACEBOOK_PAGE_ID;
    ConfigFramework::FACEBOOK_READ_PERMS = Config::FACEBOOK_READ_PERMS;
    ConfigFramework::FACEBOOK_WRITE_PERMS = Config::FACEBOOK_WRITE_PERMS;
    ConfigFramework::GAME_CONFIG_SAVE_NAME = Config::GAME_CONFIG_SAVE_NAME;
    ConfigFramework::SWRVE_CONFIG_SAVE_NAME = Config::SWRVE_CONFIG_SAVE_NAME;

    RemoteConfigs::registerAll();
    // Comes last, so that a switch has the final word over the assignments above when both mean
    // the same field.
    mMachine.switches.apply();
}

// Services without a client of their own answer as if nobody were there.
void Mossbud::initServices()
{
    // Kept as a member besides being the GameServer, for onNotificationToken() and sendLast() need
    // it as a BackendGameService.
    mServer = create<BackendGameService>(mMachine.http, mMachine.window);
    mServer->onError = [](const ErrorInfo& error) { ErrorHandler::getInstance().handleError(error); };
    GameServer::use(mServer);
    // Only for a machine that poses as a phone. It has to be among the extensions before
    // getFBInteraction() is given them below.
    if (!mMachine.switches.platform.empty() && !FacebookInteraction::APP_ID.empty())
        mMachine.extensions.add(FacebookLogin::EXTENSION_ID, create<StandInExtension>(mMachine.http));
    IFBInteraction::use(
        FacebookLogin::getFBInteraction(mMachine.extensions, mMachine.http, mMachine.device, mMachine.window->timer()));
    FacebookUsers::use(create<FacebookUsersService>());
    Extern::use(std::make_shared<Extern>(mMachine.http));
    // Borrowed from the Machine, so onDispose() has to clear it again.
    KSConfigManager::sStorage = &mMachine.storage;
    // Without a folder the manager gets no network, worker or renderer either.
    AssetManager::initme(mMachine.assets.empty() ? AssetServices()
                                                 : AssetServices{mMachine.assets, &mMachine.http, &mMachine.worker,
                                                                 &mMachine.window->renderer()});
    // Joins the extensions before usePhoneServices() receives them, and so before the
    // DeviceController is initialised.
    if (!mMachine.switches.platform.empty())
        ScriptedPhone::addTo(mMachine.extensions, mMachine.window, sharedFolder(mMachine.device));
    if (ConfigFramework::isDesktop())
        DeviceController::use(create<DesktopController>(mMachine.window));
    else
        usePhoneServices(mMachine.extensions, mMachine.sound);
    DeviceController::getInstance().initialise();
    // Purchases follow a script only when outcomes have been set for them; otherwise StoreIAP
    // stays untouched here.
    if (!ScriptedStore::OUTCOMES.empty())
        StoreIAP::use(create<ScriptedStore>(mMachine.storage, mMachine.window->clock()));
}

// Makes the ActionsManager, to which initSwrve() and initStateManager() add their handlers, and
// the AppManager, whose timer and real-time objects later steps take.
void Mossbud::initAppManager()
{
    ActionsManager::use(std::make_shared<ActionsManager>(mMachine.window->clock()));
    AppManager& app = AppManager::getInstance();
    app.init(mMachine.window);
    // Set by hand, since the game begins in the foreground without a RESUME. After that the two
    // events keep the flag right.
    AssetLoaderBulk::setInForeground(true);
    app.addEventListener(Events::SUSPEND, Listener([](Event&) { AssetLoaderBulk::setInForeground(false); }));
    app.addEventListener(Events::RESUME, Listener([](Event&) { AssetLoaderBulk::setInForeground(true); }));
    // Network, storage, sound and extensions are updated from the next frame on, when start() has
    // long returned.
    mMachine.window->addEventListener(Window::ENTER_FRAME, Listener(this, &Mossbud::onFrame));
}

// Needs the DeviceController and the app's name. Later steps reach what it makes through
// profile(), as does the mute setting at its end.
void Mossbud::initProfile()
{
    const std::string deviceId =
        DeviceController::getInstance().getDeviceId(KSUtils::encodeBase64(ConfigFramework::APP_NAME));
    const std::string machineId = mMachine.device.machineId(); // phones have none, but their service knows the device
    // The machine's own id wins where there is one, and the DeviceController's id fills in for it.
    // mDeviceId below is the DeviceController's in either case.
    ProfileMossbud::use(std::make_shared<ProfileMossbud>(mMachine.storage, mMachine.window->clock(),
                                                         machineId.empty() ? deviceId : machineId));
    SessionData::getInstance(); // the session begins now, not when somebody asks for it
    profile().mDeviceInfoText = DeviceController::getInstance().getDeviceInformation();
    profile().mDeviceId = deviceId;
    if (!ConfigFramework::ACCESS_TOKEN_OVERRIDE.empty()) {
        // 192 hours, or 691,200,000 milliseconds: eight days from now by the device's clock. A
        // token that was set by hand comes without an end of its own, so it is given one.
        constexpr std::int64_t VALID = 192 * 3'600'000LL; // milliseconds
        profile().mFBAccessToken = ConfigFramework::ACCESS_TOKEN_OVERRIDE;
        profile().mFBExpiresAt = create<Date>(mMachine.window->clock().deviceTime() + VALID);
    }
    // Waits for the profile, which knows whether the player has muted the game.
    AudioManager::use(std::make_shared<AudioManager>(&mMachine.sound));
    AudioManager::getInstance().setMuted(profile().mMuted);
}

// Lives and pets begin with the settings that the device has kept.
void Mossbud::initTables()
{
    // The tables and connections come first, then the saved settings, and LivesController last, so
    // that it is built with those settings already in place.
    fillScreenTable();
    CalloutConfig::reset();
    CalloutViews::connect();
    connectLoadGroups();
    RemoteConfigs::applySaved();
    // The loading screen gets one function that begins the loading and another that tells whether
    // it is finished, so it doesn't have to know RemoteConfigs.
    LoadingScreen::sLoadConfigs = [] { RemoteConfigs::getInstance().load(); };
    LoadingScreen::sAreConfigsFinished = [] { return RemoteConfigs::getInstance().isFinished(); };
    LivesController::use(std::make_shared<LivesController>(AppManager::getInstance().getRealTimeObjMgr()));
}

void Mossbud::initStateManager()
{
    connectShop(mMachine.http, mMachine.storage);
    // One object in two roles: the singleton for the screens and, further down, a handler in the
    // row of actions.
    const auto screens = std::make_shared<AppStateManager>();
    AppStateManager::use(screens);
    // The first that takes an action ends its way.
    ActionsManager& actions = ActionsManager::getInstance();
    // Stands ahead of the other handlers added here, so it gets to see an action before they can
    // end its way. Level 0 means that no level was asked for.
    if (mMachine.switches.level > 0)
        actions.addActionHandler(create<LevelAtStart>(mMachine.switches.level, mMachine.switches.seed));
    actions.addActionHandler(create<ActionHandlerFacebook>());
    actions.addActionHandler(create<ActionsFramework>(mMachine.device));
    if (Settings::MAKERS) {
        actions.addActionHandler(create<ActionHandlerCheats>());
        // Kept for onDispose(), which has to end it before the singletons go. In a build for
        // players it stays null.
        actions.addActionHandler(mAutoTestRun = create<AutoTestRun>());
    }
    actions.addActionHandler(create<ActionHandlerAds>());
    // Extensions that this handler starts go through startExtension() as well, so they are counted
    // and the first screen waits for them too.
    actions.addActionHandler(create<ActionHandlerAnalytics>(
        mMachine.extensions,
        [this](const std::string& name, std::function<void()> start) { startExtension(name, std::move(start)); }));
    actions.addActionHandler(screens);
    actions.addActionHandler(std::make_shared<ActionHandlerMossbud>());
}

void Mossbud::initErrorHandler()
{
    // Leaving here also skips giveUp and the two storage callbacks, so without popups a failed
    // save isn't reported through them.
    if (!ConfigFramework::ENABLE_ERROR_POPUPS)
        return;
    // The facts are gathered when an error happens, not now: the screen, the connection and the
    // player will be others by then. Somebody who isn't logged in leaves name, email and fbid
    // empty.
    ErrorHandler::getInstance().listen(&mMachine.http, [] {
        const DeviceController& device = DeviceController::getInstance();
        const FacebookUsers::Me me = FacebookUsers::getInstance().me().value_or(FacebookUsers::Me());
        return ErrorDetails::Facts{.lastImageProcessed = AssetLoaderBulk::sLastTextureAdded,
                                   .screenTrace = AppStateManager::getInstance().screenTrace(),
                                   .deviceUid = profile().mDeviceId,
                                   .deviceInformation = device.getDeviceInformation(),
                                   .connectionInformation = device.getConnectionInformation(),
                                   .clientUid = profile().mUid,
                                   .name = me.name,
                                   .email = me.email,
                                   .fbid = me.id};
    });
    ErrorHandler::getInstance().onHopeless = mMachine.giveUp;
    // These two belong together: a failure has the ErrorHandler tell the player, and the recovery
    // takes away the popup of exactly that id.
    mMachine.storage.onFailure = Callback<const std::string&>(
        [](const std::string& store) { ErrorHandler::getInstance().handleUnableToSave(store); });
    mMachine.storage.onRecovery =
        Callback<>([] { AppStateManager::getInstance().endError(ScreenData::ID_ERROR_POPUP_UNABLE_TO_SAVE); });
}

// Adds three lines to the version text: client and framework, then the two service versions, then
// the game config's.
void Mossbud::initVersion()
{
    ConfigFramework::VERSION.append("C:").append(VersionConfig::CLIENT).append(" F:").append(VersionConfig::FRAMEWORK);
    ConfigFramework::VERSION.append("\nBG:").append(VersionConfig::CLIENT_GAMESERVICE_API_VERSION);
    ConfigFramework::VERSION.append(" BU:").append(VersionConfig::CLIENT_USERSERVICE_API_VERSION);
    ConfigFramework::VERSION.append("\nG:").append(VersionConfig::GAME_CONFIG_VERSION);
}

// Before anything happens that analytics want to hear of.
void Mossbud::initSwrve()
{
    const auto client = create<SwrveClient>(mMachine.http, mMachine.storage, mMachine.window->clock(),
                                            AppManager::getInstance().getTimer(),
                                            SwrveClient::Account{Config::SWRVE_APP_ID, Config::SWRVE_API_KEY});
    // Goes to sendErrorDetails(), unlike the server's errors, which go to handleError().
    client->onError = [](const ErrorInfo& error) { ErrorHandler::getInstance().sendErrorDetails(error); };
    client->mExcludeFromLiveCheck = &SwrveExludeFromLiveCheck;
    // Connects the buttons and the location by function pointers, so neither needs to know the
    // profile or the client. The location is asked for at each call, because it changes as the
    // player moves on.
    ButtonId::sReport = &SwrveHelper::doButtonEvent;
    SwrveHelper::sLocation = [] { return profile().getLocation(); };
    SwrveService::use(client);
    // Added before initStateManager() adds its handlers, so this one stands ahead of them.
    ActionsManager::getInstance().addActionHandler(create<ActionHandlerSwrve>());
}

// Sends its actions through the ActionsManager, so the handlers must have been added by now. The
// client starts between the two actions: after the init, and before the session is announced.
void Mossbud::initAnalytics()
{
    ActionsManager& actions = ActionsManager::getInstance();
    actions.handleAction(Actions::ANALYTICS_INIT);
    // An empty key or id is a mistake in the build and not something that can pass at run time, so
    // the start ends here with an exception.
    if (Config::SWRVE_API_KEY.empty() || Config::SWRVE_APP_ID.empty())
        throw std::logic_error("The analytics service needs a key and an id: see BuildSettings.h");
    SwrveService::getInstance().start(ConfigFramework::APP_VERSION);
    actions.handleAction(Actions::ANALYTICS_SESSION_START);
    // On a desktop neither case holds and the store's name stays as it was.
    if (ConfigFramework::isAndroid())
        ConfigFramework::APP_STORE_SWRVE = ConfigFramework::APP_STORE_GOOGLE;
    else if (ConfigFramework::isIos())
        ConfigFramework::APP_STORE_SWRVE = ConfigFramework::APP_STORE_APPLE;
}

// Both are counted before this returns, but their functions run later, from the timer.
void Mossbud::startExtensions()
{
    startExtension("notifications", [this] {
        NotificationService::getInstance().initialise(Config::GOOGLE_PROJECT_ID, ConfigFramework::ANDROID_DEBUGGABLE);
        // The service is initialised in any case, but a token is only asked for when the player
        // wants notifications.
        if (profile().mWantNotifications)
            NotificationService::getInstance().subscribe(
                Callback<const std::string&>(this, &Mossbud::onNotificationToken));
    });
    startExtension("ads", [] {
        ExtDunmarrow& ads = ExtDunmarrow::getInstance();
        ads.initialise({.dunmarrowUrl = ConfigFramework::DUNMARROW_AD_URL,
                        .admobId = Config::ADMOB_ID,
                        .millennialId = Config::MILLENNIAL_ID,
                        .inmobiId = Config::INMOBI_ID,
                        .unityAdsId = Config::UNITY_ADS_ID},
                       Config::UNITY_ADS_DEBUG_MODE, false);
        // The count goes down when this function returns, not when Unity Ads is ready. So the
        // first screen doesn't wait for that callback, and UNITY_ADS_INITED may change while the
        // game is already running.
        if (Config::UNITY_ADS_ENABLED)
            ads.initUnityAds(Config::UNITY_ADS_ID,
                             Callback<bool>([](bool isReady) { Config::UNITY_ADS_INITED = isReady; }),
                             Config::UNITY_ADS_DEBUG_MODE);
    });
}

// It may come when the player has registered long ago.
void Mossbud::onNotificationToken(const std::string& token)
{
    // The token is kept in the profile in any case. It is sent from here only if the profile has a
    // current token and the server knows the player.
    profile().addNotificationToken(token);
    if (!profile().mCurrentDeviceToken.empty() && mServer->isRegistered())
        mServer->pushDeviceToken();
}

void Mossbud::startExtension(const std::string& name, std::function<void()> start)
{
    // Counted now and not when the timer fires, so that a finish() in between can't open the game
    // too early.
    ++mExtCount;
    const auto run = [this, name, start] {
        // One that fails is missing, but keeps nobody waiting.
        const struct Counted {
            // The destructor lowers the count even if start() throws.
            Mossbud& game;
            ~Counted() { --game.mExtCount; }
        } counted{*this};
        start();
    };
    // Two calls of their own, so finish() still comes after a run that ended with an exception.
    // They rely on the timer keeping their order. With two extensions the count goes from 2 to 1,
    // where finish() returns at once, and then to 0, where it goes on if the scene is ready.
    mMachine.window->timer().after(1, Callback<>(this, run));
    mMachine.window->timer().after(1, Callback<>(this, &Mossbud::finish));
}

void Mossbud::initScene() { SceneManager::getInstance().init(Callback<>(this, &Mossbud::onSceneReady)); }

// The flag has to be set before finish() looks at it. If extensions are still starting, finish()
// does nothing here and the last of them calls it again.
void Mossbud::onSceneReady()
{
    mSceneReady = true;
    onStep("scene");
    finish();
}

// Called by the scene and after each extension. The order of the conditions matters: mFinished is
// only set once the other two let it pass, so an early call doesn't use up the one start. An
// extension that is started later can't start the screens again.
void Mossbud::finish()
{
    if (!mSceneReady || mExtCount > 0 || std::exchange(mFinished, true))
        return;
    onStep("extensions");
    AppStateManager::getInstance().start();
}

// These four only move on when they are updated, once a frame on the window's thread.
void Mossbud::onFrame()
{
    mMachine.http.update();
    mMachine.storage.update();
    mMachine.sound.update();
    mMachine.extensions.update();
}

// Waits while the game server or the analytics client still has something under way, for two
// seconds at most. With pauses of 5 milliseconds that is up to about 400 rounds.
void Mossbud::sendLast()
{
    using namespace std::chrono_literals;
    const auto end = std::chrono::steady_clock::now() + 2s;
    const auto isBusy = [this] { return !mServer->isIdle() || !SwrveService::getInstance().isIdle(); };
    // mServer is asked first, because isBusy() uses it. It is null if the window closed before
    // start() ran, and then there is nothing to wait for.
    while (mServer && isBusy() && std::chrono::steady_clock::now() < end) {
        std::this_thread::sleep_for(5ms);
        // No frames come any more, so onFrame() doesn't run and the network and the timer are
        // moved on by hand.
        mMachine.http.update();
        mMachine.window->timer().update();
    }
}

// The order counts: the test run and the analytics client still use other singletons, so they end
// before clear(). The statics below aren't singletons and would carry over into the next game in
// the same process, as in tests.
void Mossbud::onDispose()
{
    // Null in a build for players, or if start() never ran.
    if (mAutoTestRun)
        mAutoTestRun->dispose();           // gives back what it has changed, while there is somebody to take it
    SwrveService::getInstance().dispose(); // keeps what it couldn't tell any more
    Singletons::clear();
    Settings::release();
    Config::APP_STORE_URL.clear(); // of the device
    Config::UNITY_ADS_ID = "null";
    AssetManager::deinit();
    KSConfigManager::sStorage = nullptr;
}
