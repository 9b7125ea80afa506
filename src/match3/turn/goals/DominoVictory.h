#pragma once

#include "core/util/CryptInt.h"
#include "match3/play/VictoryCondition.h"

namespace game {

struct CombinationParam;

/// Make a number of matches of one shape, in one colour or in any. Of the pieces of such a match exactly one is taken
/// by `isCondition`, and flies to the goal for all of them.
class DominoVictory : public VictoryCondition {
public:
    explicit DominoVictory(const CombinationParam& combination);

    bool isCondition(int type, int scoreBonus, Shape shape) override;
    bool isConditionForGradation(int) const override { return false; }
    void change(int type, int amount, Shape shape) override;
    bool countCombinationItems(int type, Shape shape) override;
    void draw() override;

    bool check() const override;
    int need() const override { return _need.value(); }
    int count() const override { return _count.value(); }
    int limitedCount() const override;
    int needID(int id) const override;
    int countID(int id) const override;
    int gunCount() const override { return 0; }

    std::vector<int> colors() const override;
    int getCombinationColorByType(Shape shape, int type) const override;
    Shape getCombinationByColor(int color) const override;

private:
    bool matches(int type, Shape shape) const;
    bool isMet() const { return count() >= need(); }

    Shape _combinationType;
    int _combinationColor; ///< 0: any
    CryptInt _need;
    CryptInt _count;
    int _fruitCount = 0; ///< pieces announced and not yet turned into a counted match
};

} // namespace game
