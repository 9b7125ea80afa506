#pragma once

#include "match3/board/fruit/Fruit.h"

namespace game {

/// What both kinds of cloud share. A cloud stays where it is while pieces fall past it (see `Cell::isBlocked`). It does
/// not fly to its goal: it bursts on its cell, and counts at that moment.
class AbstractCloud : public Fruit {
protected:
    explicit AbstractCloud(int type) : Fruit(type, COLOR_NONE) {}

    virtual std::string imageName() const = 0;
    /// For a hit on the cloud as it is now.
    virtual Ref<Sprite> createBurst() const = 0;

    void draw() override;
    void playDamageAnimation();
    /// Dies, counts for its goal and vanishes. Whatever hit it takes it off the board.
    void dissolve();
};

} // namespace game
