#pragma once

#include "core/Prelude.h"
#include "rules/Slot.h"

#include <string>
#include <vector>

namespace game {

class FruitField;
struct TutorialData;

/// One step of a level's tutorial, as its description has it (docs/tutorial.md).
struct LessonStep {
    enum class Kind { Booster, Swap, Aim, Tell };
    /// The codes of its cells; all but the first are lit.
    enum Mark { DARK, LIT, TOUCH, POINT, FIRST };

    /// Those of a level, in order; none when it has no tutorial.
    static std::vector<LessonStep> read(const TutorialData& data);

    Kind kind() const;
    bool canTouchCell(Slot slot) const { return marks[slot] == TOUCH || marks[slot] == FIRST; }
    /// The first cell with that mark, or none.
    Slot find(Mark mark) const;

    // Against the board as it is now.
    /// Where its `pieces` stand.
    std::vector<Slot> findPieces(const FruitField& field) const;
    /// False when its pieces are gone, or the board would refuse its swap or its booster.
    bool fits(const FruitField& field) const;

    SlotMap<int> marks;
    std::string token;
    bool showsMirel = false;
    bool below = false; ///< she stands under the board

    // What else is lit.
    bool goals = false;
    bool limit = false;
    bool boss = false;
    int booster = BOOSTER_NONE;
    std::vector<int> pieces;
};

} // namespace game
