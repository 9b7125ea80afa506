/*
 * Carries out the frozen arrow. The aiming state's event reaches onUse(), which commits the use,
 * starts the presenter and sets a timer. sweep() then works out from the field which cells the
 * arrow reaches in the aimed row and the next, queues a pause and a hit for each, and adds the
 * fall after them. Of the event only the target is used, not its list of slots.
 */
#include "match3/specials/boosters/frozen/TaskBoosterFrozenArrow.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/specials/boosters/BoosterEvent.h"
#include "match3/specials/boosters/frozen/BoosterAnimationFrozen.h"
#include "match3/specials/boosters/frozen/FieldStateFrozenArrow.h"

#include <algorithm>

namespace game {

namespace {

constexpr double PAUSE_BEFORE_HIT_MS = 15;

/// The first of each, the second of each, and so on.
std::vector<Slot> interleave(const std::vector<Slot>& leading, const std::vector<Slot>& following) {
    std::vector<Slot> slots;
    // Rows A, B, C and D give A, D, B, C if D stands alone in the second: the shorter row simply
    // runs out.
    for (std::size_t i = 0; i < std::max(leading.size(), following.size()); ++i)
        for (const std::vector<Slot>* row : {&leading, &following})
            if (i < row->size())
                slots.push_back((*row)[i]);
    return slots;
}

/// Column by column from the left, in each the lower cell first.
std::vector<Slot> byColumns(std::vector<Slot> slots) {
    std::sort(slots.begin(), slots.end(),
              [](Slot a, Slot b) { return a.x() != b.x() ? a.x() < b.x() : a.y() > b.y(); });
    return slots;
}

} // namespace

Ref<FieldStateBooster> TaskBoosterFrozenArrow::makeState() {
    const auto state = make<FieldStateFrozenArrow>();
    state->on(BoosterEvent::USE_FROZEN_ARROW, this, &TaskBoosterFrozenArrow::onUse);
    return state;
}

void TaskBoosterFrozenArrow::onUse(BoosterEvent& event) {
    if (!commit())
        return Log::e("Error: double apply of Frozen booster");
    Log::i("[PLAYER] Activate Arrow", describe(event.target));
    BoosterAnimationFrozen::instance().startAnimateUseBooster(event.target);
    // No callback links the hits to the animation. Taking the delay from the presenter's own
    // constant keeps both together if it is changed.
    later(BoosterAnimationFrozen::ACTION_DELAY, [this, row = event.target.y()] { sweep(row); });
}

void TaskBoosterFrozenArrow::sweep(int row) {
    SoundManager::playSound(MSound::BOOSTER_FROZEN_ARROW);
    const std::vector<Slot> hits = interleave(reachedIn(row), reachedIn(row + 1));
    for (const Slot slot : hits) {
        // Every hit has its own pause, so the cells are struck one after another along the rows;
        // for 18 cells the pauses add up to 270 ms.
        taskManager()->addTask(make<TaskDelay>(PAUSE_BEFORE_HIT_MS), priority() + 1);
        addHit(slot);
    }
    // The sort works on a copy, so the counters get the column order while the hits keep the
    // interleaved one.
    addBonusCounters(byColumns(hits), false);
    taskManager()->addTask(make<TaskFall>(), priority());
    reportUsed();
}

/// Holes do not stop the arrow.
std::vector<Slot> TaskBoosterFrozenArrow::reachedIn(int row) {
    std::vector<Slot> reached;
    const Slot edge(0, row);
    for (Slot slot = edge; slot; slot = slot + NEAR_RIGHT) {
        const Cell* cell = field()->getCellAt(slot);
        if (!cell)
            continue;
        // The door is tested over the whole way from the edge, and the first obstacle ends the
        // row, since what lies behind it is out of reach too.
        if ((slot != edge && !field()->isDoorOpen(edge, slot)) || field()->isCloseDoorsArea(slot) ||
            cell->isCloseDoor(NEAR_LEFT))
            break;
        reached.push_back(slot);
    }
    return reached;
}

} // namespace game
