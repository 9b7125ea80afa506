#pragma once

#include "match3/board/fruit/Fruit.h"

namespace game {

class BasketCounter;
class BasketFruit;

/// The basket. Every piece of its colour that is removed at one of its four sides drops a fruit into it; when the last
/// one has landed it leaves for its goal. No hit harms it.
class Box : public Fruit {
public:
    static constexpr int DEFAULT_TARGET = 3;

    /// The entry's lowest colour gives colour and target; without one it takes any colour of the level.
    explicit Box(const Value& config);
    ~Box() override;

    int currentCount() const { return _currentCount; }
    int targetCount() const { return _targetCount; }
    /// None until drawn.
    const BasketCounter* counter() const { return _counter; }

    bool isStatic() const override { return !_wantDie; }
    bool wantDie() const override { return _wantDie && slot(); }
    void damage(const Hit&) override {}
    void burnNear(const NearHit& hit) override;

private:
    void draw() override;
    void addBasketPicture(const Ref<Image>& picture);
    void drawBadge();
    void startAddFruit();
    void destroyBasket();
    bool isFull() const { return _currentCount >= _targetCount; }

    int _currentCount = 0;
    int _targetCount = DEFAULT_TARGET;
    Ref<BasketFruit> _fruits;
    Ref<BasketCounter> _counter;
};

} // namespace game
