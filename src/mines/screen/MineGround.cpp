#include "mines/screen/MineGround.h"

#include "core/screen/DimensionManager.h"
#include "engine/formats/Numbers.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

constexpr double GLIDE_SHARE = 6;

double confined(double wanted, double screen, double picture) {
    return toInt32(screen > picture ? (screen - picture) / 2 : std::clamp(wanted, screen - picture, 0.0));
}

/// Rounded away from zero, so that the last pixels are covered too.
double stepOf(double distance) {
    return distance > 0 ? std::ceil(distance / GLIDE_SHARE) : std::floor(distance / GLIDE_SHARE);
}

} // namespace

MineGround::MineGround() {
    setName("scrollContainer");
}

void MineGround::mapGo(Point position, bool now) {
    _target = {confined(position.x, DimensionManager::W(), _size.x),
               confined(position.y, DimensionManager::H(), _size.y)};
    if (now)
        setPosition(_target);
    else
        on(FRAME, this, &MineGround::glide);
}

void MineGround::centerOn(Point point, bool now) {
    mapGo(Point{DimensionManager::W() / 2.0, DimensionManager::H() / 2.0} - point, now);
}

void MineGround::hold() {
    mapGo(position());
}

void MineGround::dragBy(Point step) {
    mapGo({roundHalfUp(_target.x + step.x), roundHalfUp(_target.y + step.y)});
}

void MineGround::glide() {
    const Point way = _target - position();
    _isGliding = std::abs(way.x) >= 1 || std::abs(way.y) >= 1;
    if (_isGliding)
        setPosition(x() + stepOf(way.x), y() + stepOf(way.y));
    else
        off(FRAME, this, &MineGround::glide);
}

} // namespace game
