#include "shell/Display.h"

#include "assets/TesselAssets.h"
#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "device/InAppPurchaseManger.h"
#include "engine/time/Clock.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "player/saves/Saves.h"
#include "server/ConnectionState.h"
#include "shell/windows/StartWindows.h"
#include "state/SharedManager.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogContainer.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/dialogs/requests/MapDialogs.h"
#include "ui/effects/particles/ParticleManager.h"
#include "ui/root/BackLoading.h"
#include "ui/root/Root3d.h"
#include "ui/view/GUIHelper.h"

namespace game {
namespace {

constexpr const char* SWITCH_CH = "[Display]::switchScreen";

void addSpinner(std::string_view reason) {
    BackLoading::addSpinner(1.5, 0.1, reason);
}

void showStill() {
    BackLoading::makeScreenshot();
    BackLoading::addToStage();
}

/// In this order, because the spinner stays while the root is locked. The lock of a login or logout stays too, until
/// that has ended: the save that is there meanwhile may be given up.
void uncover(Sprite& map) {
    BackLoading::fadeBack();
    if (!connectionState().isUserConnection)
        Root3d::instance().setTouchable(true);
    BackLoading::removeSpinner();
    GUIHelper::ignoreDoubleTap(map); // whose second half would open what stands where the way here was
}

void raiseDialogs() {
    Root3d::instance().add(&DialogManager::container());
}

bool hasMine() {
    return screenTable().hasMine && screenTable().hasMine();
}

/// The layers, the screens in them, and the steps from one screen to another.
class Switcher : public Object {
public:
    void initLayers();
    void showLoadingScreen();
    void toGame(int level);
    void toMirelWorld();
    void toMainMap();
    void toMine();
    void leaveLevel();
    void whenMapReady(std::function<void()> callback);

    ScreenRef<LoadingScreenFace> menuPanel;
    ScreenRef<MapHudFace> screenMap;
    ScreenRef<WorldMapFace> mirelWorld;
    ScreenRef<WorldMapFace> mainMap;
    ScreenRef<MineFace> mineLocation;
    ScreenRef<GameScreenFace> screenGame;
    bool mapReady = false;
    bool levelFailed = false;

private:
    void begin(int screen);
    /// The step as a callback that does nothing once another switch has begun.
    std::function<void()> inThisSwitch(std::function<void()> step);

    void createGame(int level);
    void abandonGame();
    int wayBack() const;
    void onMirelWorldReady();
    void onMineReady();
    void onWorldMapReady();
    void finishOnWorldMap();
    void finish(std::function<void()> callback = {});
    void reportMapReady();

    void showHud();
    void setHudTouchable(bool touchable);
    void removeMapAndResources();
    DisplayObject* scenery() const;

    Ref<Sprite> _mapLayer = make<Sprite>();
    Ref<Sprite> _gameLayer = make<Sprite>();
    Ref<Sprite> _menuLayer = make<Sprite>();
    std::vector<std::function<void()>> _waitingForMap;
    int _switches = 0;
    int _levelOrigin = MIRELWORLD_SCREEN; ///< the last screen that was no level
    bool _isSecondMapSwitch = false;
};

Switcher& switcher() {
    return runState<Switcher>();
}

void Switcher::initLayers() {
    const Ref<Sprite> backdropLayer = make<Sprite>();
    backdropLayer->setBlend(Blend::None);
    backdropLayer->add(&BackLoading::backContainer());
    const Ref<Sprite> dialogLayer = make<Sprite>();
    dialogLayer->add(&DialogManager::container());
    for (const Ref<Sprite>& layer : {_mapLayer, backdropLayer, _gameLayer, _menuLayer, dialogLayer})
        Root3d::instance().add(layer);
    BackLoading::setDefaultSource([] { return switcher().scenery(); });
    ParticleManager::setAssetSource(Display::mapAssets);
}

void Switcher::showLoadingScreen() {
    menuPanel = screenTable().loadingScreen();
    _menuLayer->add(menuPanel.sprite());
}

void Switcher::begin(int screen) {
    ScreenState& state = screenState();
    if (screen == state.screen)
        Log::w("[Display]", "::switchScreen Switching To Already Visible Screen", screen);
    state.old = std::exchange(state.screen, screen);
    if (state.isMirelWorld() || player().level() >= Display::MIRELWORLD_LEVEL_OPEN)
        state.isStranded = false;
    ++_switches;
    mapReady = false;
    _waitingForMap.clear();
    if (!state.isGame())
        _levelOrigin = screen;

    if (state.isMap() && !std::exchange(_isSecondMapSwitch, true)) {
        NetworkChecker::setAutoCheck(true);
        InAppPurchaseManger::restoreTransactions();
        state.needUpdatePoints = true;
        TesselAssets::instance().loadTutorialAssets();
    }
    state.changingScreen = true;
}

std::function<void()> Switcher::inThisSwitch(std::function<void()> step) {
    return [self = Weak(this), number = _switches, step = std::move(step)] {
        if (self && self->_switches == number)
            step();
    };
}

void Switcher::toGame(int level) {
    begin(GAME_SCREEN);
    Log::add(SWITCH_CH, "Game Screen");
    levelFailed = false;
    NetworkChecker::setAutoCheck(false);
    DialogManager::clearQueue();
    // The comic fades out over the first level.
    if (!DialogManager::isVisible(Dialogs::SplashScreenSoc))
        DialogManager::hideCurrentDialogs();
    showStill();
    addSpinner("Display::switchScreen");
    raiseDialogs();
    removeMapAndResources();
    after(0, inThisSwitch([this, level] { createGame(level); }));
}

void Switcher::createGame(int level) {
    SoundManager::musicFadeOut();
    DialogManager::clearScreenRestrictions(GAME_SCREEN);
    DialogManager::setScreenRestriction(GAME_SCREEN, Dialogs::PopupMail);
    screenGame.dispose();
    try {
        screenGame =
            screenTable().game(level, inThisSwitch([this] { finish(); }), inThisSwitch([this] { abandonGame(); }));
        _gameLayer->add(screenGame.sprite());
    } catch (const std::exception& error) {
        Autolog::sendLogToServer("display_startlevel", error);
        abandonGame();
    }
}

void Switcher::abandonGame() {
    levelFailed = true;
    Display::switchScreen(wayBack());
}

/// A mine that is no longer there would leave the player behind the spinner.
int Switcher::wayBack() const {
    return _levelOrigin == MINE_LOCATION && !hasMine() ? MAIN_SCREEN : _levelOrigin;
}

void Switcher::leaveLevel() {
    const bool toMain = std::exchange(screenState().needShowMainScreen, false);
    Display::switchScreen(toMain ? MAIN_SCREEN : wayBack());
    screenState().isStranded |= toMain;
    addSpinner("Added By Quit Game");
}

void Switcher::toMirelWorld() {
    begin(MIRELWORLD_SCREEN);
    Log::add(SWITCH_CH, "Mirel World Screen");
    SharedManager::setSetting(SharedManager::KEY_COOKIES, SharedManager::KEY_MAP, MIRELWORLD_SCREEN);
    setHudTouchable(false);
    const int old = screenState().old;
    if (old != GAME_SCREEN && old != NO_SCREEN) {
        showStill();
        addSpinner("Display::switchScreen");
        removeMapAndResources();
    }
    // The avatar walks only on the way back from a won level.
    if (old == GAME_SCREEN)
        TesselAssets::instance().clearAssetsAnimations();
    else
        player().resetMirelWorldLevelUp();
    DialogManager::clearQueue();
    SoundManager::musicPlay(MSound::MUSIC_LOBBY);
    showHud();
    screenGame.dispose();
    mirelWorld = screenTable().mirelWorld(inThisSwitch([this] { onMirelWorldReady(); }));
}

void Switcher::onMirelWorldReady() {
    _mapLayer->addAt(mirelWorld.sprite(), 0);
    setHudTouchable(true);
    if (screenMap) {
        screenMap->showUI();
        screenMap->setMineState(false);
    }
    onWorldMapReady();
}

void Switcher::toMainMap() {
    begin(MAIN_SCREEN);
    Log::add(SWITCH_CH, "Main Screen");
    SharedManager::setSetting(SharedManager::KEY_COOKIES, SharedManager::KEY_MAP, MAIN_SCREEN);
    const int old = screenState().old;
    if (old != GAME_SCREEN && old != NO_SCREEN)
        showStill();
    if (old == MIRELWORLD_SCREEN)
        addSpinner("Display::switchScreen");
    removeMapAndResources();
    screenGame.dispose();
    Root3d::instance().setTouchable(false);
    mainMap = screenTable().mainMap(inThisSwitch([this] { onWorldMapReady(); }));
    _mapLayer->addAt(mainMap.sprite(), 0);
    showHud();
}

void Switcher::toMine() {
    begin(MINE_LOCATION);
    NetworkChecker::setAutoCheck(true);
    screenState().showMine = true;
    if (screenState().old == GAME_SCREEN) {
        TesselAssets::instance().clearAssetsAnimations();
        screenGame.dispose();
        SoundManager::musicPlay(MSound::MUSIC_LOBBY);
    } else {
        showStill();
    }
    mineLocation.dispose();
    mainMap.dispose();
    mirelWorld.dispose();
    showHud();
    setHudTouchable(false);
    if (screenMap)
        screenMap->setMineState(true);
    addSpinner("Display::switchScreen");
    mineLocation = screenTable().mine(inThisSwitch([this] { onMineReady(); }));
    Root3d::gameOrMapLayer().add(mineLocation.sprite());
    raiseDialogs();
}

void Switcher::onMineReady() {
    const std::function<void()> report = inThisSwitch([this] { reportMapReady(); });
    uncover(*mineLocation.sprite());
    setHudTouchable(true);
    finish();
    report();
}

void Switcher::onWorldMapReady() {
    const std::function<void()> report = inThisSwitch([this] { reportMapReady(); });
    uncover(*(mainMap ? mainMap.sprite() : mirelWorld.sprite()));
    // During a login or logout nobody knows yet who will play; the map that follows asks again.
    if (connectionState().isUserConnection || player().isSplashShowed ||
        player().mirel_level() > LocationList::FIRST_MIREL_LEVEL) {
        finishOnWorldMap();
    } else {
        // Only the save is told: a map that found it in the model would start the level under the comic.
        Value user = Saves::load("", false)["user"];
        Saves::save(Value::object({{"user", user.set("isSplashShowed", true)}}));
        DialogManager::showDialog(Dialogs::SplashScreenSoc({.callback = inThisSwitch([this] { finishOnWorldMap(); })}));
    }
    report();
}

void Switcher::finishOnWorldMap() {
    finish(StartWindows::open);
}

void Switcher::finish(std::function<void()> callback) {
    const std::function<void()> complete = inThisSwitch([this, callback = std::move(callback)] {
        // The first dialog of the new screen opens here, and may begin another switch.
        const std::function<void()> goOn = inThisSwitch([callback] {
            screenState().changingScreen = false;
            if (callback)
                callback();
        });
        DialogManager::changeScreen(screenState().screen);
        goOn();
    });
    if (!menuPanel) {
        complete();
        return;
    }
    menuPanel->hide([this, complete] {
        menuPanel = {};
        complete();
    });
}

void Switcher::reportMapReady() {
    mapReady = true;
    for (const auto& callback : std::exchange(_waitingForMap, {}))
        callback();
}

void Switcher::whenMapReady(std::function<void()> callback) {
    if (mapReady)
        callback();
    else
        _waitingForMap.push_back(inThisSwitch(std::move(callback)));
}

void Switcher::showHud() {
    if (!screenMap) {
        try {
            screenMap = screenTable().mapHud();
        } catch (const std::exception& error) {
            Autolog::sendLogToServer("screenmap_create", error);
            return;
        }
    }
    if (!screenMap.sprite()->parent())
        _mapLayer->add(screenMap.sprite());
    screenMap->showUI();
}

void Switcher::setHudTouchable(bool touchable) {
    if (screenMap && !tutorialState().isMapTutorial)
        screenMap.sprite()->setTouchable(touchable);
}

void Switcher::removeMapAndResources() {
    screenMap.dispose();
    mineLocation.dispose();
    mainMap.dispose();
    mirelWorld.dispose();
}

DisplayObject* Switcher::scenery() const {
    if (mainMap)
        return &mainMap->scenery();
    if (mineLocation)
        return mineLocation.sprite();
    return mirelWorld ? &mirelWorld->scenery() : nullptr;
}

} // namespace

ScreenTable& screenTable() {
    return runState<ScreenTable>();
}

void Display::initLayers() {
    switcher().initLayers();
}

void Display::createMenuPanel() {
    switcher().showLoadingScreen();
}

void Display::switchScreen(int screen) {
    if (screen == MINE_LOCATION && hasMine())
        switcher().toMine();
    else if (screen == MAIN_SCREEN)
        switcher().toMainMap();
    else if (screen == MIRELWORLD_SCREEN)
        switcher().toMirelWorld();
    else
        Log::w("[Display]", "::switchScreen No Such Screen", screen);
}

void Display::startLevel(int level) {
    switcher().toGame(level);
}

void Display::leaveLevel() {
    switcher().leaveLevel();
}

void Display::whenMapReady(std::function<void()> callback) {
    switcher().whenMapReady(std::move(callback));
}

LoadingScreenFace* Display::menuPanel() {
    return switcher().menuPanel.get();
}

MapHudFace* Display::screenMap() {
    return switcher().screenMap.get();
}

WorldMapFace* Display::mirelWorld() {
    return switcher().mirelWorld.get();
}

WorldMapFace* Display::mainMap() {
    return switcher().mainMap.get();
}

MineFace* Display::mineLocation() {
    return switcher().mineLocation.get();
}

GameScreenFace* Display::screenGame() {
    return switcher().screenGame.get();
}

AssetManagerZip* Display::mapAssets() {
    if (mineLocation())
        return mineLocation()->assets();
    const WorldMapFace* map = mainMap() ? mainMap() : mirelWorld();
    return map ? map->assets() : nullptr;
}

bool Display::isMapReady() {
    return switcher().mapReady;
}

bool Display::levelFailedToStart() {
    return switcher().levelFailed;
}

} // namespace game
