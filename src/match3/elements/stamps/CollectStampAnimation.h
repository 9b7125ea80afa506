#pragma once

#include "match3/animations/CollectFlight.h"

namespace game {

/// The stamp of a removed piece on its way to the goal.
class CollectStampAnimation : public CollectFlight {
public:
    explicit CollectStampAnimation(Point landingPoint, OnComplete onComplete = {});
};

} // namespace game
