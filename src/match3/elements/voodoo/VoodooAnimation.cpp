/*
 * Plays the doll's idle animation with random rests and reports each end of hiding to its owner.
 */
#include "match3/elements/voodoo/VoodooAnimation.h"

#include "assets/TesselAtlas.h"
#include "engine/base/Random.h"

namespace game {

namespace {

constexpr double SHORTEST_REST_MS = 3000, LONGEST_REST_MS = 6000;

} // namespace

VoodooAnimation::VoodooAnimation(OnComplete onHidden)
    : RestingAnimation(TesselAtlas::ATLAS_VOODOO, "AnimVoodooDoll", IDLE), _onHidden(std::move(onHidden)) {}

void VoodooAnimation::dispose() {
    _onHidden.reset();
    RestingAnimation::dispose();
}

double VoodooAnimation::restMs() const {
    // A random value of 0.5 gives 3000 + 0.5 * 3000 = 4500 ms.
    return SHORTEST_REST_MS + effectRandom() * (LONGEST_REST_MS - SHORTEST_REST_MS);
}

void VoodooAnimation::onAnimationComplete() {
    RestingAnimation::onAnimationComplete();
    if (_state == HIDE) {
        // The copy keeps the callback alive during the call, which may dispose the skin and so
        // reset the member.
        const OnComplete onHidden = _onHidden;
        onHidden();
    }
}

} // namespace game
