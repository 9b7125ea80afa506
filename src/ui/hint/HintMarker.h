#pragma once

#include "core/Prelude.h"
#include "engine/display/Quad.h"
#include "ui/hint/IHintObject.h"

namespace game {

/// Gives a tooltip to the area that it is laid over; at alpha 0 it is unseen and still takes the touch.
class HintMarker : public Quad, public IHintObject {
public:
    HintMarker(double width, double height, Color color = WHITE, double alpha = 0.5)
        : Quad(width, height, color, alpha) {
        setHintSize(12);
    }
};

} // namespace game
