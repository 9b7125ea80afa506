#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "rules/Shape.h"

#include <vector>

namespace game {

/// The goals of a level, as a chain behind a plain head. Each operation of this class hands the question to the next
/// goal; the three kinds of goal add their own answer or give it alone. A goal that counts its last unit has the level
/// won at once, also in the middle of a cascade.
class VictoryCondition : public Object {
public:
    // Building the chain.
    void add(Ref<VictoryCondition> goal);
    void destroy();

    // What counts.
    /// Whether a goal takes this element. With a shape it also uses up one counted combination, so ask once a piece.
    virtual bool isCondition(int type, int scoreBonus = 0, Shape shape = Shape::None);
    /// Whether this kind is worth giving a bonus counter.
    virtual bool isConditionForGradation(int type) const;
    virtual bool hasConditionInColor(int color) const;

    // Counting.
    virtual void change(int type, int amount = 1, Shape shape = Shape::None);
    /// Announces one piece of a match to the combination goals.
    virtual bool countCombinationItems(int type, Shape shape = Shape::None);
    /// Shows the counters on the screen.
    virtual void draw();

    // How far it is.
    virtual bool check() const;
    virtual int need() const;
    virtual int count() const;
    /// The count without what goes beyond each goal's need.
    virtual int limitedCount() const;
    int completePercent() const;
    virtual int needID(int id) const;
    virtual int countID(int id) const;
    /// Gun shots at the boss.
    virtual int gunCount() const;

    // Combination goals; colour 0 is any colour.
    virtual std::vector<int> colors() const;
    virtual int getCombinationColorByType(Shape shape, int type) const;
    virtual Shape getCombinationByColor(int color) const;

protected:
    static void askForVictory();

private:
    Ref<VictoryCondition> _next;
};

} // namespace game
