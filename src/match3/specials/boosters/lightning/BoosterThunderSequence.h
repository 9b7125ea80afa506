#pragma once

#include "assets/TesselAtlas.h"
#include "ui/animation/SequenseAnimation.h"

namespace game {

/// One of the lightning's frame sequences: the strike, a piece of a bolt, the explosion on a cell.
class BoosterThunderSequence : public SequenseAnimation {
public:
    struct Art {
        const char* frames;
        double fps;
        int passes; ///< 0 is endless
    };

    explicit BoosterThunderSequence(const Art& art)
        : SequenseAnimation(TesselAtlas::ATLAS_BOOSTER_FROZEN_AND_LIGHTNING, art.frames) {
        _fps = art.fps;
        _repeat = art.passes;
    }
};

} // namespace game
