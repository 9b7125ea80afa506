#pragma once

#include "core/Prelude.h"
#include "engine/display/DisplayObject.h"

namespace game {

/// What the wheel of a mine is to the map tutorial: `DialogManager::find<MineWheelFace>()`.
class MineWheelFace {
public:
    /// Where the arrow points; none until the dialog is built.
    virtual DisplayObject* getSpinWheelButton() = 0;

protected:
    ~MineWheelFace() = default;
};

} // namespace game
