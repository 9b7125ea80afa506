#pragma once

#include "ui/animation/SequenseAnimation.h"

namespace game {

/// The endless glow of a line piece, along its line.
class HotspotAnimation4HV : public SequenseAnimation {
public:
    HotspotAnimation4HV(int rank, int color, OnComplete onComplete = {});

protected:
    void addToStageHandler() override;

private:
    int _rank;
};

} // namespace game
