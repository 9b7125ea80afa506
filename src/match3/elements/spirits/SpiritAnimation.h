#pragma once

#include "assets/TesselAtlas.h"
#include "match3/animations/ColorWords.h"
#include "match3/animations/StagedSkin.h"

namespace game {

/// The skin of a spirit. `change` takes the hits that are left after the hit, or FLYING.
class SpiritAnimation : public StagedSkin {
public:
    static constexpr const char *IDLE1 = "a1", *IDLE2 = "a2", *IDLE3 = "a3", *IDLE4 = "a4", *IDLE5 = "a5";
    static constexpr int FLYING = -1;

    explicit SpiritAnimation(int color)
        : StagedSkin(TesselAtlas::ATLAS_SPIRIT, "ElementSpirit" + colorWord(color), IDLE1, CHANGES) {}

private:
    static constexpr Stage CHANGES[] = {{3, IDLE1}, {2, IDLE2}, {1, IDLE3}, {0, IDLE4}, {FLYING, IDLE5}};
};

} // namespace game
