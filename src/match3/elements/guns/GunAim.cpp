#include "match3/elements/guns/GunAim.h"

#include "core/log/Log.h"
#include "engine/formats/Numbers.h"
#include "match3/board/FruitField.h"

namespace game {

GunAim::GunAim(const Value& config)
    : _rotateble(config["rotationEnabled"].orElse(config["enabled"]).orElse(true).truthy()) {
    const int degrees = config["rotationAngle"].orElse(config["angle"]).toInt();
    if (degrees % STEP_DEGREES != 0)
        Log::w("[Gun] not one of the eight directions:", degrees);
    const int steps = toInt32(roundHalfUp(1.0 * degrees / STEP_DEGREES));
    _index = (steps % DIRECTIONS + DIRECTIONS) % DIRECTIONS;
}

Direction GunAim::direction() const {
    return CLOCKWISE[_index];
}

void GunAim::rotate() {
    if (_rotateble)
        _index = (_index + 1) % DIRECTIONS;
}

std::vector<Slot> GunAim::ray(const FruitField& field, Slot pos) const {
    std::vector<Slot> slots;
    for (Slot slot = pos + direction(); slot && field.isDoorOpen(pos, slot); slot = slot + direction())
        slots.push_back(slot);
    return slots;
}

} // namespace game
