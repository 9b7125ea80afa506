#include "engine/base/Random.h"

#include "engine/base/RunState.h"

#include <bit>

namespace eng {
namespace {

struct Sources {
    explicit Sources(std::uint64_t seed = 1) : rules(seed), effects(~seed) {}

    RandomSource rules;
    RandomSource effects;
};

/// SplitMix64: spreads a small seed over the whole state.
std::uint64_t nextSeedWord(std::uint64_t& seed) {
    std::uint64_t word = seed += 0x9E3779B97F4A7C15;
    word = (word ^ (word >> 30)) * 0xBF58476D1CE4E5B9;
    word = (word ^ (word >> 27)) * 0x94D049BB133111EB;
    return word ^ (word >> 31);
}

} // namespace

RandomSource::RandomSource(std::uint64_t seed) {
    for (std::uint64_t& word : _state)
        word = nextSeedWord(seed);
}

double RandomSource::next() {
    const std::uint64_t bits = std::rotl(_state[1] * 5, 7) * 9;
    const std::uint64_t shifted = _state[1] << 17;
    _state[2] ^= _state[0];
    _state[3] ^= _state[1];
    _state[1] ^= _state[2];
    _state[0] ^= _state[3];
    _state[2] ^= shifted;
    _state[3] = std::rotl(_state[3], 45);
    return static_cast<double>(bits >> 11) * 0x1p-53;
}

double random() {
    return runState<Sources>().rules.next();
}

double effectRandom() {
    return runState<Sources>().effects.next();
}

void seedRandom(std::uint64_t seed) {
    runState<Sources>() = Sources(seed);
}

} // namespace eng
