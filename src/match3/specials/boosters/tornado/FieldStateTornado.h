#pragma once

#include "match3/specials/boosters/FieldStateBooster.h"

namespace game {

/// Takes the tornado's two choices, each with its own apply. After the first, no other booster can be chosen, and the
/// cancel button comes back only with a tap on the emptied cell.
class FieldStateTornado : public FieldStateBooster {
public:
    FieldStateTornado() : FieldStateBooster(BOOSTER_TORNADO) {}

    bool isAvaliableForAction(Slot slot) const override;

protected:
    void onTouchBegin(Slot slot) override;
    void useBooster(Slot slot) override;

private:
    bool isFirst(Slot slot) const { return slot && slot == _cellFirstPos; }
    void chooseFirst(Slot slot);
    void chooseSecond(Slot slot);

    Slot _cellFirstPos;
};

} // namespace game
