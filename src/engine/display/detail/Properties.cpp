#include "engine/display/detail/Properties.h"

#include "engine/base/Log.h"

namespace eng {

void logBadNumber() {
    logWarning("A property of a display object or a filter was given NaN or an infinity");
}

} // namespace eng
