#pragma once

#include "ui/animation/SequenseAnimation.h"

namespace game {

/// The gold flash of an amulet that is matched or grows. It stays, empty, until its creator removes it.
class AmuletMatchAnimation : public SequenseAnimation {
public:
    explicit AmuletMatchAnimation(OnComplete onComplete = {});

private:
    void addToStageHandler() override;
};

} // namespace game
