#pragma once

#include "match3/turn/goals/ElementVictory.h"

namespace game {

/// Met when enough of them have been collected.
class CollectVictory : public ElementVictory {
public:
    CollectVictory(int type, int need) : ElementVictory(type, need) {}

    bool isCondition(int type, int scoreBonus, Shape shape) override;
    void change(int type, int amount, Shape shape) override;
    void draw() override;

    bool check() const override;
    int need() const override;
    int count() const override;
    int limitedCount() const override;
    int gunCount() const override { return 0; }

private:
    int ownCount() const override { return _count.value(); }
    bool isMet() const { return _count.value() >= _need.value(); }

    CryptInt _count;
};

} // namespace game
