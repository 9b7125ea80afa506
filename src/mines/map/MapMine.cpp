#include "mines/map/MapMine.h"

#include "assets/TesselAssets.h"
#include "core/events/GameEvent.h"
#include "core/events/MapTutorialEvent.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/text/LangEvent.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "mines/map/MineHints.h"
#include "player/User.h"
#include "player/catalog/CraftResources.h"
#include "state/Dispatchers.h"
#include "state/TutorialState.h"
#include "widgets/map/FirstMapFace.h"
#include "widgets/mine/MineController.h"

#include <algorithm>

namespace game {
namespace {

constexpr int PACK_RECHECKS = 6;
constexpr double PACK_CHECK_MS = 500;
constexpr double COOLDOWN_CHECK_SECONDS = 1;
constexpr double ENTER_DELAY_MS = 100;
constexpr double LIFT_OVER_WHEEL = 70;
constexpr int MINE_AT_THE_EDGE = 8; ///< its widest bubble would leave the map

/// One for all buildings.
struct Hovered {
    Weak<MapMine> mine;
};

bool isTourWaiting() {
    return tutorialState().onScreen && tutorialState().isFirstMineClick;
}

void tellTutorial() {
    displayDispatcher().dispatch(GameEvent(GameEvent::TUTORIAL_MINE_CLICK));
}

} // namespace

MapMine::MapMine(Sprite& location, MineData& model) : _location(location), _model(&model) {}

MapMine::~MapMine() = default;

void MapMine::made() {
    Log::i(LOG_CH, "Map Mine Created", id(), _model->name);
    setName(concat("MapMine", id()));
    _objectMine->setName(TOUCH_NODE);
    _objectMine->setTouchGroup(true);
    add(_objectMine);
    addClickListener();
    on(ADDED_TO_STAGE, this, &MapMine::placeOverlay);
}

void MapMine::dispose() {
    discard(_overlay);
    _levelHint = nullptr;
    _lockedHint = nullptr;
    _wheelHint = nullptr;
    _progressHint = nullptr;
    Sprite::dispose();
}

int MapMine::id() const {
    return _model->id;
}

int MapMine::levelToUnlock() const {
    return _model->levelsToUnlock;
}

DisplayObject* MapMine::hintWheel() const {
    return _wheelHint;
}

// Its pictures

void MapMine::addStateImgs(std::vector<Ref<DisplayObject>> images) {
    for (Ref<DisplayObject>& image : images)
        _objectMine->add(std::move(image));
    setState(0);
}

int MapMine::statesNum() const {
    return static_cast<int>(_objectMine->children().size());
}

void MapMine::setState(int state) {
    for (int index = 0; index < statesNum(); ++index)
        _objectMine->children()[index]->setVisible(index == std::min(state, statesNum() - 1));
}

// The bubbles

void MapMine::addObjectAbove() {
    FirstMapFace* map = FirstMapFace::current();
    if (!map)
        return;
    _overlay = make<Sprite>();
    _overlay->setName("addObjectAbove");
    map->view().add(_overlay);
    checkLoadAssets();
}

/// Without the pack there are no bubbles, and the mine can be entered all the same.
void MapMine::checkLoadAssets() {
    const FirstMapFace* map = FirstMapFace::current();
    AssetManagerZip* assets = map ? map->mineAssets() : nullptr;
    if (assets && assets->getTextureAtlas(MineHintBase::PACK) && !assets->getObject(MineHintBase::PACK).isNone())
        return buildHints(*assets);
    if (_packChecks == PACK_RECHECKS)
        return;
    Log::add("MapMine.checkLoadAssets - ", ++_packChecks);
    after(
        PACK_CHECK_MS, [this] { checkLoadAssets(); }, this);
}

void MapMine::buildHints(AssetManagerZip& assets) {
    const std::string resource = CraftResources::getResourceTextureName(_model->mineResource);
    const int count = CraftResources::getMineResourceCount(id(), _model->mineResource);
    _overlay->add(_levelHint = make<MineHint>(assets));
    _overlay->add(_lockedHint = make<MineHintLocked>(assets));
    _overlay->add(_wheelHint = make<MineHintWheel>(assets));
    _overlay->add(_progressHint = make<MineHintProgress>(assets));
    _lockedHint->setResource(resource, count);
    _wheelHint->setName("mineWheel");
    _wheelHint->setResource(resource);
    _progressHint->setResource(resource, count);
    LangManager::eventDispatcher().on(LangEvent::CHANGE_LANG, this, &MapMine::showTexts);
    showTexts();

    const double width = _overlay->width();
    _wheelHint->setX((width - _wheelHint->width()) / 2);
    _lockedHint->setX((width - _lockedHint->width()) / 2);

    _wheelHint->on(TouchEvent::TOUCH, this, &MapMine::onWheelTouch);
    _model->on(MineData::CHANGE, this, &MapMine::updateHintState);
    updateHintState();
}

void MapMine::showTexts() {
    _levelHint->setLevelsToUnlock(levelToUnlock());
    _progressHint->setMine(_model->name, mineLevel());
}

void MapMine::updateHintState() {
    if (tutorialState().isMapTutorial) {
        applyState(tutorialState().isFirstMineClick ? HintState::Wheel : HintState::None);
        return tellTutorial();
    }
    if (!isUnlocked())
        applyState(HintState::None);
    else
        applyState(MineController::isWheelAvailable(id()) ? HintState::Wheel : HintState::Locked);
    checkCooldown();
}

void MapMine::applyState(HintState state) {
    _state = state;
    if (!hasHints())
        return;
    _levelHint->setVisible(false);
    _lockedHint->setVisible(state == HintState::Locked);
    _wheelHint->setVisible(state == HintState::Wheel);
    _progressHint->setVisible(false);
    if (state == HintState::Wait)
        showProgress(0);
    placeOverlay();
}

void MapMine::checkCooldown() {
    if (tutorialState().isMapTutorial) // which has its own wheel
        return;
    const bool hasWheel = hasHints() && (_state == HintState::Wait || _state == HintState::Wheel);
    const bool waits = hasWheel && _model->getTimeLeftToRestore() > 0;
    if (waits && !_cooldown)
        _cooldown = repeatCall(
            COOLDOWN_CHECK_SECONDS, [this] { checkCooldown(); }, 0, this);
    else if (!waits)
        discard(_cooldown);
    if (!hasWheel)
        return;

    if (const HintState due = waits ? HintState::Wait : HintState::Wheel; due != _state) {
        Log::i(LOG_CH, waits ? "Switch To Wait State" : "Switch To Wheel State", id());
        applyState(due);
    }
    updateBar();
}

void MapMine::showProgress(double lift) {
    _progressHint->setMine(_model->name, mineLevel());
    _progressHint->setY(-lift);
    _progressHint->setVisible(true);
    updateBar();
}

void MapMine::updateBar() {
    const double left = std::max(0, _model->getTimeLeftToRestore());
    _progressHint->setProgress(_model->cooldown > 0 ? 1 - left / _model->cooldown : 1);
}

int MapMine::mineLevel() const {
    const int stars = MineController::getMineStarsById(id());
    const Value& needed = _model->restored;
    if (!needed.isObject())
        return 0;
    if (stars == needed["3"].toNumber())
        return 3;
    return stars >= needed["2"].toNumber() ? 2 : stars >= needed["1"].toNumber() ? 1 : 0;
}

void MapMine::placeOverlay() {
    if (!_overlay)
        return;
    const double overlayWidth = _overlay->width();
    const bool givesWay = id() == MINE_AT_THE_EDGE && hasHints() && _progressHint->visible();
    const double left = (width() - overlayWidth) / 2 - (givesWay ? overlayWidth / 3 : 0);
    _overlay->setPosition(_location.position() + position() + Point{left, 0});
}

// The long press

void MapMine::setCurrentMineHover(MapMineFace* mine) {
    if (tutorialState().isRunning)
        return;
    Weak<MapMine>& hovered = runState<Hovered>().mine;
    if (hovered)
        hovered->endHover();
    hovered = dynamic_cast<MapMine*>(mine);
    if (hovered)
        hovered->beginHover();
}

void MapMine::beginHover() {
    if (!hasHints())
        return;
    if (_state == HintState::None)
        _levelHint->setVisible(true);
    else if (_state != HintState::Locked)
        showProgress(_state == HintState::Wheel ? LIFT_OVER_WHEEL : 0);
    placeOverlay();
}

void MapMine::endHover() {
    if (!hasHints())
        return;
    _levelHint->setVisible(false);
    _progressHint->setVisible(false);
}

// Going in

bool MapMine::isUnlocked() const {
    return player().level() > levelToUnlock();
}

void MapMine::addClickListener() {
    _objectMine->on(TouchEvent::TOUCH, this, &MapMine::onTouch);
}

void MapMine::onTouch(TouchEvent& event) {
    if (_tap.follow(event.touch(_objectMine)))
        onTap();
}

void MapMine::onTap() {
    if (isTourWaiting())
        return tellTutorial();
    FirstMapFace* map = FirstMapFace::current();
    const bool isMapFree = map && map->touchableMap();
    if (!isUnlocked() || tutorialLock || !isMapFree)
        return Log::i(LOG_CH, "No enter to mine", id(), "unlocked:", isUnlocked(), "tutorialLock:", tutorialLock,
                      "touchableMap:", isMapFree);
    map->setTouchableMap(false);
    after(
        ENTER_DELAY_MS, [this] { openMine(); }, this);
}

void MapMine::openMine() {
    const Ref<MapMine> held = this;
    try {
        dispatch(MapTutorialEvent(MapTutorialEvent::STEP_END));
        SoundManager::playSound(MSound::CLICK);
        MineController::setLocationName(_model->locationName);
        MineController::setMineId(id());
        Display::switchScreen(MINE_LOCATION);
    } catch (const std::exception& error) {
        Log::e(LOG_CH, "::openMine - ", error.what());
    }
    if (FirstMapFace* map = FirstMapFace::current())
        map->setTouchableMap(true);
}

// The wheel

void MapMine::onWheelTouch(TouchEvent& event) {
    const Touch* touch = event.touch(_wheelHint);
    FirstMapFace* map = FirstMapFace::current();
    if (map && map->mapIsMoved()) {
        map->setMapIsMoved(false);
        touch = nullptr;
    } else if (touch && touch->phase == TouchPhase::Moved && tutorialState().isRunning) {
        return; // the map stands still, so the finger may wander
    }
    if (_wheelTap.follow(touch))
        showWheel();
}

void MapMine::showWheel() {
    Log::i(LOG_CH, "Call showWheel");
    if (const FirstMapFace* map = FirstMapFace::current(); map && map->isDragging() && tutorialState().isRunning)
        return Log::w(LOG_CH, "Show wheel. Tutorail lock. Skip");
    SoundManager::playSound(MSound::CLICK);
    if (isTourWaiting()) // with a wheel of its own, which has no wait
        return tellTutorial();
    MineController::showWheel(id());
}

} // namespace game
