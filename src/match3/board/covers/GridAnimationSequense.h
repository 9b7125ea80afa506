#pragma once

#include "ui/animation/SequenseAnimation.h"

namespace game {

/// A chain losing a life. Its origin is the top-left corner of its frames.
class GridAnimationSequense : public SequenseAnimation {
public:
    /// `frameSet`: the lives that are left, plus one.
    explicit GridAnimationSequense(int frameSet, OnComplete onComplete = {});
};

} // namespace game
