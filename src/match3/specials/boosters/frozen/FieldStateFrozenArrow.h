#pragma once

#include "match3/specials/boosters/FieldStateBooster.h"

#include <vector>

namespace game {

/// Aims the frozen arrow at a row, and with it at the row below. The arrow comes from the left edge, so it cannot be
/// aimed at what lies behind a closed door.
class FieldStateFrozenArrow : public FieldStateBooster {
public:
    FieldStateFrozenArrow() : FieldStateBooster(BOOSTER_FROZEN) {}

    bool isAvaliableForAction(Slot slot) const override;

protected:
    void onTouchHover(Slot slot) override;
    void useBooster(Slot slot) override;

private:
    std::vector<Slot> _highliteCells;
};

} // namespace game
