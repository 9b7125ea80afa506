#pragma once

#include "match3/board/fruit/Fruit.h"

namespace game {

/// A plain piece that carries a stamp. Where stamps are a goal, its removal sends the stamp there first and then treats
/// the bare piece like any other.
class StampFruit : public Fruit {
public:
    using Fruit::Fruit;

    void playMatchCollect(Point target, Collected onComplete = {}) override;

protected:
    /// None without the art.
    static Ref<Image> getStampIcon();
    void draw() override;
};

} // namespace game
