#pragma once

#include "match3/board/fruit/Fruit.h"

namespace game {

// The four pieces that long matches earn. Only their removal makes them special; until then they are bottles of their
// colour.

/// Clears its row. Four in a column earn it.
class FruitLineH : public Fruit {
public:
    explicit FruitLineH(int color);
};

/// Clears its column. Four in a row earn it.
class FruitLineV : public Fruit {
public:
    explicit FruitLineV(int color);
};

/// Clears its row and its column, ring by ring. An L earns it. It has no task, so nothing can take its blast away.
class FruitCross : public Fruit {
public:
    explicit FruitCross(int color) : Fruit(RANK_L + color, color) {}
    void explosionFunction() override;
};

/// Clears the square around it. A T earns it.
class FruitBomb : public Fruit {
public:
    explicit FruitBomb(int color);
    void explosionFunction() override { playMatchTFinish(); }
};

} // namespace game
