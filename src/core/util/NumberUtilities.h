#pragma once

namespace game {

/// Numbers on a grid of steps.
struct NumberUtilities {
    // A multiple of step between the bounds, both included, in whichever order they come: random(10) gives 0..10.
    static double random(double min, double max = 0, double step = 1);
    static double floor(double value, double step = 1);
};

} // namespace game
