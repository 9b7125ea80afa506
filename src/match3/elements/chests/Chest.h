#pragma once

#include "match3/board/fruit/Fruit.h"

namespace eng {
class TextField;
}

namespace game {

class ChestAnimation;

/// A box that falls and swaps but never matches. Two hits open it, or one strong hit; it then leaves the board by
/// itself and turns a number of pieces into its colour.
class Chest : public Fruit {
public:
    static constexpr int START_LIFE = 2;

    /// A code with a colour takes its count from the level, the bare code both from its entry; it throws without one.
    Chest(int code, const Value& config);
    ~Chest() override;

    int dropCount() const { return _dropCount; } ///< nothing here calls it
    int life() const { return _life; }

    void damage(const Hit& hit) override;
    void burnNearCombination(int color, const std::vector<Cell*>& cells) override;

private:
    void open();
    int countedColor() const override { return _dropColor; }
    void draw() override;

    int _dropColor = COLOR_NONE;
    int _dropCount = 0;
    int _life = START_LIFE;
    Ref<ChestAnimation> _skin;
    Ref<TextField> _countText;
};

} // namespace game
