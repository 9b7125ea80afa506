#pragma once

#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace eng {

/// The shortest decimal that reads back equal: "5", "0.30000000000000004", "1e+21", "1e-7", "NaN", "-Infinity".
std::string text(double number);
/// With exactly that many digits (0 to 100) after the point; a half goes away from zero.
std::string fixed(double number, int digits);
/// The number that the whole text spells, blanks around it aside: decimal, "0x" hexadecimal or "Infinity".
std::optional<double> parseNumber(std::string_view text);

/// A half goes up: 2.5 gives 3 and -2.5 gives -2.
inline double roundHalfUp(double number) {
    return std::floor(number + 0.5);
}

/// Cut toward zero and wrapped to 32 bits; NaN and the infinities give 0.
inline uint32_t toUint32(double number) {
    constexpr double RANGE = 4294967296.0;
    if (!(std::abs(number) < RANGE))
        number = std::isfinite(number) ? std::fmod(number, RANGE) : 0;
    return static_cast<uint32_t>(static_cast<int64_t>(number));
}

inline int32_t toInt32(double number) {
    return static_cast<int32_t>(toUint32(number));
}

} // namespace eng
