/*
 * Adds a flash of the cell to the flight of its base class. With art, the base calls back at the
 * landing and disposes of everything; without it, the end of the flash does both.
 */
#include "match3/animations/CollectBulbAnimations.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/ColorWords.h"
#include "match3/animations/Match3Animation.h"

namespace game {

CollectBulbAnimations::CollectBulbAnimations(int fruitType, int color, Point landingPoint, OnComplete onComplete)
    : CollectFlight({.atlas = TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45,
                     .target = colorWord(color, COLOR_YELLOW) + (isFruitTypeFrog(fruitType) ? "FrogTarget" : "Target"),
                     .smoke = colorWord(color, COLOR_YELLOW) + "Smoke",
                     .noArtWarning = "No fly animation",
                     .moveDelay = TARGET_MOVE_DELAY,
                     .ghosts = 2,
                     .ghostDelay = OTHER_TARGET_ADD_DELAY},
                    landingPoint, std::move(onComplete)),
      _rank(rankFromType(fruitType)), _color(color) {}

void CollectBulbAnimations::build() {
    _match = make<Match3Animation>(_rank, _color, OnComplete([this] { destroyMatch(); }, this));
    // The flash bursts 47 below its own origin, so this shift brings the burst to the origin of
    // the flight.
    _match->setY(-Match3Animation::BURST_Y);
    add(_match);
    // Comes last, so that smoke and target lie above the flash.
    CollectFlight::build();
}

void CollectBulbAnimations::destroyMatch() {
    _match->dispose();
    if (!hasArt())
        end();
}

} // namespace game
