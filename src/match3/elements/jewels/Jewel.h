#pragma once

#include "match3/board/fruit/Fruit.h"

namespace game {

class OnItsWay;
class ParticleTrail;

/// A stone of one or two lives that stops lines and rays. A plain removal beside it or any hit on it takes a life. It
/// never wants to die, but crumbles by itself; if it held a treasure, that counts for the goal, rises while the turn
/// waits, and flies to its slot.
class Jewel : public Fruit {
public:
    static constexpr int START_LIFE = 2;
    static constexpr const char* DEFAULT_ICON = "Treasure";

    explicit Jewel(int code);
    ~Jewel() override;
    void dispose() override;

    int lives() const { return _lives; }

    void damage(const Hit& hit) override;
    void burnNear(const NearHit& hit) override;

protected:
    void draw() override;

private:
    void showLives();

    // The treasure, in this order.
    void raiseTreasure();
    void flyTreasure();
    Point goalPoint() const;
    void removeTreasure();

    int _lives;
    bool _holdsTreasure;
    Ref<Sprite> _treasure;     ///< from its rise to the end of its flight
    Ref<ParticleTrail> _smoke; ///< none without the art
    Ref<OnItsWay> _points;     ///< until it flies
};

} // namespace game
