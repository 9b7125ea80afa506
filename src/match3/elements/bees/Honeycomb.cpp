#include "match3/elements/bees/Honeycomb.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/animations/Flourish.h"

namespace game {

void Honeycomb::dispose() {
    if (std::exchange(_wantDie, false)) {
        SoundManager::playSound(MSound::HONEY_DESRTOY);
        Flourish::show("YellowSplash", center());
    }
    Fruit::dispose();
}

void Honeycomb::damage(const Hit&) {
    if (!isInClosedArea())
        _wantDie = true;
}

void Honeycomb::burnNear(const NearHit& hit) {
    if (hit.sourceType != HONEYCOMB && hit.orthogonal && hit.initiatorType == NO_INITIATOR)
        damage({});
}

} // namespace game
