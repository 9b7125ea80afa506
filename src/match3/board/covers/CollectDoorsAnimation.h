#pragma once

#include "match3/animations/CollectFlight.h"

namespace game {

/// A star of an opened door line on its way to the button. It starts half a cell below the origin.
class CollectDoorsAnimation : public CollectFlight {
public:
    CollectDoorsAnimation(int color, Point landingPoint, OnComplete onComplete = {});
};

} // namespace game
