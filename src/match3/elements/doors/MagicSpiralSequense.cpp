#include "match3/elements/doors/MagicSpiralSequense.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/ColorWords.h"

namespace game {

namespace {

constexpr ColorWords SPIRAL_WORDS = {"Red", "Beige", "Yellow", "Green", "Blue", "Purple"};

} // namespace

MagicSpiralSequense::MagicSpiralSequense(int color, OnComplete onComplete)
    : ArmatureAnimation(TesselAtlas::ATLAS_MAGIC_BUTTONS_EXPLOSIONS_SPIRAL_FLY, TesselAtlas::ATLAS_MAGIC_SPIRAL,
                        "Anim" + colorWord(color, COLOR_GREEN, SPIRAL_WORDS) + "Spiral") {
    _repeat = 1;
    _onComplete = std::move(onComplete);
}

} // namespace game
