#include "match3/board/covers/CollectDoorsAnimation.h"

#include "assets/TesselAtlas.h"
#include "engine/base/Random.h"
#include "match3/animations/ColorWords.h"
#include "rules/FruitConstants.h"

namespace game {

namespace {

constexpr ColorWords STAR_WORDS = {"red", "biege", "yellow", "green", "blue", "purpple"};

} // namespace

CollectDoorsAnimation::CollectDoorsAnimation(int color, Point landingPoint, OnComplete onComplete)
    : CollectFlight({.atlas = TesselAtlas::ATLAS_MAGIC_BUTTONS_EXPLOSIONS_SPIRAL_FLY,
                     .target = colorWord(color, COLOR_YELLOW, STAR_WORDS) + "_particle",
                     .noArtWarning = "No fly doors animation",
                     .start = {0, HALF_CELL},
                     .startScale = 1 - effectRandom() * 0.8,
                     .moveDelay = 0.6,
                     .spins = false},
                    landingPoint, std::move(onComplete)) {}

} // namespace game
