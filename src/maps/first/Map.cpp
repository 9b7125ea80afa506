#include "maps/first/Map.h"

#include "analytics/Stat.h"
#include "assets/TesselAssets.h"
#include "core/events/EventManager.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "maps/first/LevelTaps.h"
#include "maps/first/MapCamera.h"
#include "maps/first/MapGestures.h"
#include "maps/first/MapLocations.h"
#include "maps/first/PlayerWay.h"
#include "maps/first/scenery/MapCloud.h"
#include "maps/first/scenery/WitchAnimation.h"
#include "player/User.h"
#include "server/ConnectionState.h"
#include "state/AppState.h"
#include "state/TutorialState.h"
#include "ui/root/BackLoading.h"
#include "widgets/mine/MineController.h"

namespace game {
namespace {

constexpr const char* STAT_TYPE = "GLOBAL_MAP";
constexpr int WITCH_FROM_LEVEL = 2;

TesselAssets::PackNames packs() {
    using namespace TesselAtlas;
    return {ATLAS_PORTAL_ANIM,     POINTS_ATLAS_NAME, ANIM_POINT_ATLAS_NAME,
            ATLAS_BUILD_ANIMATION, ATLAS_WITCH,       ATLAS_FLY_WAVE};
}

/// The map is better off without the part than not at all.
void tryToBuild(const char* failure, const std::function<void()>& step) {
    try {
        step();
    } catch (const std::exception& error) {
        Log::e(Map::LOG_CH, failure, error);
    }
}

} // namespace

Map* Map::getInstance() {
    return dynamic_cast<Map*>(Display::mainMap());
}

Map::Map(ScreenTable::Ready onReady)
    : _onReady(std::move(onReady)),
      _camera(make<MapCamera>(*this, MapCamera::Reports{.onMoveOrdered = [this] { _focus.onMoveOrdered(); },
                                                        .onArrived = [this] { _focus.updatePositionState(); },
                                                        .onRest =
                                                            [this](Point middle) {
                                                                if (_witch)
                                                                    _witch->flyTo(middle);
                                                            }})),
      _focus(*this, _scene, *_camera), _gestures(make<MapGestures>(*this, *_camera)), _taps(make<LevelTaps>(*this)) {
    setName("Map");
}

Map::~Map() = default;

void Map::made() {
    _startMs = nowMs();
    Stat::ingameLoadStarted(STAT_TYPE);
    MapCamera::restoreScale();
    // Its pieces arrive over several frames.
    setVisible(false);
    _locations = make<MapLocations>(_scene, [this] {
        call(
            0, [this] { onAllLocationsReady(); }, this);
    });
    _scene.assets = TesselAssets::loadNewAssets(packs(), std::function<void()>([this] { onPacksLoaded(); }), this);
}

void Map::dispose() {
    for (ScreenRef<MapMineFace>& mine : std::exchange(_scene.mines, {}))
        mine.dispose();
    for (Object* part : std::initializer_list<Object*>{_way, _taps, _gestures, _camera, _locations, _clouds})
        if (part)
            part->dispose();
    Sprite::dispose();
    _scene.home = {};
    _scene.levels.clear();
    _scene.assets->purge();
    if (_mineAssets)
        _mineAssets->purge();
}

// Becoming ready

void Map::onPacksLoaded() {
    _camera->isLoaded = true;
    _scene.points = MapPoints(_scene.assets->getObject(TesselAtlas::POINTS_ATLAS_NAME));
    _scene.addLayersTo(*this);
    _way = make<PlayerWay>(*this, _scene, *_locations, *_taps);

    _mineAssets = TesselAssets::loadNewAssets({"HintMine"});
    _locations->load();
    for (MapLevel* button : _scene.levels)
        _taps->listenTo(*button);
    updateClouds();
    tryToBuild("::addAva - Error", [this] { _way->addAva(); });
    tryToBuild("Map::initFlyingWitch - Error", [this] { addWitch(); });

    on(TouchEvent::TOUCH, _gestures.get(), &MapGestures::onTouch);
    setScrolling(Scrolling::Both);
    DimensionManager::addEventListener(DimensionManager::RESIZE, this, [this] { _focus.onResize(); });
}

void Map::updateClouds() {
    if (_clouds)
        _clouds->dispose();
    _clouds = make<MapCloud>([this] { announceWhenWhole(); });
    _scene.cloudsLayer->add(_clouds);
    _clouds->load();
}

void Map::addWitch() {
    if (player().level() < WITCH_FROM_LEVEL || _scene.levels.empty())
        return;
    const MapLevel& button = *getMapLevelByID(player().level());
    _witch = make<WitchAnimation>(_scene);
    _witch->sitNear(button.position() + Point{button.imageWidth(), button.imageHeight()} * 0.5);
    _scene.witchLayer->add(_witch);
}

void Map::updateLocationsProgress() {
    appState().setLoadPartProgress("LOCATIONS", _locations->percent());
}

/// Whoever is told may switch the screen, which ends this map on the spot.
void Map::onAllLocationsReady() {
    const Ref<Map> held = this;
    _locations->show();
    _way->standByCurrentLevel();
    _camera->setExtent(_locations->extent());
    _camera->setScale(screenState().mapScale);
    const bool isFirstSight = std::exchange(screenState().needUpdatePoints, false);
    if (isFirstSight)
        _camera->touchEnded();
    guarded([&] { _way->updateMap(isFirstSight || !PlayerWay::isBehind()); });

    BackLoading::removeSpinner();
    Stat::mapLoaded(static_cast<int>((nowMs() - _startMs) / 1000), STAT_TYPE);
    _isLocationReady = true;
    EventManager::dispatch(Event(MAP_IS_READY));
    if (!disposed())
        announceWhenWhole();
}

void Map::announceWhenWhole() {
    if (!_isLocationReady || !_clouds->isLoad() || !_onReady)
        return;
    const Ref<Map> held = this;
    setVisible(true);
    Log::add(LOG_CH, "dispatch MAP_IS_READY");
    std::exchange(_onReady, nullptr)();
    emit(MAP_IS_READY);
    if (disposed())
        return;
    SoundManager::musicPlay(MSound::MUSIC_LOBBY);
    Log::add(LOG_CH, "Locations Loaded Async");
    _focus.homeLocCenter = _scene.points.homeCenter();
    _focus.goToCurrentLevel(true);
    startFirstLevelIfDue();
    if (std::exchange(_isWaitingForTutorial, false))
        tutorialState().tutorialIsReady();
}

/// Until the first level is won the player gets it again at once; but not one who never meant to come here, and not
/// during a login or logout, which another map follows.
void Map::startFirstLevelIfDue() {
    if (!player().isSplashShowed || player().level() > 1 || screenState().isStranded || Display::levelFailedToStart() ||
        connectionState().isUserConnection)
        return;
    Display::startLevel(1);
    SoundManager::musicPlay(MSound::MUSIC_GAMEPLAY);
}

void Map::waitingForHomeLocation() {
    BackLoading::addToStage();
    BackLoading::addSpinner(1.5, 0.1, "Map::waitingForHomeLocation");
    _isWaitingForTutorial = true;
}

// What is on it

std::string Map::typeLevel(int level) const {
    const MapLevel* button = getMapLevelByID(level);
    return button ? button->typeLevel() : "";
}

void Map::setWitchVisible(bool visible) {
    if (_witch)
        _witch->setVisible(visible);
    else
        Log::e(LOG_CH, "::setWitchVisible - no witch");
}

void Map::onLoggedOut() {
    _scene.friendsAvatarsLayer->removeAll(true);
}

void Map::startNextLevel() {
    _taps->showLevelInfo(player().level());
}

// Touches

bool Map::hits(Point local) {
    Sprite::hits(local);
    return true;
}

void Map::setTouchableMap(bool touchable) {
    Log::i(LOG_CH, "::touchableMap", touchable);
    setTouchable(touchable);
}

void Map::timeoutLockMap() {
    setTouchableMap(false);
    // No owner: it frees whichever map is there by then.
    after(LOCK_MS, [] {
        if (Map* map = getInstance())
            map->setTouchableMap(true);
    });
}

void Map::freezeMap() {
    if (Map* map = getInstance(); map && !map->flattened()) {
        Log::i(LOG_CH, "::freezeMap");
        map->setTouchableMap(false);
        map->flatten();
    }
}

void Map::unfreezeMap() {
    if (Map* map = getInstance(); map && map->flattened()) {
        Log::i(LOG_CH, "::unfreezeMap");
        map->unflatten();
        map->setTouchableMap(true);
    }
}

bool Map::mapIsMoved() const {
    return _gestures->mapIsMoved;
}

void Map::setMapIsMoved(bool moved) {
    _gestures->mapIsMoved = moved;
}

// Moving

bool Map::isDragging() const {
    return _camera->isDragging();
}

void Map::showLevel(int level) {
    screenState().lastLevelClicked = level;
    _focus.goToCurrentLevel(true);
}

void Map::mapGoToCurrentMine(bool now) {
    _focus.mapGoToMine(MineController::mineId(), now);
}

void Map::setMinScale() {
    _camera->setMinScale();
}

void Map::setMapFreeze(bool frozen) {
    _camera->mapFreeze = frozen;
}

} // namespace game
