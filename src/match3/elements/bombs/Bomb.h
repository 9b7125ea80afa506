#pragma once

#include "match3/board/fruit/Fruit.h"
#include "ui/animation/IAnimation.h"

namespace eng {
class TextField;
}

namespace game {

class BombExplosionAnimation;
class BombIdleAnimation;

/// A timer bomb. It counts the moves that are left to remove it; after them only going on for coins saves the level.
/// Its explosion is only a picture of that loss, and changes nothing on the board.
class Bomb : public Fruit {
public:
    static constexpr const char* DEFAULT_ICON = "bomb_all";
    static constexpr int DEFAULT_LIVES = 10;

    /// Throws when neither its entry nor the level says anything about bombs.
    Bomb(int type, int color, const Value& config);
    ~Bomb() override;
    void dispose() override;

    // The counter.
    int lives() const { return _lives; }
    /// A turn has passed, unless it lies under leaves. Returns the counter.
    int upLifesCount();
    void addSteps(int steps);
    /// Lifts the counter above the chain on its cell; from then on it follows the bomb.
    void changeChildLifesTF() override;
    void setX(double x) override;
    void setY(double y) override;

    void damage(const Hit& hit) override;
    /// When its counter is 0, or with `force`. It throws its neighbours outward and sets off the bombs among them.
    void explosion(bool force = false);

    // For the continue offers: all bombs of the running board.
    static void addStepsToAll(int steps);
    /// Those at 0 explode. `onDone` comes when the last explosion of the chain is over, after 5 s at the latest, unless
    /// the level is left.
    static void explodeAll(Done onDone);
    /// Those that explode now, or are about to because a neighbour did.
    static int explodingBombs();

protected:
    void draw() override;

private:
    static void awaitExplosions(const Done& onDone, double patienceMs);
    void setLives(int lives);
    void placeLiftedCounter();
    void removeCounter();
    bool isExploding() const;
    bool isInBlast(Slot slot) const;
    void blastNeighbors();
    void setOff();

    int _lives;
    bool _setOff = false; ///< by a neighbour
    Ref<TextField> _counter;
    Ref<Sprite> _liftedCounter;   ///< the counter on its plate, in the board's animation layer
    Ref<BombIdleAnimation> _skin; ///< none once it has exploded
    Ref<BombExplosionAnimation> _explosion;
};

} // namespace game
