#pragma once

#include "core/Prelude.h"
#include "engine/base/Random.h"
#include "engine/base/Ref.h"

#include <cstdint>

namespace eng {
class DisplayObject;
}

namespace game {

class FruitGame;
class TesselBaseDialog;

/// A player who wants to get on in Mirel's world, and spends no money. It goes by what is on the screen, and does
/// everything by touch.
class Traveller {
public:
    explicit Traveller(std::uint64_t seed) : _random(~seed) {}

    /// Looks at the screen, does the next thing if there is one, and lets a moment pass.
    void act();

    /// The highest level whose win it has been shown; 0 before the first.
    int bestWin() const { return _bestWin; }

    // Its skills, for a robot with plans of its own. They let no time pass.
    /// The button that leads on, where that is not the cross; otherwise none.
    static DisplayObject* wayOn(TesselBaseDialog& dialog);
    /// On the map that is shown. False when that level's button is not in sight.
    static bool tapLevel(int level);
    /// Makes the next move, if the board waits for one.
    void play(FruitGame& game);

    bool isCareless = false; ///< it makes the worst swap

private:
    void answer(TesselBaseDialog& dialog);
    void onMap();
    void followLesson(FruitGame& game);
    bool move(FruitGame& game);
    bool aim(FruitGame& game);
    void waitForLives();
    bool chance(double share) { return _random.next() < share; }

    RandomSource _random;
    int _bestWin = 0;
    bool _needsLives = false;
    bool _shortOfCoins = false;
};

} // namespace game
