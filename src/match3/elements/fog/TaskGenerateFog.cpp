#include "match3/elements/fog/TaskGenerateFog.h"

#include "core/log/Log.h"
#include "core/util/Utils.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/board/covers/CellFogEffect.h"
#include "match3/cascade/TaskShuffle.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"
#include "match3/search/Suggest.h"

namespace game {

void TaskGenerateFog::start() {
    Task::start();
    const Slot target = chooseTarget();
    if (!target)
        return finish();
    addFog(target);
    later(CellFogEffect::FADE_SECONDS, [this] {
        shuffleIfStuck();
        finish();
    });
}

Slot TaskGenerateFog::chooseTarget() {
    const FruitField& board = *field();
    std::vector<CellFogEffect*> fogs = board.getFogEffects();
    Utils::shuffleArray(fogs);
    for (const CellFogEffect* fog : fogs) {
        const Slot from = board.getFogCellIndex(fog);
        std::array sides = NEAR_ORTHOGONAL;
        Utils::shuffleArray(sides);
        for (const Direction side : sides)
            if (board.canAddFog(from + side) && board.isCloseDoorsArea(from + side) == board.isCloseDoorsArea(from))
                return from + side;
    }
    return {};
}

void TaskGenerateFog::addFog(Slot slot) {
    Log::i("TaskGenerateFog.addFog at", slot.x(), slot.y());
    const auto fog = make<CellFogEffect>(true);
    fog->setAlpha(0);
    field()->addFogEffect(fog, slot);
    tween(fog, CellFogEffect::FADE_SECONDS, "easeOut")->to("alpha", 1)->owner(fog);
}

/// A shuffle that fails loses the level, so there is none once something that was still flying has won it.
void TaskGenerateFog::shuffleIfStuck() {
    if (isRun() && !game()->isGameWin() && Suggest::searchPotentialComboFruits(*field()).empty())
        taskManager()->addTask(make<TaskShuffle>(), priority() + 1);
}

} // namespace game
