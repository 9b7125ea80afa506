#include "mines/screen/MineLocation.h"

#include "assets/HoldFrame.h"
#include "assets/TesselAssets.h"
#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/base/Error.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "mines/screen/MineGround.h"
#include "mines/screen/MineMapMarker.h"
#include "player/catalog/CraftResources.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserLevels.h"
#include "rules/LevelParams.h"
#include "server/Connection.h"
#include "shell/Display.h"
#include "state/Dispatchers.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "state/TutorialState.h"
#include "ui/controls/AnimatedButton.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/root/BackLoading.h"
#include "widgets/level/LevelFacts.h"
#include "widgets/map/UserMapAvatar.h"
#include "widgets/mine/MineController.h"

namespace game {
namespace {

constexpr std::string_view NAME_PREFIX = "LocationMine_";
constexpr int LAST_INDEX = MineController::MINE_LEVELS_COUNT - 1;
constexpr int FRAMES_BEFORE_LOADING = 4; ///< for the cover to show
constexpr double MARKER_DROP = 37.5;     ///< below its node, in the layout's pixels
constexpr double CHIP_SCALE = 1.4;
constexpr double CHIP_GAP = 6;
constexpr double NEXT_LEVEL_MS = 2000;

int locationIdOf(const std::string& locationName) {
    return Value(locationName.substr(std::min(NAME_PREFIX.size(), locationName.size()))).toInt();
}

int winsOf(int level) {
    const auto record = UserLevels::getLevelRecord(level);
    return record ? record->win_count : 0;
}

void showLevelInfo(int level) {
    const bool needsTop = LevelParams::getLevelData(level).isNone();
    MineLocation::startLevelInfo(level);
    if (needsTop)
        Connection::loadLevelTopResults(level);
}

} // namespace

Ref<MineLocation> MineLocation::ofCurrentMine(ScreenTable::Ready onReady) {
    const int id = MineController::mineId();
    return make<MineLocation>(MineController::locationName(), id, MineController::prepareMineLevels(id),
                              std::move(onReady));
}

bool MineLocation::hasCurrentMine() {
    return CraftResources::getMineData(MineController::mineId());
}

void MineLocation::startLevelInfo(int level) {
    DialogManager::showDialog(LevelFacts::startDialog(level), {.screen = MINE_LOCATION});
}

MineLocation::MineLocation(std::string locationName, int mineId, std::vector<Ref<LevelParams>> levels,
                           ScreenTable::Ready onReady)
    : GUIView(nullptr, locationName), _mineId(mineId), _locationId(locationIdOf(locationName)),
      _levels(std::move(levels)), _onReady(std::move(onReady)), _ground(make<MineGround>()) {
    _mode.isScale = false;
}

MineLocation::~MineLocation() = default;

void MineLocation::dispose() {
    Log::add("[MineLocation]::dispose");
    _markers.clear();
    _avatar = nullptr;
    _building = nullptr;
    const Ref<AssetManagerZip> packs = _assetManager;
    GUIView::dispose();
    if (packs)
        packs->purge();
}

void MineLocation::hideMineLocation() {
    constexpr const char* REASON = "[MineLocation]::hideMineLocation";
    Log::add(REASON);
    SoundManager::playSound(MSound::CLICK);
    BackLoading::addSpinner(1.5, 0.1, REASON);
    const Ref<MineLocation> held = this;
    Display::switchScreen(MAIN_SCREEN);
}

// Becoming ready

void MineLocation::made() {
    GUIView::made();
    const auto load = [this] {
        _assetManager = TesselAssets::loadNewAssets(
            {viewClassName(), TesselAtlas::POINTS_ATLAS_NAME, TesselAtlas::ANIM_POINT_ATLAS_NAME},
            std::function<void()>([this] { onLoaded(); }), this);
    };
    holdFrame(load, FRAMES_BEFORE_LOADING, this);
}

void MineLocation::onLoaded() {
    const Ref<MineLocation> held = this;
    guarded([this] { construct(); });
    SoundManager::musicPlay(MSound::MUSIC_LOBBY);
    showWayOut();
    emit(MINE_IS_READY);
    std::exchange(_onReady, nullptr)();
    EventManager::dispatch(GameEvent(GameEvent::HEALTH_TIME_UPDATE));
    displayDispatcher().dispatch(GameEvent(GameEvent::TUTORIAL_MINE_READY));
}

void MineLocation::onConstructComplete() {
    for (const Ref<DisplayObject>& child : std::vector(children()))
        if (child->name() != "BtnExit")
            _ground->add(child);
    addAt(_ground, 0);
    placeBackground();
    placeMarkers();
    placeBuilding();
    addAvatar();
    goToNewest();
    _markers[newestIndex()]->initLevelPulseContainer();

    on(TouchEvent::TOUCH, this, &MineLocation::onTouch);
    setScrolling(Scrolling::Both);
    DimensionManager::addEventListener(DimensionManager::RESIZE, this, &MineLocation::goToNewest);
}

void MineLocation::placeBackground() {
    const Value entry = _assetManager->getObject(viewClassName())["c"][0];
    _artScale = DimensionManager::H() / entry["height"].toNumber();
    const Point size{double(toInt32(entry["width"].toNumber() * _artScale)), double(DimensionManager::H())};
    DisplayObject& background = node(concat(_ground->name(), ".LocationMineBg_", _locationId));
    background.setWidth(size.x);
    background.setHeight(size.y);
    _ground->addAt(&background, 0);
    _ground->setPictureSize(size);
    if (DisplayObject* unused = _ground->find(_locationId == 1 ? "MineShadow" : "CloudsMine"))
        unused->removeFromParent(true);
}

void MineLocation::placeMarkers() {
    for (const Ref<LevelParams>& level : _levels) {
        const auto marker = make<MineMapMarker>(*level, *_assetManager);
        takePlaceOf(concat("ContainerPointMine_", _markers.size() + 1), *marker, marker->image()->width());
        marker->setY(marker->y() + MARKER_DROP * _artScale);
        if (marker->levelOpen())
            marker->on(TouchEvent::TOUCH, this,
                       [this, button = marker.get()](TouchEvent& event) { onLevelClicked(*button, event); });
        _markers.push_back(marker);
    }
}

void MineLocation::placeBuilding() {
    const Ref<Texture> picture = _assetManager->getTexture("Build");
    if (!picture)
        throw Error(concat("The mine ", viewClassName(), " has no building"));
    _building = make<eng::Button>(picture, picture);
    _building->setName("Mine");
    takePlaceOf("Build", *_building, _building->width());
    _building->on(eng::Button::TRIGGERED, this, &MineLocation::onMineClicked);
}

void MineLocation::takePlaceOf(const std::string& placeholder, DisplayObject& button, double width) {
    node(concat(_ground->name(), ".", placeholder)).removeFromParent(true);
    for (const Value& entry : _assetManager->getObject(viewClassName())["c"].items()) {
        if (entry["name"].asText() != placeholder)
            continue;
        button.setScale(entry["width"].toNumber() * _artScale / width);
        button.setPosition(Point{entry["m"]["tx"].toNumber(), entry["m"]["ty"].toNumber()} * _artScale);
    }
    _ground->add(&button);
}

void MineLocation::addAvatar() {
    if (isCompleted())
        return;
    _avatar = UserMapAvatar::ofPlayer(_assetManager);
    _avatar->setScale(CHIP_SCALE * (MobileDevicePropertiesUtil::iPhoneHD() ? DimensionManager::SCALE_FOR_IPHONE : 1));
    _avatar->setPosition(spotOver(*_markers[newestIndex()]));
    _avatar->ground.onWalkStart = [this] { setTouchable(false); };
    _avatar->ground.onWalkEnd = [this] { setTouchable(true); };
    _ground->add(_avatar);
}

/// After a level the HUD is new as well, and may be the later of the two.
void MineLocation::showWayOut() {
    MapHudFace* hud = Display::screenMap();
    if (AnimatedButton* exit = hud ? hud->exitButton() : nullptr) {
        isCompleted() ? exit->buttonAnimation(true) : exit->stopAnimation();
        exit->setVisible(true);
    } else if (hud) {
        call(
            0, [this] { showWayOut(); }, this);
    }
}

// The player's progress

int MineLocation::newestIndex() const {
    int won = 0;
    for (int index = 0; index < LAST_INDEX; ++index)
        won += UserLevels::getLevelRecord(_mineId * LocationList::MINE_RANK + index).has_value();
    return won;
}

bool MineLocation::isCompleted() const {
    return newestIndex() == LAST_INDEX && winsOf(_mineId * LocationList::MINE_RANK + LAST_INDEX) >= 1;
}

Point MineLocation::spotOver(const MineMapMarker& marker) const {
    const Rect face = marker.face();
    return {face.x + (face.width - _avatar->width()) / 2, face.y - _avatar->height() - CHIP_GAP};
}

void MineLocation::goToNewest() {
    _ground->centerOn(_markers[newestIndex()]->position(), true);
}

void MineLocation::meGo(int wonLevel) {
    const int won = wonLevel - _mineId * LocationList::MINE_RANK;
    if (!_avatar || won + 2 < 0)
        return;
    const int newest = newestIndex();
    MineMapMarker& next = *_markers[newest];
    if (won + 2 < newest || newest <= 0 || winsOf(wonLevel) > 1) {
        _avatar->setPosition(spotOver(next));
        return next.initLevelPulseContainer();
    }

    MineMapMarker& previous = *_markers[newest - 1];
    _avatar->setPosition(spotOver(previous));
    next.removeLevelPulseContainer();
    next.setOffState();
    previous.clearLastStars();
    const Point goal = spotOver(next);
    _avatar->goTo(
        toInt32(goal.x), toInt32(goal.y), 0, [this, &previous, &next] { onArrival(previous, next); }, false);
    _avatar->checkGo();
}

void MineLocation::onArrival(MineMapMarker& from, MineMapMarker& to) {
    SoundManager::playSound(MSound::NEW_LEVEL);
    to.updateTextures();
    to.blink();
    from.updateLastStars();
    to.initLevelPulseContainer();
    _nextLevelTimer = after(
        NEXT_LEVEL_MS, [level = to.numberLevel()] { showLevelInfo(level); }, this);
}

// For the map tutorial

DisplayObject* MineLocation::firstLevelMarker() const {
    return _markers.empty() ? nullptr : _markers.front()->image();
}

void MineLocation::mapGoToMine() {
    if (_building)
        _ground->centerOn(_building->bounds().center(), true);
}

bool MineLocation::isDrag() const {
    return _ground->isGliding();
}

// Touches

void MineLocation::onTouch(TouchEvent& event) {
    const Touch* touch = event.touch(this);
    if (!touch || tutorialState().onScreen)
        return;
    if (touch->phase == TouchPhase::Began)
        _ground->hold();
    else if (touch->phase == TouchPhase::Moved)
        _ground->dragBy(movement(*touch, this));
}

void MineLocation::onLevelClicked(MineMapMarker& marker, TouchEvent& event) {
    const Touch* touch = event.touch(&marker);
    // A mouse that merely lies on the marker has not touched it.
    if (touch && touch->phase != TouchPhase::Hover)
        cancel(_nextLevelTimer);
    if (!_markerTap.follow(touch))
        return;
    SoundManager::playSound(MSound::CLICK);
    showLevelInfo(marker.numberLevel());
}

void MineLocation::onMineClicked() {
    if (isDrag() || tutorialState().isRunning)
        return;
    SoundManager::playSound(MSound::CLICK);
    MineController::showWheel(_mineId);
}

} // namespace game
