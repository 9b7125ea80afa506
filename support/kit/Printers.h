#pragma once

#include <iosfwd>

// How GoogleTest writes the game's values into a failure. The build includes this everywhere first: a file without it
// would print raw bytes, and which of the two a program then does is up to the linker.

namespace eng {
struct Point;
struct Rect;
void PrintTo(const Point& point, std::ostream* out);
void PrintTo(const Rect& rect, std::ostream* out);
} // namespace eng

namespace game {
/// For a slot, a dialog's id and all else that has a `toString()`.
template <class T>
requires requires(const T& value) {
    value.toString();
}
void PrintTo(const T& value, std::ostream* out) {
    *out << value.toString();
}
} // namespace game
