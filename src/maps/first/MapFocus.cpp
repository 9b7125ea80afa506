/*
 * Works out which place of the map brings a wanted point to the middle of the screen, and hands it
 * to the camera, which may clamp it. The camera's report of an order clears the remembered
 * subject, so a method that wants the subject kept for onResize sets it after its move. Once the
 * map has moved, the distances of level and home from the middle of the screen decide which way
 * the HUD offers to go.
 */
#include "maps/first/MapFocus.h"

#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/formats/Numbers.h"
#include "maps/first/MapCamera.h"
#include "maps/first/MapScene.h"
#include "maps/first/PlayerWay.h"
#include "maps/hud/MapMediator.h"
#include "maps/hud/ScreenMap.h"
#include "player/User.h"
#include "state/Dispatchers.h"
#include "state/TutorialState.h"
#include "widgets/mine/MineController.h"

#include <algorithm>

namespace game {
namespace {

Point screenMiddle() {
    return {DimensionManager::W() / 2.0, DimensionManager::H() / 2.0};
}

Point halfSizeOf(const MapLevel& button) {
    return {button.imageWidth() / 2, button.imageHeight() / 2};
}

bool isOffScreen(Point point) {
    return point.x < 0 || point.y < 0 || point.x > DimensionManager::W() || point.y > DimensionManager::H();
}

int distanceFromMiddle(Point point) {
    return toInt32((point - screenMiddle()).length());
}

} // namespace

// Going somewhere

void MapFocus::centerOn(Point point, bool now, int shift) {
    // With the screen's middle at x 500 and a scale of 1.5, a point at x 700 needs the map at 500
    // - 1050 = -550.
    _camera.mapGo(screenMiddle() - point * _camera.scale(), {.now = now, .shift = shift});
}

void MapFocus::goToCurrentLevel(bool now, bool ignoreClicked) {
    // The tapped level is used up even if a mine is shown instead or ignoreClicked is set, so a
    // later call falls back to the player's level.
    const int clicked = std::exchange(screenState().lastLevelClicked, NO_LEVEL);
    if (std::exchange(screenState().showMine, false)) {
        mapGoToMine(MineController::mineId(), true);
    } else {
        const MapLevel* button =
            _scene.getMapLevelByID(clicked == NO_LEVEL || ignoreClicked ? PlayerWay::currentLevel() : clicked);
        const Point offset = button ? button->position() * _camera.scale() + halfSizeOf(*button) : Point();
        _camera.mapGo(screenMiddle() - offset, {.now = now});
    }
    // Set last, because the order above resets it to None. It holds after a trip to a mine too, so
    // a resize then leads to the level.
    _subject = Subject::CurrentLevel;
}

/// A house that the catalog does not sell is scenery and has no position: the middle of the grounds stands in.
void MapFocus::goToHome(bool now) {
    const bool hasHouse = _scene.home && _scene.home->getHomeBounds().width > 0;
    centerOn(hasHouse ? _scene.home->getHomePosition() : homeLocCenter.value_or(Point()), now);
}

void MapFocus::goToBuild(std::string_view name, bool now) {
    centerOn(_scene.home ? _scene.home->getBuildPosition(name) : Point(), now);
}

void MapFocus::mapGoToMine(int mineId, bool now, int shift) {
    // The bounds are taken in the map's own coordinates, since centerOn applies the scale itself.
    // Without such a mine the camera returns to its remembered place.
    if (const ScreenRef<MapMineFace> mine = _scene.getMineByID(mineId))
        centerOn(mine.sprite()->boundsIn(&_map).center(), now, shift);
    else
        _camera.goBack(now);
}

void MapFocus::mapGoToHomelocation(const FirstMapFace::HomeView& how) {
    if (!_scene.home)
        return;
    const Point size{_scene.home->originalWidth(), _scene.home->originalHeight()};
    // Up wins over down. A home of 600 by 300 seen to the right and down gives an offset of (300,
    // 100).
    const Point aside = cut({how.right ? size.x / 2 : 0, how.up ? -size.y / 2 : how.down ? size.y / 3 : 0});
    _camera.mapGo(screenMiddle() - homeLocCenter.value_or(Point()) - aside, {.now = how.now, .shift = how.shift});
    _subject = Subject::HomeLocation;
}

void MapFocus::onResize() {
    // First, because the moves below are clamped to these limits and would otherwise use those of
    // the old screen.
    _camera.updateScrollLimits();
    if (tutorialState().isMapTutorial || tutorialState().isRunning)
        tutorialState().onResize();
    if (_subject == Subject::CurrentLevel)
        goToCurrentLevel(true);
    else if (_subject == Subject::HomeLocation)
        mapGoToHomelocation({.now = true});
    else
        _camera.goBack(true);
}

// What the camera reports

void MapFocus::onMoveOrdered() {
    _subject = Subject::None;
    ScreenMap* hud = ScreenMap::instance();
    if (!hud || _isInHome || !homeLocCenter)
        return;
    const Point off = screenMiddle() - _camera.target() - *homeLocCenter;
    // At its upper limit the camera can't bring a home near the top edge to the middle, so there a
    // view below the home's middle counts however far down it is.
    if (std::abs(off.x) < MARGIN_DISTANCE && (std::abs(off.y) < MARGIN_DISTANCE || (off.y > 0 && _camera.isAtTop()))) {
        hud->switchHomeBttn(true);
        _isInHome = true;
    }
}

void MapFocus::updatePositionState() {
    if (const MapLevel* button = _scene.getMapLevelByID(player().level()))
        offerNavigation(_map.toGlobal(button->position() + halfSizeOf(*button)));
    else
        Log::e("[Map]", "::updatePositionState - mapLevel = null");
    // Goes out even when no level button was found.
    displayDispatcher().emit(GameEvent::TUTORIAL_MAP_MOVED);
}

void MapFocus::offerNavigation(Point level) const {
    const Point houseOnMap = _scene.home ? _scene.home->getHomeBounds().center() : Point();
    const Point homePlaces[] = {_map.toGlobal(homeLocCenter.value_or(houseOnMap)), _map.toGlobal(houseOnMap)};
    const int toLevel = distanceFromMiddle(level);
    // A place off the screen counts as away even if it is nearer than the level, and this case is
    // asked first. If the two places disagree, say at 150 and 300 with the level at 200, or a
    // distance ties on the screen, the HUD keeps its state.
    const auto isAway = [=](Point place) { return isOffScreen(place) || toLevel < distanceFromMiddle(place); };
    const auto isNearer = [=](Point place) { return distanceFromMiddle(place) < toLevel; };
    if (std::ranges::all_of(homePlaces, isAway))
        MapMediator::setNavigationState(MapMediator::STATE_TO_HOME);
    else if (std::ranges::all_of(homePlaces, isNearer))
        MapMediator::setNavigationState(MapMediator::STATE_TO_LEVEL);
}

} // namespace game
