/*
 * Declares a rectangle whose area is given once, on construction, while its colour can change
 * later; measuring and drawing use the same area.
 */
#pragma once

#include "engine/display/DisplayObject.h"

namespace eng {

/// A rectangle filled with one colour.
class Quad : public DisplayObject {
public:
    Quad(double width, double height, Color color = 0, double alpha = 1);

    bool setProp(std::string_view name, const Value& value) override;
    Value getProp(std::string_view name) const override;

    Color color() const { return _color; }
    virtual void setColor(Color color);

protected:
    Rect contentBounds(const Matrix& toSpace) const override;
    void render(Painter& painter) override;

private:
    Rect _area;
    // Holds no bits outside WHITE.
    Color _color;
};

} // namespace eng
