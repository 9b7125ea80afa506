#pragma once

#include "match3/board/fruit/Fruit.h"

namespace game {

/// A collectable that grows in three gradations and matches only its own. A match raises one of its amulets and removes
/// the others; a booster raises the one it hits; explosions pass it by. At the third gradation it is collected.
class GoldAmulet : public Fruit {
public:
    static constexpr int MAX_GRADATION = 3;
    /// Also the icon of the goal.
    static constexpr const char* TEXTURE_3 = "AmuletThree";

    explicit GoldAmulet(int code);

    // What it is.
    int fruitType() const override { return AMULET_1 + _gradation - 1; }
    int gradation() const override { return _gradation; }
    bool isMaxGradation() const { return _gradation == MAX_GRADATION; }
    bool canInteractWithBooster(int) const override { return !isMaxGradation(); }
    bool isBurnIceCell() const override { return isMaxGradation() || (_gradation == 2 && _wantDie); }
    int bonusSuperScore() const override;

    // Growing.
    /// Marks it to be raised. The next hit only takes the mark away.
    void setLevelUp() override { _levelUp = true; }
    /// Raises it if it is marked.
    void addGradation() override;
    void damage(const Hit& hit) override;

    // Its look.
    void playIdle() override;
    void playScale(bool /*settleOnly*/ = false) override { playIdle(); }
    void playHint() override;
    void playMatch3(Done onComplete = {}, bool force = false) override;
    void playMatchCollect(Point target, Collected onComplete = {}) override;

protected:
    void draw() override;

private:
    int _gradation;
    bool _levelUp = false;
};

} // namespace game
