#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <iterator>
#include <utility>

namespace eng {

/// A stream of chance (xoshiro256**): a seed gives the same numbers on every machine.
class RandomSource {
public:
    explicit RandomSource(std::uint64_t seed = 1);

    /// Uniform in [0, 1).
    double next();

private:
    std::array<std::uint64_t, 4> _state;
};

/// Uniform in [0, 1): the one source of all draws of the game.
double random();
/// The same from a second source, so that effects never shift the draws of the rules.
double effectRandom();
/// Starts both sources anew, as a run does with `Config::seed`.
void seedRandom(std::uint64_t seed);

/// Draws every order with equal chance.
template <class List>
void shuffle(List& list, double (*draw)() = random) {
    using std::swap;
    for (std::size_t left = std::size(list); left > 1; --left)
        swap(list[left - 1], list[static_cast<std::size_t>(draw() * static_cast<double>(left))]);
}

} // namespace eng
