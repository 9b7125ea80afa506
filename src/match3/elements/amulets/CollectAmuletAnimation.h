#pragma once

#include "match3/animations/CollectFlight.h"

namespace game {

/// A full-grown amulet on its way to the goal.
class CollectAmuletAnimation : public CollectFlight {
public:
    explicit CollectAmuletAnimation(Point landingPoint, OnComplete onComplete = {});
};

} // namespace game
