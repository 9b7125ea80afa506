#pragma once

#include "match3/turn/goals/ElementVictory.h"

namespace game {

/// Beat the boss with elements of one type. All boss goals of a level wound the same boss, so they share one count.
class BossVictory : public ElementVictory {
public:
    /// Gives the level's boss these hit points, and heals it.
    BossVictory(int type, int hitPoints);

    bool isCondition(int type, int scoreBonus, Shape shape) override;
    void change(int type, int amount, Shape shape) override;
    void draw() override;

    bool check() const override;
    int need() const override;
    int count() const override;
    int limitedCount() const override;
    int gunCount() const override;

private:
    int ownCount() const override { return count(); }
    /// The hits and the level's bonus damage.
    int damage() const;

    int _damagePlus; ///< what the player's items add to every hit
};

} // namespace game
