/*
 * Sorts touches by their number: two go to the camera as a pinch, one is followed from press
 * through drag to release, and none at all clears what was under way. A press on a mine starts a
 * timer for the hover, and endHover and endPinch undo hover and pinch however the touch ends. Both
 * can be called again without effect.
 */
#include "maps/first/MapGestures.h"

#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "maps/common/PreviewLevelManager.h"
#include "maps/first/MapCamera.h"
#include "maps/first/scenery/MapPoints.h"
#include "shell/Display.h"
#include "state/TutorialState.h"
#include "ui/root/Root3d.h"
#include "widgets/map/MapParts.h"

namespace game {

void MapGestures::onTouch(TouchEvent& event) {
    const std::vector<const Touch*> touches = event.touches(&_map);
    if (touches.size() == 2 && !tutorialState().onScreen)
        return pinch(*touches[0], *touches[1]);
    if (touches.empty()) {
        // The touches were taken away, by a dialog or by the system.
        endHover();
        endPinch();
        mapIsMoved = false;
    }
    if (touches.size() != 1)
        return;
    const Touch& touch = *touches.front();
    if (touch.phase == TouchPhase::Began)
        press(touch);
    else if (touch.phase == TouchPhase::Moved)
        drag(touch);
    else if (touch.phase == TouchPhase::Ended)
        release();
}

void MapGestures::press(const Touch& touch) {
    PreviewLevelManager::hide();
    if (tutorialState().onScreen || !touch.target || touch.target->name() != MapMineFace::TOUCH_NODE)
        return;
    const auto hover = [this, building = Weak(touch.target->parent())] {
        _isHovering = true;
        // A parent that is not a mine casts to null, the same value that endHover sends to end a
        // hover.
        mapParts().onMineHover(dynamic_cast<MapMineFace*>(building.get()));
    };
    _hoverTimer = after(HOVER_MS, hover, this);
}

void MapGestures::drag(const Touch& touch) {
    PreviewLevelManager::hide();
    const Point step = movement(touch, &Root3d::instance());
    // Measures the step of one event, not the sum: steps of 4 pixels move the map but leave this
    // unset, while one of 12 sets it until the touch ends.
    mapIsMoved |= std::abs(step.x) > DRAG_STEP || std::abs(step.y) > DRAG_STEP;
    // Starts from the target rather than the position, so a drag during a glide goes on from where
    // the glide was heading.
    const Point target = _camera.target() + step;
    if (!tutorialState().onScreen)
        _camera.mapGo({roundHalfUp(target.x), roundHalfUp(target.y)}, {.now = true});
}

void MapGestures::release() {
    if (MapHudFace* hud = Display::screenMap())
        hud->hideSettings();
    endHover();
    endPinch();
    PreviewLevelManager::hide();
    mapIsMoved = false;
}

void MapGestures::pinch(const Touch& one, const Touch& other) {
    if (one.phase == TouchPhase::Moved || other.phase == TouchPhase::Moved) {
        _touch2move = true;
        const Point here{one.x, one.y};
        const Point there{other.x, other.y};
        const double before = Point{one.prevX - other.prevX, one.prevY - other.prevY}.length();
        // The ratio compares the fingers' distance with that of the event before: from 100 to 120
        // pixels gives 1.2.
        _camera.pinch((here - there).length() / before, cut((here + there) * 0.5));
    }
    // Asked after the move, since one finger may move in the event that lifts the other; that last
    // step still needs the pinch's pivot.
    if (one.phase == TouchPhase::Ended || other.phase == TouchPhase::Ended) {
        endHover();
        endPinch();
        mapIsMoved = false;
    }
}

void MapGestures::endHover() {
    cancel(_hoverTimer);
    if (std::exchange(_isHovering, false))
        mapParts().onMineHover(nullptr);
}

void MapGestures::endPinch() {
    // A plain drag must not get here, as touchEnded stores the zoom and orders a move.
    if (std::exchange(_touch2move, false))
        _camera.touchEnded();
}

} // namespace game
