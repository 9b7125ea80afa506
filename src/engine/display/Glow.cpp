/*
 * Adds a colour, an alpha and a strength to the blur it inherits. The two numbers are found by
 * name in a table of getters and setters, the colour is handled by itself, and other names go on
 * to Blur.
 */
#include "engine/display/Glow.h"

#include "engine/display/detail/Properties.h"
#include "engine/formats/Numbers.h"

namespace eng {

static constexpr NumberProperty<Glow> GLOW_NUMBERS[] = {
    {"alpha", &Glow::alpha, &Glow::setAlpha},
    {"strength", &Glow::strength, &Glow::setStrength},
};

Glow::Glow(Color color, double alpha, double blurX, double blurY, double strength)
    : Blur(Kind::Glow, blurX, blurY), _color(color & WHITE) {
    // A number that change() turns down leaves the member's default of 1.
    setAlpha(alpha);
    setStrength(strength);
}

bool Glow::setProp(std::string_view name, const Value& value) {
    if (name != "color")
        return setNumber(GLOW_NUMBERS, *this, name, value) || Blur::setProp(name, value);
    setColor(toUint32(value.toNumber()));
    return true;
}

Value Glow::getProp(std::string_view name) const {
    if (name == "color")
        return _color;
    const auto* number = findProperty(GLOW_NUMBERS, name);
    return number ? (this->*number->get)() : Blur::getProp(name);
}

void Glow::setColor(Color color) {
    color &= WHITE;
    // The old colour is compared with the masked new one, so bits outside WHITE cause no change.
    if (std::exchange(_color, color) != color)
        changed();
}

} // namespace eng
