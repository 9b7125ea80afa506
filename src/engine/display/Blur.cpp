/*
 * Gives the two blur widths names for setProp and getProp, and passes names it does not know on to
 * Filter.
 */
#include "engine/display/Blur.h"

#include "engine/display/detail/Properties.h"

namespace eng {

static constexpr NumberProperty<Blur> BLUR_NUMBERS[] = {
    {"blurX", &Blur::blurX, &Blur::setBlurX},
    {"blurY", &Blur::blurY, &Blur::setBlurY},
};

Blur::Blur(Kind kind, double blurX, double blurY) : Filter(kind) {
    // Through the setters, so that first widths take the same path as later ones.
    setBlurX(blurX);
    setBlurY(blurY);
}

bool Blur::setProp(std::string_view name, const Value& value) {
    return setNumber(BLUR_NUMBERS, *this, name, value) || Filter::setProp(name, value);
}

Value Blur::getProp(std::string_view name) const {
    const auto* number = findProperty(BLUR_NUMBERS, name);
    return number ? (this->*number->get)() : Filter::getProp(name);
}

} // namespace eng
