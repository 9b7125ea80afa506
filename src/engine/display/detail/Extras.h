#pragma once

#include "engine/display/DisplayObject.h"

namespace eng {

struct DisplayObject::Extras {
    double skewX = 0;
    double skewY = 0;
    Ref<Filter> filter;
    std::optional<Rect> clip;
    Ref<DisplayObject> mask;
    int maskUses = 0; ///< how many objects have this one as their mask
};

} // namespace eng
