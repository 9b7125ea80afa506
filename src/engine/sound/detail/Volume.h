#pragma once

#include "engine/base/Log.h"

#include <algorithm>
#include <cmath>

namespace eng {

/// The wished volume brought into 0..1. NaN is logged and gives `unchanged`.
inline double checkedVolume(double wished, double unchanged) {
    if (!std::isnan(wished))
        return std::clamp(wished, 0.0, 1.0);
    logWarning("Sound: a volume is not a number");
    return unchanged;
}

} // namespace eng
