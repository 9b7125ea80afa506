#pragma once

#include "match3/board/fruit/Fruit.h"

namespace game {

class FlowerAnimation;

/// An obstacle that opens in up to four hits. Each match next to it and each hit on its cell, of whatever kind, is one.
class Flower : public Fruit {
public:
    static constexpr int START_LIFE = 4;
    static constexpr const char* DEFAULT_ICON = "stoneflower_05";

    /// A code of its rank that names no stage counts as the nearest that does.
    explicit Flower(int code);
    ~Flower() override;

    int life() const { return _life; }
    void damage(const Hit& hit) override;
    void burnNearCombination(int color, const std::vector<Cell*>& cells) override;

private:
    void draw() override;

    int _life;
    Ref<FlowerAnimation> _skin;
};

} // namespace game
