#pragma once

#include "engine/base/Geometry.h"

namespace eng {

/// A map between two coordinate spaces: x' = a·x + c·y + tx, y' = b·x + d·y + ty.
struct Matrix {
    double a = 1;
    double b = 0;
    double c = 0;
    double d = 1;
    double tx = 0;
    double ty = 0;

    static constexpr Matrix translation(double x, double y) { return {1, 0, 0, 1, x, y}; }
    /// Scales, then turns, then moves.
    static Matrix placement(double x, double y, double rotation, double scaleX, double scaleY);

    constexpr Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// The upright rectangle around the mapped one.
    Rect apply(const Rect& rect) const;
    constexpr double determinant() const { return a * d - b * c; }
    /// A map that flattens the plane has no inverse; it gives the one that sends everything to the origin.
    Matrix inverse() const;

    /// First `inner`, then `outer`: parent * child.
    friend constexpr Matrix operator*(const Matrix& outer, const Matrix& inner) {
        const Point origin = outer.apply(Point{inner.tx, inner.ty});
        return {outer.a * inner.a + outer.c * inner.b,
                outer.b * inner.a + outer.d * inner.b,
                outer.a * inner.c + outer.c * inner.d,
                outer.b * inner.c + outer.d * inner.d,
                origin.x,
                origin.y};
    }
    friend constexpr bool operator==(const Matrix&, const Matrix&) = default;
};

/// The smallest rectangle around both. One without area still counts, as a point or a line.
Rect enclosing(const Rect& first, const Rect& second);
/// What both have in common; where that is nothing, a point at the corner of `window`.
Rect cutTo(const Rect& rect, const Rect& window);

} // namespace eng
