#include "match3/elements/frogs/TaskFrogJump.h"

#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/match/TaskFindAllCombinations.h"
#include "match3/elements/frogs/Frog.h"
#include "match3/elements/frogs/FrogAnimation.h"
#include "match3/host/LevelDialogs.h"
#include "match3/host/LevelHost.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

namespace game {

namespace {

constexpr int SEARCH_PRIORITY_STEP = 10;

/// On top of the other elements.
void glide(Fruit& fruit, Slot to) {
    fruit.parent()->add(&fruit);
    tween(&fruit, FrogAnimation::DURATION, "easeOut")->to("x", to.corner().x)->to("y", to.corner().y)->owner(&fruit);
}

} // namespace

void TaskFrogJump::start() {
    Task::start();
    _escaped.clear();
    if (game()->wasSwap && !game()->isGameWin() && !game()->isGameLose())
        moveFrogs();
    if (_awaited == 0)
        finish();
}

void TaskFrogJump::moveFrogs() {
    int jumps = 0;
    for (Fruit* fruit : field()->getFrogs()) {
        Frog& frog = static_cast<Frog&>(*fruit);
        if (frog.isLose())
            escape(frog);
        else if (frog.isAvaliableForAction())
            jump(frog, ++jumps == 1);
    }
    if (jumps > 0)
        call(FrogAnimation::DURATION, await(), this);
}

void TaskFrogJump::jump(Frog& frog, bool isFirst) {
    Fruit* piece = frog.swapFruit();
    glide(*piece, frog.slot());
    glide(frog, piece->slot());
    frog.animateJump();
    field()->swapFruits(&frog, piece, false);
    if (isFirst)
        taskManager()->addUrgentTask(make<TaskFindAllCombinations>(std::vector<Fruit*>{&frog, piece}),
                                     priority() + SEARCH_PRIORITY_STEP);
}

void TaskFrogJump::escape(Frog& frog) {
    _escaped.push_back(&frog);
    frog.animateLose(OnComplete(await(), this));
}

std::function<void()> TaskFrogJump::await() {
    ++_awaited;
    return [this] {
        if (--_awaited == 0)
            _escaped.empty() ? finish() : afterLandings([this] { conclude(); });
    };
}

void TaskFrogJump::conclude() {
    if (!game()->isGameWin())
        return lose();
    // What was still on its way to a goal has won the level meanwhile.
    for (Frog* frog : _escaped)
        frog->continueLevel();
    finish();
}

void TaskFrogJump::lose() {
    PlayedLevel& level = *game();
    level.stop();
    finish();
    level.loseCondition()->setLeft(0);
    level.loseCondition()->draw();
    level.setGameLose(true);
    levelHost().dialogs->showContinueOffer(false);
}

} // namespace game
