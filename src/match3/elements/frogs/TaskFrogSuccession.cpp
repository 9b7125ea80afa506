#include "match3/elements/frogs/TaskFrogSuccession.h"

#include "core/GameConstants.h"
#include "match3/board/FruitField.h"
#include "match3/elements/frogs/Frog.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/VictoryCondition.h"
#include "ui/dialogs/DialogContainer.h"

#include <algorithm>
#include <tuple>

namespace game {

void TaskFrogSuccession::start() {
    Task::start();
    if (!areFrogsMissing())
        return finish();
    later(DialogContainer::SLIDE_TIME + DialogContainer::FADE_TIME, [this] {
        if (Fruit* piece = successor())
            Frog::replace(*piece)->showLightVortex();
        finish();
    });
}

bool TaskFrogSuccession::areFrogsMissing() {
    const VictoryCondition& goals = *game()->victoryCondition();
    return goals.countID(RANK_FROG) + std::ssize(field()->getFrogs()) < goals.needID(RANK_FROG);
}

/// The lowest plain piece of the column; of a longer one if a frog there would get away before the player has used the
/// moves that going on gives.
Fruit* TaskFrogSuccession::successor() const {
    std::vector<Fruit*> pieces = field()->getFruitsByRank(RANK_NONE);
    std::erase_if(pieces, [](const Fruit* piece) { return !piece->cell()->canSwap() || piece->isInClosedArea(); });
    const auto chance = [this](const Fruit* piece) {
        int climb = 0;
        for (Slot above = piece->slot() + NEAR_TOP; above; above = above + NEAR_TOP)
            climb += !field()->isWhiteCell(above);
        return std::tuple(std::min(climb, GameConstants::ADD_MOVES_ON_LEVEL), piece->slot().x() == _column, climb);
    };
    const auto best = std::ranges::max_element(pieces, {}, chance);
    return best == pieces.end() ? nullptr : *best;
}

} // namespace game
