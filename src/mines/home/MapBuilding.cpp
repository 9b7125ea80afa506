#include "mines/home/MapBuilding.h"

#include "core/events/GameEvent.h"
#include "core/events/MapTutorialEvent.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/time/Clock.h"
#include "mines/build/BuildCraftController.h"
#include "mines/home/BuildHintManager.h"
#include "mines/home/BuildWorks.h"
#include "mines/home/Buildings.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserCraftItems.h"
#include "state/Dispatchers.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "widgets/map/FirstMapFace.h"

#include <algorithm>

namespace game {
namespace {

// The signs that say that it can be built: in a state, or in each of its sections.
constexpr const char* BUILD_PLATE = "BuildPlate";
constexpr const char* SECTION_PLATE = "BuildPlate_2";

/// These get a hammer for each of their sections.
constexpr std::string_view IN_SECTIONS[] = {Buildings::FENCE, Buildings::BENCHS, "BushsRocks2"};

/// How far the player is past the building's level, within the world that exists. None for one that is not sold.
std::optional<int> levelsPast(const Value& entry) {
    if (entry.isNone())
        return std::nullopt;
    return std::min(player().level(), LocationList::maxlevel()) - entry["level"].toInt();
}

void showOnly(Sprite& states, int index) {
    for (int state = 0; state < states.count(); ++state)
        states.at(state)->setVisible(state == index);
}

void openBuildDialog(const Value& entry) {
    DialogManager::showDialog(Dialogs::PopupBuildMobile({.building = entry["id"].toText()}));
}

void tellTutorial(const char* type) {
    displayDispatcher().dispatch(GameEvent(type));
}

} // namespace

MapBuilding::MapBuilding(Sprite& building, Sprite* secondPart) : _building(&building), _secondPart(secondPart) {}

MapBuilding::~MapBuilding() = default;

/// A state that is hidden takes no touch, so one listener serves them all.
void MapBuilding::made() {
    _building->on(TouchEvent::TOUCH, this, &MapBuilding::onTouch);
    if (_secondPart)
        _secondPart->on(TouchEvent::TOUCH, this, &MapBuilding::onTouch);
    setState(0);
}

void MapBuilding::dispose() {
    discard(_works);
    Object::dispose();
}

// States

void MapBuilding::setState(int index) {
    const bool exists = index >= 0 && index < statesCount();
    showOnly(*_building, index);
    if (_secondPart)
        showOnly(*_secondPart, exists ? index : -1);
    if (Sprite* state = exists ? _building->at(index)->asSprite() : nullptr)
        showPlates(*state);
}

void MapBuilding::showPlates(Sprite& state) const {
    const std::optional<int> past = levelsPast(Buildings::entryOf(buildingName()));
    if (DisplayObject* plate = state.find(BUILD_PLATE)) {
        if (past)
            plate->setVisible(*past >= 0);
    } else if (state.name().find("BushsRocks") != std::string::npos) {
        for (DisplayObject* child : state.children())
            if (const Sprite* section = child->asSprite(); section && section->count() > 1)
                if (DisplayObject* small = section->find(SECTION_PLATE))
                    small->setVisible(past && *past > 0);
    }
}

// Taps

bool MapBuilding::lockClick() const {
    return pending(_lockTimer);
}

void MapBuilding::setLockClick(bool locked) {
    cancel(_lockTimer);
    if (locked)
        _lockTimer = after(
            LOCK_MS, [] {}, this);
}

bool MapBuilding::takesTouches() const {
    const CraftItemData* record = ShopListItems::getCraftItemByName(buildingName());
    return record && player().level() >= record->level() &&
           (!tutorialState().isRunning || buildingName() == Buildings::HOUSE);
}

void MapBuilding::onTouch(TouchEvent& event) {
    if (!takesTouches())
        return;
    const Touch* touch = _secondPart ? event.touch(_secondPart) : nullptr;
    if (!touch)
        touch = event.touch(_building);
    _building->setHandCursor(touch);
    if (_tap.follow(touch))
        onTap();
    if (!touch || (touch->phase == TouchPhase::Ended && tutorialState().isRunning))
        BuildHintManager::hide();
}

void MapBuilding::onTap() {
    FirstMapFace* map = FirstMapFace::current();
    if (!map || !map->touchableMap())
        return;
    if (lockClick())
        return Log::w("[MapBuilding]::selectBuilding - Skip click by lock tutor animation");
    setLockClick(true);
    Log::add("[MapBuilding]::selectBuilding - click by build");
    map->setTouchableMap(false);
    try {
        select();
    } catch (const std::exception& error) {
        Log::e("[MapBuilding]::selectHouse - error", error.what());
    }
    map->setTouchableMap(true);
}

void MapBuilding::select() {
    SoundManager::playSound(MSound::CLICK);
    const Value entry = Buildings::entryOf(buildingName());
    if (entry.isNone() || buildingName() == Buildings::BRIDGE)
        return;

    if (UserCraftItems::isUserHave(entry["id"])) {
        if (buildingName() != Buildings::HOUSE || !tutorialState().isMapTutorial)
            return openBuildDialog(entry);
        tellTutorial(GameEvent::TUTORIAL_HOME_CLICK);
        tellTutorial(GameEvent::TUTORIAL_MAIN_HOUSE_CLICK2);
        openBuildDialog(Buildings::entryOf(Buildings::BENCHS));
    } else if (*levelsPast(entry) >= 0) {
        if (!tutorialState().onScreen)
            return openBuildDialog(entry);
        // The house counts as built only when the hammers are done, and they outlast the lock.
        if (_works)
            return;
        BuildCraftController::craftTutorialItem(entry, *this);
        tellTutorial(GameEvent::TUTORIAL_MAIN_HOUSE_CLICK);
    }
}

// Being built

void MapBuilding::playBuildAnimation(Callback<> onComplete, const Value& entryToCelebrate) {
    if (_works)
        _works->dispose();
    _onComplete = std::move(onComplete);
    _entryToCelebrate = entryToCelebrate;

    Sprite& home = *_building->parent();
    std::vector<Point> places;
    const Sprite* site = statesCount() > 0 ? _building->at(0)->asSprite() : nullptr;
    if (site && std::ranges::count(IN_SECTIONS, buildingName()) > 0)
        for (const DisplayObject* section : site->children())
            places.push_back(section->boundsIn(&home).center());
    if (places.empty()) {
        setLockClick(true);
        places.push_back(position());
    }
    _works = make<BuildWorks>(home, std::move(places), buildingName() == Buildings::FENCE,
                              Callback<>([this] { onBuildAnimationComplete(); }, this));
}

void MapBuilding::onBuildAnimationComplete() {
    setLockClick(false);
    discard(_works);
    Log::add("[MapBuilding]::onBuildAniamtionComplete - dispatch MapTutorialEvent.WAIT_BUILD_ANIMATIONS");
    if (FirstMapFace* map = FirstMapFace::current())
        map->view().dispatch(MapTutorialEvent(MapTutorialEvent::WAIT_BUILD_ANIMATIONS));
    const Value entry = std::exchange(_entryToCelebrate, Value());
    std::exchange(_onComplete, {})();
    if (!entry.isNone())
        BuildCraftController::showFinished(entry);
}

} // namespace game
