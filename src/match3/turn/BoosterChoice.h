#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

namespace eng {
class Event;
}

namespace game {

class FruitGame;
class Task;

/// Which booster the player has chosen: it turns the screen's buttons into tasks, and takes a used one from the stock.
class BoosterChoice : public Object {
public:
    explicit BoosterChoice(FruitGame& game) : _game(game) {}

    // Handlers of the `GameScreenEvent`s.
    /// A second tap on the booster that is being aimed withdraws it.
    void onUseBooster(Event& event);
    void onNotApplyBooster();
    void onBoosterUsed(Event& event);

    /// Ends the aiming; -1 is the booster chosen last. One that has been applied plays on.
    void cancel(int boosterId);

private:
    void skipWaitOrAim();
    bool isCurrentBooster(int boosterId) const;
    bool isApplied() const;

    FruitGame& _game;
    int _current = -1;
    Weak<Task> _task; ///< of the current booster
    int _free = 0;    ///< the tutorial's gift, whose use takes nothing from the stock
};

} // namespace game
