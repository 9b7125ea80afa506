#pragma once

#include <bit>
#include <cstdint>
#include <cstring>

namespace eng {

// Four numbers that the processor works on at once. A Float4 mostly holds two points: x, y, x, y.
using Float4 = float __attribute__((vector_size(16)));
using Int4 = std::int32_t __attribute__((vector_size(16)));

template <int A, int B, int C, int D, class Vector>
inline Vector pick(Vector v) {
    return __builtin_shufflevector(v, v, A, B, C, D);
}

/// The places 4 to 7 are those of `second`.
template <int A, int B, int C, int D, class Vector>
inline Vector pick(Vector first, Vector second) {
    return __builtin_shufflevector(first, second, A, B, C, D);
}

inline Float4 loadFloat4(const float* four) {
    Float4 v;
    std::memcpy(&v, four, sizeof v);
    return v;
}

inline Float4 toFloat4(double a, double b, double c, double d) {
    return Float4{static_cast<float>(a), static_cast<float>(b), static_cast<float>(c), static_cast<float>(d)};
}

inline Float4 lesser(Float4 a, Float4 b) {
    return a < b ? a : b;
}

inline Float4 greater(Float4 a, Float4 b) {
    return a > b ? a : b;
}

/// Of the result of a comparison.
inline bool allTrue(Int4 results) {
#ifdef __SSE__
    return __builtin_ia32_movmskps(std::bit_cast<Float4>(results)) == 15;
#else
    return (results[0] & results[1] & results[2] & results[3]) != 0;
#endif
}

/// The four bytes of a colour, lowest first.
inline Float4 unpackBytes(std::uint32_t bytes) {
    using Byte16 = std::uint8_t __attribute__((vector_size(16)));
    const auto packed = std::bit_cast<Byte16>(Int4{static_cast<std::int32_t>(bytes)});
    const Byte16 spread =
        __builtin_shufflevector(packed, Byte16{}, 0, 16, 16, 16, 1, 16, 16, 16, 2, 16, 16, 16, 3, 16, 16, 16);
    return __builtin_convertvector(std::bit_cast<Int4>(spread), Float4);
}

/// The way back, for numbers from 0 to 255.
inline std::uint32_t packBytes(Float4 numbers) {
    using Byte4 = std::uint8_t __attribute__((vector_size(4)));
    return std::bit_cast<std::uint32_t>(__builtin_convertvector(__builtin_convertvector(numbers + 0.5f, Int4), Byte4));
}

} // namespace eng
