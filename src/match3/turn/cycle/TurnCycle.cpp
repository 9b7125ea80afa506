#include "match3/turn/cycle/TurnCycle.h"

#include "match3/board/FruitField.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/elements/bees/TaskBeeWait.h"
#include "match3/elements/bees/TaskBeehiveWait.h"
#include "match3/elements/bombs/TaskBombWait.h"
#include "match3/elements/fog/TaskFogWait.h"
#include "match3/elements/frogs/TaskCheckFrogSpawns.h"
#include "match3/elements/frogs/TaskFrogJump.h"
#include "match3/elements/platforms/TaskCellsFly.h"
#include "match3/elements/puzzle/TaskPuzzleRotate.h"
#include "match3/elements/voodoo/TaskDropVoodoo.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"
#include "match3/specials/boss/TaskBossStroke.h"
#include "match3/turn/cycle/TaskCheckLose.h"
#include "match3/turn/cycle/TaskCheckShuffle.h"
#include "match3/turn/cycle/TaskCheckVictory.h"
#include "match3/turn/cycle/TaskFinishStep.h"
#include "match3/turn/cycle/TaskLate.h"
#include "match3/turn/input/TaskWait.h"
#include "rules/LevelParams.h"

#include <algorithm>

namespace game {

namespace {

template <class CycleTask>
void queue(PlayedLevel& game, bool needed = true) {
    if (needed)
        game.taskManager()->addTask(make<CycleTask>(), TaskManager::CYCLE_PRIORITY);
}

bool holds(const PlayedLevel& game, int type) {
    return !game.field()->getFruitsByType(type).empty();
}

bool canHaveFog(const PlayedLevel& game) {
    const std::vector<int>& attacks = game.levelParams()->bossAttackData;
    return !game.field()->getFogEffects().empty() || game.field()->hasWitchGunVsFogs() ||
           (game.isBossGame() && std::find(attacks.begin(), attacks.end(), FOG) != attacks.end());
}

} // namespace

void queueTurnCycle(PlayedLevel& game) {
    const LevelParams& level = *game.levelParams();
    queue<TaskFall>(game); // once: it fills what is still empty
    queue<TaskBossStroke>(game, game.isBossGame());
    queue<TaskCheckVictory>(game);
    queue<TaskCheckShuffle>(game);
    queue<TaskCheckLose>(game);
    queue<TaskWait>(game);
    queue<TaskLate>(game);
    queue<TaskBombWait>(game, level.hasBombs());
    queue<TaskPuzzleRotate>(game, level.hasPuzzles());
    queue<TaskFogWait>(game, canHaveFog(game));
    queue<TaskCellsFly>(game);
    queue<TaskCheckFrogSpawns>(game, level.hasFrogSpawns());
    queue<TaskFrogJump>(game, level.hasFrogs());
    queue<TaskBeeWait>(game, holds(game, BEE) || holds(game, BEE_HIVE));
    queue<TaskBeehiveWait>(game, holds(game, BEE_HIVE));
    queue<TaskDropVoodoo>(game, level.hasVoodoo());
    queue<TaskFinishStep>(game);
}

} // namespace game
