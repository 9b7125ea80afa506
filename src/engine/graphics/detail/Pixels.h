#pragma once

#include "engine/graphics/Color.h"

namespace eng {

/// All four channels × level ÷ 255, rounded; two channels at a time.
inline Argb scalePixel(Argb pixel, std::uint32_t level) {
    constexpr std::uint32_t PAIR = 0x00FF00FF;
    const auto scalePair = [level](std::uint32_t pair) {
        pair = pair * level + 0x00800080;
        return (pair + (pair >> 8 & PAIR)) >> 8 & PAIR;
    };
    return scalePair(pixel & PAIR) | scalePair(pixel >> 8 & PAIR) << 8;
}

/// `top` painted over `bottom`, both premultiplied.
inline Argb paintOver(Argb top, Argb bottom) {
    return top + scalePixel(bottom, 255 - (top >> 24));
}

} // namespace eng
