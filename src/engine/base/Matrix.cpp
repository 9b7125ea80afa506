#include "engine/base/Matrix.h"

#include <algorithm>
#include <cmath>

namespace eng {

Matrix Matrix::placement(double x, double y, double rotation, double scaleX, double scaleY) {
    if (rotation == 0)
        return {scaleX, 0, 0, scaleY, x, y};
    const double sine = std::sin(rotation);
    const double cosine = std::cos(rotation);
    return {scaleX * cosine, scaleX * sine, -scaleY * sine, scaleY * cosine, x, y};
}

Rect Matrix::apply(const Rect& rect) const {
    const Point corner = apply(Point{rect.x, rect.y});
    const Point across{a * rect.width, b * rect.width};
    const Point down{c * rect.height, d * rect.height};
    return {corner.x + std::min(across.x, 0.0) + std::min(down.x, 0.0),
            corner.y + std::min(across.y, 0.0) + std::min(down.y, 0.0), std::abs(across.x) + std::abs(down.x),
            std::abs(across.y) + std::abs(down.y)};
}

Matrix Matrix::inverse() const {
    const double area = determinant();
    if (area == 0)
        return {0, 0, 0, 0, 0, 0};
    return {d / area, -b / area, -c / area, a / area, (c * ty - d * tx) / area, (b * tx - a * ty) / area};
}

Rect enclosing(const Rect& first, const Rect& second) {
    const double left = std::min(first.x, second.x);
    const double top = std::min(first.y, second.y);
    return {left, top, std::max(first.right(), second.right()) - left, std::max(first.bottom(), second.bottom()) - top};
}

Rect cutTo(const Rect& rect, const Rect& window) {
    const double left = std::max(rect.x, window.x);
    const double top = std::max(rect.y, window.y);
    const double width = std::min(rect.right(), window.right()) - left;
    const double height = std::min(rect.bottom(), window.bottom()) - top;
    if (width < 0 || height < 0 || (!rect.empty() && (width == 0 || height == 0)))
        return {window.x, window.y, 0, 0};
    return {left, top, width, height};
}

} // namespace eng
