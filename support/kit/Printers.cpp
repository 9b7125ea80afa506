#include "kit/Printers.h"

#include "engine/base/Geometry.h"
#include "engine/formats/Numbers.h"

#include <ostream>

namespace eng {

void PrintTo(const Point& point, std::ostream* out) {
    *out << "(x=" << text(point.x) << ", y=" << text(point.y) << ")";
}

void PrintTo(const Rect& rect, std::ostream* out) {
    *out << "(x=" << text(rect.x) << ", y=" << text(rect.y) << ", width=" << text(rect.width)
         << ", height=" << text(rect.height) << ")";
}

} // namespace eng
