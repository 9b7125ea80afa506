#include "app/Main.h"

#include "analytics/Stat.h"
#include "app/boot/Resources.h"
#include "app/lifecycle/BackKey.h"
#include "app/lifecycle/InactiveController.h"
#include "app/lifecycle/Lifecycle.h"
#include "assets/TesselAssets.h"
#include "core/config/VersionGame.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/SoundManager.h"
#include "core/time/AppTimer.h"
#include "core/time/DateTimeService.h"
#include "core/time/FPSCounter.h"
#include "device/InAppPurchaseManger.h"
#include "device/VideoOfferManager.h"
#include "device/notifications/APN.h"
#include "device/notifications/LocalPushManager.h"
#include "engine/display/Stage.h"
#include "engine/services/Services.h"
#include "engine/services/Social.h"
#include "engine/time/Clock.h"
#include "offers/Promotions.h"
#include "player/User.h"
#include "player/actions/ActionsBoosters.h"
#include "player/actions/ActionsCoins.h"
#include "player/actions/SaleManager.h"
#include "player/catalog/Catalogs.h"
#include "player/catalog/SeedPacksList.h"
#include "rules/LevelParams.h"
#include "server/Connection.h"
#include "shell/Application.h"
#include "shell/Display.h"
#include "shell/Language.h"
#include "shell/MobileNetworkingManager.h"
#include "shell/windows/StartWindows.h"
#include "shop/rewards/PopupWheel.h"
#include "social/OxaSocApi.h"
#include "state/AppState.h"
#include "state/CachedSharedManager.h"
#include "state/Dispatchers.h"
#include "state/LaunchVarsHelper.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "state/NetworkEvent.h"
#include "state/ServerClock.h"
#include "state/SharedStorageService.h"
#include "tutorials/HelperTL.h"
#include "tutorials/map/MapTour.h"
#include "ui/animation/ArmatureAnimation.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/hint/Hint.h"
#include "ui/root/BackLoading.h"
#include "ui/root/PopupConnection.h"
#include "ui/root/Root3d.h"
#include "ui/root/Spinner.h"
#include "ui/view/GUIConstructor.h"

namespace game {
namespace {

using Part = PreloaderItemType;

constexpr double IDLE_INVITATION_MS = 60'000;

template <class... A>
void log(const char* step, const A&... details) {
    Log::add(concat(Main::LOG_CH, step), details...);
}

void logDevice() {
    const auto& device = services().device();
    log("::onInit", device.os, device.runtimeVersion, concat(stage().width(), "x", stage().height()), device.dpi,
        device.language);
    Log::i(Main::LOG_CH, "Capabilities",
           concat("manufacturer=", device.manufacturer, "&reachable=", device.reachable, "&app=", device.appVersion));
    Log::i(Main::LOG_CH, "Device Model", MobileDevicePropertiesUtil::model());
}

/// Their addresses stand in the configuration, so they cannot start before it.
void startAnalytics() {
    Stat::initMobileReferrer();
    Stat::initAppsFlyer();
    Stat::initKeltoStat(OxaSocApi::KT_network_user_id(MobileDevicePropertiesUtil::getSomeID()),
                        Stat::KELTO_STAT_APP_ID(), "", Stat::KELTO_STAT_URL());
    Stat::initDeltaDNA(Stat::STAT_DELTA_DNA_KEY(), MobileDevicePropertiesUtil::getNID(), Stat::STAT_DELTA_DNA_URL(),
                       "ANDROID");
    if (!CachedSharedManager::hasSetting(SharedManager::KEY_UINFO, SharedManager::UID))
        Stat::appInstall();
}

void forwardLoadProgress(const std::string& part, double fraction, const std::string& text) {
    Stat::setLoadProgress(part, fraction);
    Preloader::getInterface()->setLoadPartProgress(part, fraction, text);
}

/// The store keeps them, so that the shop opens without a wait.
void cachePrices() {
    std::vector<std::string> ids = {Connection::PREFIX_STARTER_PACK, Connection::PREFIX_WHEEL};
    for (const Ref<CoinPack>& pack : SeedPacksList::getList())
        ids.push_back(concat(Connection::PREFIX_ORDER_COINS_PACK, pack->id));
    InAppPurchaseManger::getProductsPrice(ids, [](const InAppPurchaseManger::Products& products) {
        std::string known;
        for (const BillingProduct& product : products.value_or(std::vector<BillingProduct>()))
            known += " " + product.itemID;
        Log::i(Main::LOG_CH, "Prices Cached" + known);
    });
}

} // namespace

Main::Main(LaunchOptions options) : _options(std::move(options)) {}

Main::~Main() = default;

std::string Main::getBuildVersion() const {
    return VersionGame::build;
}

void Main::made() {
    log("::constructor");
    _lifecycle = make<Lifecycle>();
    once(*this, ADDED_TO_STAGE, &Main::onAddedToStage);
}

void Main::onAddedToStage() {
    log("::onAddedToStage");
    once(*this, Preloader::GAME_ALLOW_INIT, &Main::onInit);
    Root3d::initTessel(Callback<>([this] { onRootCreated(); }, this));
}

void Main::onInit() {
    logDevice();
    startAnalytics();
    const auto meter = make<FPSCounter>();
    meter->start();
    add(meter);
    SharedManager::init();
    DateTimeService::setServerClock(ServerClock::getUnixTime);
    SoundManager::setPreferenceStore(std::make_unique<SharedStorageService>(SharedManager::KEY_COOKIES));
    MobileNetworkingManager::initDeviceID();
    _preloaderModel.init();
    appState().onLoadPartProgress = forwardLoadProgress;
    Stat::init();
    MobileNetworkingManager::init();
    PopupWheel::install();
    CrossPromo::install(make<Promotions>());
    applyConfiguration();

    // Spread over a few turns, so that the splash never stands still.
    const auto later = [this](double ms, std::function<void()> step) { after(ms, std::move(step), this); };
    later(10, [this] { startUpdater(); });
    later(15, SoundManager::loadPreferences);
    later(17, [this] { startSocialApi(); });
    later(24, [this] { probeNetwork(); });
    Connection::sendSaveToMobServer(false, "", Connection::MOBILE_METHOD_GET_TIME);
}

void Main::applyConfiguration() {
    const Value config = Resources::configDataObject();
    Connection::setConfig(config);
    if (_options.shortcut && !config["throwaway"].truthy())
        Shortcut::cutOffBackends();
    Autolog::setEndpoint(config["error_report"].toText(), config["error_report_user"].toText());
    for (const char* provider : {VideoProvider::ADCOLONY, VideoProvider::VUNGLE})
        if (const Value priority = config[concat("enable_video_", provider)]; priority.truthy())
            VideoOfferManager::registerProvider({provider, priority.toNumber()});
}

void Main::startUpdater() {
    _updater = make<UpdateManagerMobile>(_preloaderModel);
    once(*_updater, UpdateManagerMobile::ASSETS_SYNCED, &Main::allowShowPreloader);
    _updater->on(UpdateManagerMobile::ASSETS_LOADER_COMPLETE, this, [this] {
        log("::onUpdateLoadComplete");
        allowWorkWithTessel();
    });
    _updater->init();
}

void Main::startSocialApi() {
    once(OxaSocApi::dispatcher(), NetworkEvent::INIT_OK, &Main::onSocialAPI_initialized);
    EventManager::add(NetworkEvent::API_ERROR, this, &Main::onSocialApiFailed);
    OxaSocApi::init(LaunchVarsHelper::launchVars());
}

void Main::onSocialAPI_initialized() {
    EventManager::remove(NetworkEvent::API_ERROR, this, &Main::onSocialApiFailed);
    appState().setLoadPartProgress(Part::SOCIAL_API_INIT, 1);
    allowAuth();
}

/// The launch has named a network that cannot be had. The game starts without one.
void Main::onSocialApiFailed() {
    OxaSocApi::disableApi();
    OxaSocApi::init(LaunchVarsHelper::launchVars().copy().set("network", OxaSocApi::NO));
}

void Main::probeNetwork() {
    LocalPushManager::cancelAFKLocalPushes();
    const auto onSettled = [] {
        log("::onNetworkCheckerReady");
        appState().setLoadPartProgress(Part::NETWORK_OK, 1);
    };
    NetworkChecker::checkNetwork(true).then(onSettled, onSettled, this);
}

void Main::onRootCreated() {
    log("::onRootCreated");
    DialogManager::init(Root3d::instance());
    Root3d::instance().setTouchable(false);
    GUIConstructor::initialize(DimensionManager::W(), DimensionManager::H(), 1, 1,
                               TesselAssets::getConstructorArtScale());
    Display::initLayers();
    ArmatureAnimation::init();
    HelperTL::install();
    MapTour::install();
    DimensionManager::addEventListener(DimensionManager::RESIZE, this, &Main::onResize);
    onResize();
    allowWorkWithTessel();
    allowShowPreloader();
}

void Main::onResize() {
    log("::onResize - Start");
    const int width = DimensionManager::W(), height = DimensionManager::H();
    DimensionManager::setGuiScale(1);
    DimensionManager::setW_S(width);
    DimensionManager::setH_S(height);
    DimensionManager::setGuiRect({0, 0, static_cast<double>(width), static_cast<double>(height)});
    Root3d::instance().setScale(1);
    Root3d::instance().gameContainer().setRotation(0);
    BackLoading::onResize();
    displayDispatcher().emit(RESIZE_RECALCULATION_COMPLETE);
    log("::onResize - End", width, height);
}

void Main::allowShowPreloader() {
    if (!_allowShowPreloader.arrive())
        return;
    Display::createMenuPanel();
    const bool hasFacebook = services().social().supported();
    log("::allowShowPreloader - Facebook is", hasFacebook ? "supported" : "not supported");
    if (hasFacebook)
        Stat::allowSharely();
}

void Main::allowWorkWithTessel() {
    log("::allowWorkWithTessel -", _allowTessel.arrivals);
    if (!_allowTessel.arrive())
        return;
    TesselAssets& assets = TesselAssets::instance();
    once(assets, TesselAssetsEvent::ANIMATIONS_LOAD_COMPLETE, &Main::onTesselAssetsLoaded);
    assets.init();
    assets.load([](double ratio) { appState().setLoadPartProgress(Part::ASSETS, ratio); }, this);
}

void Main::onTesselAssetsLoaded() {
    TesselAssets::instance().loadConfig([this] { initInternalConfigAndResources(); }, this);
    Spinner::loadTexture();
}

void Main::initInternalConfigAndResources() {
    log("::initInternalConfigAndResources");
    once(GLOBAL_DISPATCHER(), NetworkEvent::LANG_READY, &Main::gameReady);
    Language::loadLanguage(_options.language);
    LevelParams::setLevelFile(TesselAssets::instance().getConfig("levels_android"));
    initCatalogs();
    cachePrices();
    allowAuth();
}

void Main::allowAuth() {
    if (!_allowAuth.arrive())
        return;
    if (_options.shortcut)
        _options.shortcut->prepareSave();
    GLOBAL_DISPATCHER().on(NetworkEvent::UPDATE_USER, this, &Main::update_user);
    once(EventManager::bus(), NetworkEvent::AUTH_OK, &Main::auth_ok);
    if (OxaSocApi::isSoc())
        EventManager::add(NetworkEvent::NETWORK_ERROR, this, &Main::onSocialAuthFailed);
    Connection::auth();
}

/// The game server does not take the player of the launch's network.
void Main::onSocialAuthFailed() {
    EventManager::remove(NetworkEvent::NETWORK_ERROR, this, &Main::onSocialAuthFailed);
    Connection::cancelCurrentRequests();
    onSocialApiFailed();
    Connection::auth();
}

void Main::auth_ok() {
    log("::auth_ok");
    EventManager::remove(NetworkEvent::NETWORK_ERROR, this, &Main::onSocialAuthFailed);
    ActionsCoins::init();
    ActionsBoosters::init();
    appState().setLoadPartProgress(Part::AUTH_OK, 1);
    GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::AUTH_CHANGE));
    gameReady();
}

void Main::gameReady() {
    if (!_allowGameReady.arrive())
        return;
    log("::showMainMenu");
    appState().loadTime = static_cast<int>(appTimer() / 1000);
    MobileNetworkingManager::initGameServiceNetwork();
    Hint::init(&Root3d::instance());
    InactiveController::init(IDLE_INVITATION_MS, inviteIdlePlayer, StartWindows::greetNewDay);
}

void Main::onHidePreloader() {
    appState().onLoadPartProgress = nullptr;
    _preloaderModel.onHidePreloader();
    Stat::loadFinished();
    Stat::appLaunch();
    SaleManager::instance().emit(SaleManager::INIT);

    NetworkChecker::dispatcher().on(NetworkChecker::CONNECTION_LOST_POPUP, this, [] { PopupConnection::show(false); });
    NetworkChecker::dispatcher().on(NetworkChecker::CONNECTION_AVAILABLE, this, [] {
        PopupConnection::show(true);
        InAppPurchaseManger::restoreTransactions();
        StartWindows::greetNewDay();
    });
    // A purchase may wait for its buyer.
    EventManager::add(ApplicationEvents::SOCIAL_NETWORK_CHANGED, this, InAppPurchaseManger::restoreTransactions);
    NetworkChecker::checkNetwork();
    APN::subscribe(); // not before it is known who plays
    BackKey::install();
    if (_options.shortcut)
        _options.shortcut->go();
}

void Main::update_user(NetworkEvent& event) {
    const int before = player().mirel_level();
    player().updateFromObject(event.param);
    const int now = player().mirel_level();
    SocApiUser* profile = OxaSocApi::socApiUser();
    if (profile)
        profile->level = now;
    log("::update_user - action_seeds", player().action_seeds, profile ? profile->network_id : "null");
    log("::update_user -", concat(before, "->", now));
    if (before == 0 || now == before)
        return;
    log("::update_user - not update map");
    Stat::userLevelUp(now);
}

void Main::once(Dispatcher& source, std::string_view type, void (Main::*handler)()) {
    source.on(type, this, [this, handler, heard = false]() mutable {
        if (!std::exchange(heard, true))
            (this->*handler)();
    });
}

} // namespace game
