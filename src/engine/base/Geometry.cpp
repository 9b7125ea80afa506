#include "engine/base/Geometry.h"

#include <cmath>

namespace eng {

double Point::length() const {
    return std::hypot(x, y);
}

} // namespace eng
