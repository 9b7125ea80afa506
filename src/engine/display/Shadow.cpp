/*
 * Turns a distance and an angle into the offset of a glow. Names are looked up in its own table
 * first, then passed on to Glow.
 */
#include "engine/display/Shadow.h"

#include "engine/display/detail/Properties.h"

namespace eng {

static constexpr NumberProperty<Shadow> SHADOW_NUMBERS[] = {
    {"distance", &Shadow::distance, &Shadow::setDistance},
    {"angle", &Shadow::angle, &Shadow::setAngle},
};

Shadow::Shadow(double distance, double angle, Color color, double alpha, double blurX, double blurY, double strength)
    : Glow(color, alpha, blurX, blurY, strength) {
    setDistance(distance);
    setAngle(angle);
}

bool Shadow::setProp(std::string_view name, const Value& value) {
    return setNumber(SHADOW_NUMBERS, *this, name, value) || Glow::setProp(name, value);
}

Value Shadow::getProp(std::string_view name) const {
    const auto* number = findProperty(SHADOW_NUMBERS, name);
    return number ? (this->*number->get)() : Glow::getProp(name);
}

Point Shadow::offset() const {
    // A distance of 4 gives (4, 0) at angle 0 and about (0, 4) at PI / 2, which is downwards as
    // the angle runs clockwise.
    return Point{std::cos(_angle), std::sin(_angle)} * _distance;
}

} // namespace eng
