#pragma once

#include "match3/elements/SelfFlyingFruit.h"

namespace game {

class ButterflyAnimation;

/// A creature that falls and swaps but never matches. Each match next to it and each hit on its cell takes one of up
/// to three lives. At the last it leaves the board by itself and never wants to die, so it hits neither its neighbours
/// nor the ice. It counts at once, and flies to its goal or, without one, away to the right.
class Butterfly : public SelfFlyingFruit {
public:
    static constexpr int START_LIFE = 3;
    static constexpr const char* DEFAULT_ICON = "butterfly";

    /// A code of its rank that names no stage counts as the nearest that does.
    explicit Butterfly(int code);
    ~Butterfly() override;

    int life() const { return _life; }
    void damage(const Hit& hit) override;
    void burnNearCombination(int color, const std::vector<Cell*>& cells) override;

private:
    struct Course {
        Point facing;
        Point end;
        double seconds;
    };

    void draw() override;
    void leaveBoard();
    Course course() const;
    void turn();
    void takeOff();

    int _life;
    Ref<ButterflyAnimation> _skin;
};

} // namespace game
