#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"
#include "rules/Slot.h"

#include <functional>

namespace game {

/// The wave over a won board, from its top-left corner to the opposite one: every element swells and the pieces light
/// up. It lies in the board's back layer, holds the lights, and so ends with the board.
class FieldWinAnimation : public Sprite {
public:
    /// None, and no callback, without a board.
    static Ref<FieldWinAnimation> play(std::function<void()> callback = {});

private:
    void start(std::function<void()> callback);
    void addLight(Slot slot);
    void showLayer(int layer, double value);

    SlotMap<DisplayObject*> _lights;
};

} // namespace game
