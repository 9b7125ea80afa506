#pragma once

#include "match3/animations/CollectFlight.h"

namespace game {

/// The flower of a freed vine on its way to the goal. It starts half a cell below the origin.
class CollectVineAnimation : public CollectFlight {
public:
    explicit CollectVineAnimation(Point landingPoint, OnComplete onComplete = {});
};

} // namespace game
