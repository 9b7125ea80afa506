#pragma once

#include "match3/board/fruit/Fruit.h"

namespace game {

class OnItsWay;

/// A creature that flies to its goal by itself instead of being sent there by its removal: the spirit and the
/// butterfly. Its goal is its rank. Points are in board pixels.
class SelfFlyingFruit : public Fruit {
public:
    void dispose() override;

protected:
    SelfFlyingFruit(int type, int color);
    ~SelfFlyingFruit() override;

    /// To be called as it leaves its cell for good.
    void leave();
    /// One unit for its goal; a boss also loses a share of its health.
    void countForGoal() const;

    // Where it flies.
    Point goalPoint() const;
    /// The longer the further right it starts.
    double secondsToGoal() const;

    /// In a straight line, to put its origin on `target`.
    void fly(Point target, double seconds, double endScale = 1);
    /// Scores on a domino level and disposes it.
    virtual void land();

    static constexpr double MIN_FLIGHT_SECONDS = 0.8;
    static constexpr double SECONDS_ACROSS_BOARD = 0.5;

private:
    Ref<OnItsWay> _points; ///< until it has landed
};

} // namespace game
