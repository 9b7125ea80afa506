#pragma once

#include "match3/play/Task.h"
#include "ui/animation/IAnimation.h"

#include <optional>

namespace game {

class Fruit;

/// The boss strikes back: after every move that did not hurt it, and after every fifth in any case. It takes one
/// element away, or puts something from the level's attack list on it.
///
/// A strike is the figure's attack, the spell on the cell, the splash on the element, and then the change. A pause
/// does not stop it: it plays to its end, and what follows waits.
class TaskBossStroke : public TaskPermanent {
public:
    void start() override;
    void finish() override;

private:
    static int movesMade();
    static bool willBossStrike(int moves);
    void strike(int moves);
    void chooseTarget(int moves);

    OnComplete then(void (TaskBossStroke::*stage)());
    bool stillHasTarget();
    void addSpellAnimation();
    void addSplashAnimation();
    void changeBoard();

    Fruit* _target = nullptr;
    std::optional<int> _attackCode; ///< none: the target is removed
};

} // namespace game
