#pragma once

#include "match3/elements/clouds/AbstractCloud.h"

namespace game {

/// A cloud of one to three puffs. Each hit on its cell and each match next to it takes one; a fireball or a frozen
/// arrow takes all.
class Cloud : public AbstractCloud {
public:
    static constexpr int START_LIFE = 3;

    explicit Cloud(int code);

    int life() const { return _life; }
    void damage(const Hit& hit) override;
    void burnNearCombination(int color, const std::vector<Cell*>& cells) override;

    // Until the next fall it remembers the matches that hit it.
    bool wasBurnBy(Slot slot) const override;
    void cleanBurnPoses() override { _burnComboPoses.clear(); }

private:
    std::string imageName() const override;
    Ref<Sprite> createBurst() const override;

    int _life;
    std::vector<Slot> _burnComboPoses;
};

} // namespace game
