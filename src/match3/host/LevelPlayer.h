#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

namespace game {

/// The player model, as a level needs it.
class LevelPlayer : public Object {
public:
    /// The start item that puts a super piece on the board.
    static constexpr int START_PLUS_SUPER = 30;

    /// Moves on a level that counts moves, seconds on one against the clock.
    struct Extra {
        int moves = 0;
        int seconds = 0;
    };

    // Where the player stands.
    virtual int life() const = 0;
    /// The current level in Mirel's world, from 1001.
    virtual int mirelLevel() const = 0;

    // What makes a level easier.
    virtual Extra craftBonus() const = 0;
    /// Whether the player has accepted help for this level; the help is used up by asking.
    virtual bool takeJammedHelp(int level) = 0;
    /// What each counted piece takes from a boss on top of its own worth: 0 to 3.
    virtual int getCurrentBoostToBossDamage() const = 0;

    // Boosters and start items.
    virtual int getCountById(int id) const = 0;
    /// A negative count takes away.
    virtual void addToBooster(int id, int count) = 0;

    // Level records.
    virtual void addLevelWin(int level, int score, int stars) = 0;
    virtual int winCount(int level) const = 0;
    virtual int getLevelStars(int level) const = 0;
    virtual int getScoresSum() const = 0;
};

} // namespace game
