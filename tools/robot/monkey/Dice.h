#pragma once

#include "core/Prelude.h"
#include "engine/base/Random.h"

#include <iterator>

namespace game {

/// The monkey's own chance, which never shifts the draws of the game.
class Dice {
public:
    explicit Dice(std::uint64_t seed) : _source(seed) {}

    bool chance(double share) { return _source.next() < share; }
    double between(double least, double most) { return least + (most - least) * _source.next(); }
    /// From 0 to `count` - 1.
    int below(std::size_t count) { return static_cast<int>(_source.next() * static_cast<double>(count)); }
    template <class List>
    const auto& oneOf(const List& list) {
        return list[below(std::size(list))];
    }

private:
    RandomSource _source;
};

} // namespace game
