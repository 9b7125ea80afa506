#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <array>

namespace game {

/// The layers that a board is drawn in, from the bottom to the top. All are in board pixels.
class BoardLayers {
public:
    Sprite* backRect() const { return layer(0); }
    Sprite* cellsLayer() const { return layer(1); }
    Sprite* roadLayer() const { return layer(2); }
    /// Effects under the elements.
    Sprite* animationBackLayer() const { return layer(3); }
    Sprite* iceLayer() const { return layer(4); }
    /// The focus frame, exit arrows, lights on cells.
    Sprite* cellEffectsLayer() const { return layer(5); }
    Sprite* fruitLayer() const { return layer(6); }
    Sprite* fogsLayer() const { return layer(7); }
    Sprite* doorsLayer() const { return layer(8); }
    /// Chains, leaves and effects that cover elements.
    Sprite* fruitEffectsLayer() const { return layer(9); }
    /// Flights and bursts.
    Sprite* animationLayer() const { return layer(10); }
    /// Score numbers and banners.
    Sprite* textLayer() const { return layer(11); }

    /// The animation layer of the newest board; none once that is disposed.
    static Sprite* currentAnimationLayer();

protected:
    void createLayers(Sprite& board);
    /// The first thing that a board does in its `dispose`, or a late flourish would land on a dead layer.
    void retireLayers();

private:
    Sprite* layer(int depth) const { return _layers[depth].get(); }

    std::array<Ref<Sprite>, 12> _layers;
};

} // namespace game
