#pragma once

#include "match3/elements/SelfFlyingFruit.h"

namespace game {

class OnItsWay;
class SpiritAnimation;

/// A bottle in all but this: it takes three hits. After the last its cell is free at
/// once; its picture stays for a flash, then it counts and flies to its goal.
class SpiritFruit : public SelfFlyingFruit {
public:
    static constexpr int START_LIFE = 3;
    static constexpr const char* DEFAULT_ICON = "spirit_all";

    SpiritFruit(int type, int color);
    ~SpiritFruit() override;
    void dispose() override;

    int life() const { return _life; }
    /// A fireball or a frozen arrow takes all lives.
    void damage(const Hit& hit) override;

private:
    void draw() override;
    void land() override;
    void flash(Done onComplete = {});
    static void holdCascade();
    void takeOff();
    Point flightTarget() const;

    int _life = START_LIFE;
    Ref<SpiritAnimation> _skin;
    Ref<OnItsWay> _freed; ///< from the last hit until it counts
};

} // namespace game
