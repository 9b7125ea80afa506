#pragma once

#include <string_view>

namespace game {

/// The form of a match. A four-line is `Line4` as a type, and `Line4H` or `Line4V` where its direction matters.
enum class Shape { None, Line3, Line4, Line5, L, T, Line4H, Line4V };

/// `SHAPE_NONE` marks a removal that no match caused.
inline constexpr Shape SHAPE_NONE = Shape::None, SHAPE_3LINE = Shape::Line3, SHAPE_4LINE = Shape::Line4,
                       SHAPE_5LINE = Shape::Line5, SHAPE_L = Shape::L, SHAPE_T = Shape::T,
                       SHAPE_4LINE_H = Shape::Line4H, SHAPE_4LINE_V = Shape::Line4V;

/// The name in logs and, without "Combo", in the names of goal icons.
constexpr std::string_view shapeName(Shape shape) {
    constexpr std::string_view NAMES[] = {"", "Combo3", "Combo4", "Combo5", "ComboL", "ComboT", "Combo4H", "Combo4V"};
    return NAMES[static_cast<int>(shape)];
}

/// How many pieces a domino goal of that type takes.
constexpr int getFruitsCount(Shape shape) {
    constexpr int COUNTS[] = {0, 3, 4, 5, 5, 5, 0, 0};
    return COUNTS[static_cast<int>(shape)];
}

} // namespace game
