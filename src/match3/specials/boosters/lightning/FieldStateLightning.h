#pragma once

#include "match3/specials/boosters/FieldStateBooster.h"

namespace game {

/// Aims the lightning. The presenter holds the focus, which a tap beside all targets clears; an apply then strikes
/// nothing.
class FieldStateLightning : public FieldStateBooster {
public:
    FieldStateLightning() : FieldStateBooster(BOOSTER_LIGHTING) {}

protected:
    void onTouchBegin(Slot slot) override;
    void onTouchHover(Slot slot) override;
    void useBooster(Slot slot) override;
};

} // namespace game
