/*
 * Turns each order to move into a target inside the scroll limits and takes the map there, in one
 * jump or frame by frame. Drags, pinches and goBack all pass through mapGo, which also restarts
 * the rest timer and reports. The limits follow from extent, pivot and scale, so
 * updateScrollLimits must run after one of these changes and before the next move. A pinch borrows
 * the pivot until touchEnded.
 */
#include "maps/first/MapCamera.h"

#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "maps/first/scenery/MapPoints.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "state/ScreenState.h"
#include "state/SharedManager.h"
#include "widgets/map/MapParts.h"

#include <algorithm>

namespace game {
namespace {

constexpr double NARROW_PLAY = 4; ///< how far a map moves that is narrower than the screen

struct ScaleLimits {
    double least;
    double most;
};

ScaleLimits scaleLimits() {
    return MobileDevicePropertiesUtil::iPhoneHD() ? ScaleLimits{0.4, 1.4} : ScaleLimits{1, 2};
}

Point screenSize() {
    return {double(DimensionManager::W()), double(DimensionManager::H())};
}

/// The limits cross when the map is shorter than the screen; the upper one is asked first.
double clamped(double value, double least, double most) {
    // std::clamp is undefined once least exceeds most, so it cannot stand in here.
    return value > most ? most : std::max(value, least);
}

// Keeps a glide from stalling: 3 pixels left at a factor of 5 give 0.6, which becomes a step of 1,
// and -0.6 becomes -1.
double awayFromZero(double value) {
    return value > 0 ? std::ceil(value) : std::floor(value);
}

} // namespace

void MapCamera::restoreScale() {
    const double stored =
        SharedManager::getSetting(SharedManager::KEY_COOKIES, SharedManager::KEY_MAP_SCALE).toNumber();
    // No pinch would lead back from a zoom beyond the limits.
    if (stored > 0)
        screenState().mapScale = std::clamp(stored, scaleLimits().least, scaleLimits().most);
    else if (MobileDevicePropertiesUtil::iPhoneHD())
        screenState().mapScale = DimensionManager::SCALE_FOR_IPHONE;
}

MapCamera::MapCamera(Sprite& map, Reports reports) : _map(map), _reports(std::move(reports)) {}

void MapCamera::updateScrollLimits() {
    if (!_extent)
        return;
    // At the least place the extent's right lower corner meets the screen's. With pivot 0, an
    // extent from 0 to 2000 on a screen 1000 wide gives -1000 to 0 at scale 1; at 0.4 it gives 200
    // to 0, and the greatest is raised to 204.
    _min = cut(screenSize() - (Point{_extent->right(), _extent->bottom()} - pivot()) * scale());
    _max = cut((pivot() - Point{_extent->x, _extent->y}) * scale());
    if (_max.x < _min.x)
        _max.x = _min.x + NARROW_PLAY;
}

// Moving

void MapCamera::mapGo(Point target, Move how) {
    if (!isLoaded)
        return Log::i("[Map]", "Map not loaded, mapGo can't work");
    if (mapFreeze)
        return Log::i("[Map]", "Map under freeze");
    target = cut(target);
    _target = {clamped(target.x, _min.x, _max.x), clamped(target.y, _min.y, _max.y)};
    mapParts().onScroll();
    if (how.now) {
        _map.setPosition(_target);
        _reports.onArrived();
    } else {
        _shiftFactor = how.shift > 0 ? how.shift : SMOOTH_FACTOR;
        _map.on(DisplayObject::FRAME, this, &MapCamera::glide);
    }
    // A jump has already moved the map, so its new place is remembered; a glide has not begun, so
    // the place it sets out from is.
    if (!how.preserveHelperPoint)
        _helperPoint = _map.position();
    cancel(_restTimer);
    _restTimer = after(
        REST_MS, [this] { rest(); }, this);
    _reports.onMoveOrdered();
}

void MapCamera::goBack(bool now) {
    mapGo(_helperPoint, {.now = now, .preserveHelperPoint = true});
}

void MapCamera::glide() {
    _isDragging = true;
    const Point way = _target - _map.position();
    if (std::abs(way.x) < 1 && std::abs(way.y) < 1)
        return stopGliding();
    _map.setPosition(_map.position() + Point{awayFromZero(way.x / _shiftFactor), awayFromZero(way.y / _shiftFactor)});
}

void MapCamera::stopGliding() {
    _map.off(DisplayObject::FRAME, this, &MapCamera::glide);
    _isDragging = false;
    _reports.onArrived();
    Log::i("[Map]", "* map end move *");
}

void MapCamera::rest() const {
    try {
        const double roughScale = Value(text(scale()).substr(0, 4)).toNumber();
        // Undoes position and scale: with pivot 0 and scale 2, a screen 1000 wide and the map at x
        // -300 give (500 + 300) / 2 = 400.
        _reports.onRest(cut(pivot() + (screenSize() * 0.5 - _map.position()) * (1 / roughScale)));
    } catch (const std::exception& error) {
        Autolog::sendLogToServer("map_endmovemap_0", error);
    }
}

// Zooming

void MapCamera::setScale(double scale) {
    _map.setScale(screenState().mapScale = scale);
    updateScrollLimits();
}

void MapCamera::setMinScale() {
    setScale(scaleLimits().least);
    storeScale();
}

void MapCamera::pinch(double ratio, Point middle) {
    const double next = scale() * ratio;
    // Asked this way round, the test also drops a ratio that is infinite or not a number, as two
    // fingers that started on one spot give.
    if (!(scaleLimits().least < next && next < scaleLimits().most))
        return;
    // Before the scale changes: far from the origin, one step about that would throw the map off the fingers.
    if (!std::exchange(_isPinching, true)) {
        const Point held = _map.toLocal(middle);
        _map.setPivot(held.x, held.y);
        // Moving the pivot alone would shift the picture, so the place makes up for it: at scale
        // 1.5, a point held at x 400 moves the place from -300 to 300. This counts on the pivot
        // having been at the origin.
        const Point place = _map.position() + held * scale();
        _map.setPosition(roundHalfUp(place.x), roundHalfUp(place.y));
    }
    setScale(next);
    mapGo(_map.position(), {.now = true});
}

void MapCamera::touchEnded() {
    storeScale();
    _isPinching = false;
    // Must come before the pivot is reset, which it reads. A place of 300 with pivot 400 becomes
    // -500 if the pinch ended at scale 2, and the picture stays put.
    _map.setPosition(_map.position() - pivot() * scale());
    _map.setPivot(0, 0);
    updateScrollLimits();
    mapGo(_map.position(), {.now = true});
}

void MapCamera::storeScale() const {
    SharedManager::setSetting(SharedManager::KEY_COOKIES, SharedManager::KEY_MAP_SCALE, scale());
    Log::i("[Map]", "Map Scale", scale());
}

} // namespace game
