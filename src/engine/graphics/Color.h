#pragma once

#include <cstdint>

namespace eng {

/// 0xRRGGBB.
using Color = std::uint32_t;
/// 0xAARRGGBB.
using Argb = std::uint32_t;

inline constexpr Color WHITE = 0xFFFFFF;

/// `color` at `alpha`, which is cut to 0..1.
Argb withAlpha(Color color, double alpha);
/// Pixels are kept with their colours multiplied by their alpha; these two lead there and back.
Argb premultiply(Argb straight);
Argb unpremultiply(Argb premultiplied);

/// How a picture is combined with what lies behind it. Inherit: as the nearest ancestor that says so.
enum class Blend : std::uint8_t { Inherit, Normal, Add, Screen, None };

/// How a picture is read between its pixels. Trilinear is for strongly reduced ones.
enum class Smoothing : std::uint8_t { None, Bilinear, Trilinear };

} // namespace eng
