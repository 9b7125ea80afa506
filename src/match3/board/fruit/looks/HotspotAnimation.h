#pragma once

#include "ui/animation/SequenseAnimation.h"

namespace game {

/// The glow inside a bottle, with steam above it and, for a piece with a bonus counter, a silver or golden shine.
/// It fades in and, unless it is endless, out again.
class HotspotAnimation : public SequenseAnimation {
public:
    HotspotAnimation(int color, int bonus, int repeat = 0, OnComplete onComplete = {});

protected:
    void addToStageHandler() override;

private:
    void fadeInAndOut();

    int _color;
    int _bonus;
};

} // namespace game
