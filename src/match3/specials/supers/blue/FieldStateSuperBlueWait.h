#pragma once

#include "match3/specials/supers/FieldStateSuperAim.h"

namespace game {

/// The board while the player picks the cells of a blue super. Sends "blueTouchCell".
class FieldStateSuperBlueWait : public FieldStateSuperAim {
public:
    FieldStateSuperBlueWait();
    void start(FruitField& field) override;

    /// Whether a meteor can be aimed at that cell of the running board.
    static bool canInteract(Slot slot);

protected:
    void onPointer(const Pointer& pointer) override;
    void onTap(Slot slot) override;

private:
    Point boardCenter() const;
    void highlight(Slot slot);

    Slot _highlighted;
};

} // namespace game
