#pragma once

#include "core/Prelude.h"

#include <vector>

namespace game {

class Fruit;
class FruitField;
class PlayedLevel;

/// Chooses the element that one strike of the boss is aimed at. Each choice may find none.
class BossAim {
public:
    explicit BossAim(PlayedLevel& game);

    /// Where an entry of the level's attack list can go.
    Fruit* forAttack(int code) const;
    /// A special piece that the player has kept for too long, in a colour that hurts the boss.
    Fruit* oldSpecialPiece() const;
    /// A plain piece of one such colour; any element when the board has none of it.
    Fruit* pieceOfStrikeColor() const;

private:
    using Fruits = std::vector<Fruit*>;
    static constexpr int NO_ATTACK = -1;

    void initColors();
    /// Draws until one may be struck; those that may not leave the list.
    Fruit* getRandom(Fruits& list, int attackCode = NO_ATTACK) const;
    bool canStrike(const Fruit& fruit, int attackCode) const;

    PlayedLevel& _game;
    FruitField& _field;
    Fruits _candidates;       ///< all outside closed areas
    std::vector<int> _colors; ///< one that two goals name is in it twice
};

} // namespace game
