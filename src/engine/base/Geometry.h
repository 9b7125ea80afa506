#pragma once

#include <numbers>

namespace eng {

inline constexpr double PI = std::numbers::pi;

/// A place or a way, in pixels; y grows downward.
struct Point {
    double x = 0;
    double y = 0;

    friend constexpr Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Point operator*(Point p, double factor) { return {p.x * factor, p.y * factor}; }
    friend constexpr bool operator==(Point, Point) = default;
    double length() const;
};

/// An upright rectangle. It holds its left and top edge, not its right and bottom one.
struct Rect {
    double x = 0;
    double y = 0;
    double width = 0;
    double height = 0;

    constexpr double right() const { return x + width; }
    constexpr double bottom() const { return y + height; }
    constexpr Point center() const { return {x + width / 2, y + height / 2}; }
    constexpr bool empty() const { return width <= 0 || height <= 0; }
    constexpr bool contains(Point p) const { return p.x >= x && p.x < right() && p.y >= y && p.y < bottom(); }
    friend constexpr bool operator==(const Rect&, const Rect&) = default;
};

} // namespace eng
