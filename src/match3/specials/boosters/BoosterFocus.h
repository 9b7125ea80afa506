#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"
#include "match3/animations/BoardLayers.h"
#include "rules/Slot.h"

#include <vector>

namespace game {

class Fruit;
class FruitField;

/// How the fireball and the tornado mark the aimed cell: its element grows, the eight around it give way or lean in,
/// and all nine cells are lit.
///
/// Only an element's inner sprite is moved. The way back takes half a second, in which the element may already be
/// swapped or falling.
class BoosterFocus {
public:
    struct Look {
        const char* atlas;
        const char* lightSkeleton;
        double shift; ///< of the neighbours, in pixels away from the focus
        const char* growCurve;
        const char* returnCurve;
        // The lights on the neighbours.
        Sprite* (BoardLayers::*nearLayer)() const;
        double nearAlpha;
        Blend nearBlend;
    };

    explicit BoosterFocus(const Look& look) : _look(look) {}

    void set(FruitField& field, Slot slot);
    void clear();
    /// Lets the neighbours go back while the rest of the focus stays.
    void releaseNeighbors(const char* curve);

private:
    void addLight(Sprite* layer, Slot slot, double alpha, Blend blend);

    const Look _look;
    Fruit* _grown = nullptr;
    std::vector<Fruit*> _shifted;
    std::vector<Ref<Sprite>> _lights;
};

} // namespace game
