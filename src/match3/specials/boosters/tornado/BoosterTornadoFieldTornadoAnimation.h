#pragma once

#include "match3/specials/boosters/BoosterFigure.h"

namespace game {

class Fruit;

/// One tornado over the board, with the element that it carries.
class BoosterTornadoFieldTornadoAnimation : public BoosterFigure {
public:
    BoosterTornadoFieldTornadoAnimation();

    void attachFruit(Fruit& fruit);
    /// Gives the element back in its usual size and look; none when it carries nothing.
    Fruit* detachFruit();
    /// For a flight of so many seconds: it leans into it and leaves a breeze behind, and the element tumbles in its
    /// mouth.
    void whirlAway(double wayX, double seconds);
    void playHide(OnComplete onHidden);

private:
    Fruit* _fruit = nullptr; ///< the board keeps it
};

} // namespace game
