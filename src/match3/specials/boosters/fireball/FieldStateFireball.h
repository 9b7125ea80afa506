/*
 * Turns the use of the booster on a slot into a USE_FIRE_BALL event that carries the slot,
 * dispatched after activate().
 */
#pragma once

#include "match3/specials/boosters/BoosterEvent.h"
#include "match3/specials/boosters/FieldStateBooster.h"

namespace game {

/// Aims the fireball at one cell.
class FieldStateFireball : public FieldStateBooster {
public:
    FieldStateFireball() : FieldStateBooster(BOOSTER_FIREBALL) {}

protected:
    void useBooster(Slot slot) override {
        activate();
        dispatch(BoosterEvent(BoosterEvent::USE_FIRE_BALL, slot));
    }
};

} // namespace game
