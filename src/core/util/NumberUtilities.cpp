#include "core/util/NumberUtilities.h"

#include "engine/base/Random.h"

#include <cmath>
#include <utility>

namespace game {

double NumberUtilities::random(double min, double max, double step) {
    if (min > max)
        std::swap(min, max);
    return floor(eng::random() * (max - min + step) + min, step);
}

double NumberUtilities::floor(double value, double step) {
    return std::floor(value / step) * step;
}

} // namespace game
