#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <functional>

namespace game {

/// What lies in a basket. The first fruit that drops in stays there; every later one is played by a second picture.
class BasketFruit : public Sprite {
public:
    static constexpr double DELAY_ADD_FRUIT = 0.7; ///< seconds of one drop

    /// The fruits rest at the height `restingPlace`.
    BasketFruit(int color, double restingPlace);
    void made() override;
    void dispose() override;

    /// Only the latest callback is kept, and the next landing calls it, whichever fruit that is.
    void addFruit(std::function<void()> onLanded);

private:
    Ref<Sprite> addPicture();
    void drop(Sprite* fruit);

    int _color;
    double _restingPlace;
    Ref<Sprite> _first, _second;
    std::function<void()> _onLanded;
};

} // namespace game
