#pragma once

namespace game {

/// A seeded generator of integers. Every level seeds it anew, which writes the seed to the log. The rules do not draw
/// from it: they use the engine's source, through Utils.
class Randomizer {
public:
    static constexpr int NO_SEED = -1;
    static constexpr int MAX_SEED = 10'000'000;
    static constexpr int ADD_CONST = 67'379'577;
    static constexpr int MOD_CONST = -1'782'450'543;

    // Without a seed it takes a random one.
    static void init(int seed = NO_SEED);
    static int seed();

    /// The next number of min..max; min when the range is empty.
    static int randomInt(int min, int max); ///< nothing here calls it
};

} // namespace game
