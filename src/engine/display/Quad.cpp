/*
 * Fills a rectangle with one colour, which can also be set by name; other names go to
 * DisplayObject. The colour is masked with WHITE wherever it is stored.
 */
#include "engine/display/Quad.h"

#include "engine/display/detail/Properties.h"
#include "engine/formats/Numbers.h"
#include "engine/render/Painter.h"

namespace eng {

Quad::Quad(double width, double height, Color color, double alpha) : _color(color & WHITE) {
    // NaN in either side carries over into the sum, so one test covers both.
    if (acceptNumber(width + height))
        _area = {0, 0, width, height};
    DisplayObject::setAlpha(alpha);
}

bool Quad::setProp(std::string_view name, const Value& value) {
    if (name != "color")
        return DisplayObject::setProp(name, value);
    setColor(toUint32(value.toNumber()));
    return true;
}

Value Quad::getProp(std::string_view name) const {
    return name == "color" ? Value(_color) : DisplayObject::getProp(name);
}

void Quad::setColor(Color color) {
    _color = color & WHITE;
}

Rect Quad::contentBounds(const Matrix& toSpace) const {
    return toSpace.apply(_area);
}

void Quad::render(Painter& painter) {
    // The fill itself is opaque; the object's own alpha is not applied here.
    painter.fill(_area, withAlpha(_color, 1));
}

} // namespace eng
