#include "match3/elements/chests/TaskChestRemove.h"

#include "core/util/Utils.h"
#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/CollectBulbAnimations.h"
#include "match3/board/FruitField.h"
#include "match3/play/LevelState.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"

namespace game {

namespace {

constexpr double OPENING_PAUSE_MS = 500;
constexpr double SMALLEST_SCALE = 0.1;
constexpr double SCALE_SECONDS = 0.3;

struct Chests {
    Weak<TaskChestRemove> taskDrop; ///< the one that has yet to start
};

/// The first and the last of those that are left are half as likely as the others.
std::vector<Fruit*> drawFrom(std::vector<Fruit*> candidates, int count) {
    std::vector<Fruit*> drawn;
    while (std::ssize(drawn) < count) {
        const auto last = static_cast<double>(candidates.size() - 1);
        const auto pick = candidates.begin() + toInt32(roundHalfUp(Utils::random() * last));
        drawn.push_back(*pick);
        candidates.erase(pick);
    }
    return drawn;
}

} // namespace

void TaskChestRemove::addChest(const OpenedChest& chest) {
    Weak<TaskChestRemove>& taskDrop = levelState<Chests>().taskDrop;
    if (!taskDrop) {
        const auto task = make<TaskChestRemove>();
        taskDrop = task;
        taskManager()->addUrgentTask(task);
        taskManager()->addUrgentTask(make<TaskDelay>(OPENING_PAUSE_MS));
    }
    taskDrop->_chests.push_back(chest);
}

void TaskChestRemove::start() {
    Task::start();
    stopWaiting();
    ++_dropCount; // so that it ends after all were launched, also when there is none
    for (const OpenedChest& chest : std::exchange(_chests, {}))
        for (Fruit* piece : choosePieces(chest))
            launch(chest, piece);
    endConversion();
}

void TaskChestRemove::destroy() {
    stopWaiting();
}

void TaskChestRemove::stopWaiting() {
    if (Weak<TaskChestRemove>& taskDrop = levelState<Chests>().taskDrop; taskDrop == this)
        taskDrop = nullptr;
}

std::vector<Fruit*> TaskChestRemove::choosePieces(const OpenedChest& chest) {
    std::vector<Fruit*> candidates, wanted;
    for (Fruit* piece : field()->getFruitsByRank(RANK_NONE)) {
        if (!piece->cell()->canSwap() || piece->color() == chest.color)
            continue;
        const bool isWanted = game()->victoryCondition()->isCondition(piece->fruitType(), piece->scoreBonus());
        (isWanted ? wanted : candidates).push_back(piece);
    }
    if (std::ssize(candidates) < chest.count)
        candidates.insert(candidates.end(), wanted.begin(), wanted.end());
    return std::ssize(candidates) <= chest.count ? candidates : drawFrom(std::move(candidates), chest.count);
}

/// Each step belongs to the level and holds the task: a win in between must not leave a piece shrunken.
void TaskChestRemove::launch(const OpenedChest& chest, Fruit* piece) {
    ++_dropCount;
    const auto shrink = [this, self = Ref<Task>(this), piece, color = chest.color] {
        scale(piece, SMALLEST_SCALE, "easeInBack", [this, piece, color] { replace(piece, color); });
    };
    const auto bulb = make<CollectBulbAnimations>(chest.color, chest.color, field()->toGlobal(piece->center()),
                                                  OnComplete(shrink, levelOwner()));
    bulb->setPosition(chest.slot.center().x, chest.slot.corner().y);
    field()->animationLayer()->add(bulb);
}

void TaskChestRemove::replace(Fruit* piece, int color) {
    const Slot slot = piece->slot();
    if (!slot) // the bulb of another chest was quicker
        return endConversion();
    field()->delFruit(piece);
    const auto fresh = make<Fruit>(color, color);
    field()->addFruit(fresh, slot);
    fresh->setFruitScale(SMALLEST_SCALE);
    scale(fresh, 1, "easeOutBack", [this] { endConversion(); });
}

/// The tween has no target, so it survives the piece.
void TaskChestRemove::scale(Fruit* piece, double to, const char* curve, std::function<void()> then) {
    tween(nullptr, SCALE_SECONDS, curve)
        ->to([piece] { return piece->fruitScale(); }, [piece](double value) { piece->setFruitScale(value); }, to)
        ->onDone([self = Ref<Task>(this), then = std::move(then)] { then(); })
        ->owner(levelOwner());
}

void TaskChestRemove::endConversion() {
    if (--_dropCount == 0)
        finish();
}

} // namespace game
