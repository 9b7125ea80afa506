#include "match3/turn/bonus/TaskWinnerBonusGenerateStep.h"

#include "core/util/Utils.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/cascade/removal/TaskAddFruit.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/turn/bonus/TaskWinnerBonusActivateStep.h"

namespace game {

namespace {

constexpr int BOMBS_STEP_LIST[] = {48, 24, 12, 6};
constexpr int SECONDS_PER_PIECE = 3;
constexpr int PIECE_RANKS[] = {RANK_T, RANK_4H, RANK_4V};
constexpr double PAUSE_BETWEEN_MS = 50;

int batchSize(int pieces) {
    for (const int size : BOMBS_STEP_LIST)
        if (pieces > size)
            return size;
    return pieces;
}

} // namespace

void TaskWinnerBonusGenerateStep::start() {
    Task::start();
    LoseCondition& limit = *game()->loseCondition();
    const int price = game()->isGameTypeTime() ? SECONDS_PER_PIECE : 1;
    if (const int pieces = (limit.left() + price - 1) / price; pieces > 0) {
        const int batch = batchSize(pieces);
        limit.setLeft(batch == BOMBS_STEP_LIST[0] ? 0 : (pieces - batch) * price);
        limit.draw();
        generate(batch);
    }
    finish();
}

void TaskWinnerBonusGenerateStep::generate(int count) {
    std::vector<Fruit*> fruits = field()->getAllFruits();
    Utils::shuffleArray(fruits);
    for (const Fruit* fruit : fruits) {
        if (fruit->isOtherRank())
            continue;
        const int color = isColor(fruit->color()) ? fruit->color() : Utils::randRange(COLOR_RED, COLOR_VIOLET);
        const Ref<Fruit> piece = FruitFactory::create(PIECE_RANKS[Utils::randRange(0, 2)] + color);
        taskManager()->addTask(make<TaskRemoveOne>(fruit->cell()), priority() + 1);
        taskManager()->addTask(make<TaskAddFruit>(piece, fruit->slot()), priority() + 1);
        taskManager()->addTask(make<TaskDelay>(PAUSE_BETWEEN_MS), priority() + 1);
        if (--count == 0)
            break;
    }
    taskManager()->addTask(make<TaskWinnerBonusActivateStep>(), priority());
}

} // namespace game
