/*
 * Strikes one cell with a meteor after a short delay, then hands the removal itself to
 * TaskRemoveOne. A missing cell or a piece already off the board ends the task before any meteor
 * is made.
 */
#include "match3/specials/supers/blue/TaskRemoveSuperBlue.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/Flourish.h"
#include "match3/board/Cell.h"
#include "match3/board/fruit/Fruit.h"
#include "match3/specials/supers/SuperEffects.h"
#include "match3/specials/supers/blue/BlueBall.h"

namespace game {

namespace {

constexpr double METEOR_DELAY = 0.2;

} // namespace

void TaskRemoveSuperBlue::start() {
    Task::start();
    if (!_cell) {
        Log::e("TaskRemoveSuperBlue. no cell!");
        finish();
    } else if (_fruit && !_fruit->slot()) {
        Log::e("TaskRemoveSuperBlue. element already removed");
        finish();
    } else {
        call(
            METEOR_DELAY, [this] { strike(); }, this);
    }
}

void TaskRemoveSuperBlue::strike() {
    // Lets destroy() play its sound just for a task that did strike, not for one that ended early
    // or was dropped during the delay.
    _struck = true;
    const auto meteor = make<BlueBall>();
    const Point target = _cell->slot().center();
    SuperEffects::show(meteor, target);
    SoundManager::playSound(MSound::USE_BLUE_2);
    // Read before the removal starts, since that may change the chains and the piece.
    const bool hides = _fruit && !_cell->isDoubleChained() && !_fruit->isOtherRank();
    TaskRemoveOne::start();
    Flourish::show("Geyser", target); // last, so that the piece bursts in front of it
    if (hides && _fruit->slot()) {    // one that has left the board may be on its way to a goal
        _fruit->setAlpha(0);
        // The piece stays on the board but unseen under the meteor; the landing shows it again.
        meteor->on(BlueBall::BLUE_BALL_FELL_EVENT, _fruit, [hidden = _fruit] { hidden->setAlpha(1); });
    }
}

void TaskRemoveSuperBlue::destroy() {
    if (_struck)
        SoundManager::playSound(MSound::USE_BLUE_3);
}

} // namespace game
