#pragma once

#include "match3/board/fruit/Fruit.h"

namespace eng {
class TextField;
}

namespace game {

/// A creature with a few lives. After every move it eats a piece next to it and leaves a honeycomb where it was.
/// Matches next to it and hits on its cell cost it a life.
class Bee : public Fruit {
public:
    static constexpr int DEFAULT_LIVES = 3;

    explicit Bee(const Value& config);
    ~Bee() override;

    // Hits.
    int lives() const { return _lives; }
    /// Between two of its moves each initiator hurts it only once.
    void damage(const Hit& hit) override;
    /// The pieces of the match count as having hurt it, so one of them that explodes does not do so again.
    void burnNearCombination(int color, const std::vector<Cell*>& matched) override;
    bool wantDie() const override { return _wantDie && slot(); }
    void clearDamageCash() { _damageCash.clear(); }

    /// Whether it may move onto that slot.
    bool isAvaliableForAction(Slot target) const;

protected:
    void draw() override;

private:
    int lossFrom(int initiatorType) const;

    int _lives;
    std::vector<const Fruit*> _damageCash;
    Ref<TextField> _livesText;
};

} // namespace game
