#include "match3/specials/supers/blue/TaskRemoveSuperBlue.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/ColorWords.h"
#include "match3/animations/Flourish.h"
#include "match3/board/Cell.h"
#include "match3/board/fruit/Fruit.h"
#include "match3/specials/supers/SuperEffects.h"
#include "match3/specials/supers/blue/BlueBall.h"

namespace game {

namespace {

constexpr double METEOR_DELAY = 0.2;
constexpr double GEYSER_DELAY = 0.15; ///< until the meteor has landed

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
    _struck = true;
    const auto meteor = make<BlueBall>();
    const Point target = _cell->slot().center();
    SuperEffects::show(meteor, target);
    SoundManager::playSound(MSound::USE_BLUE_2);
    if (_fruit && !_cell->isDoubleChained() && !_fruit->isOtherRank()) {
        _fruit->setAlpha(0);
        meteor->on(BlueBall::BLUE_BALL_FELL_EVENT, _fruit, [hidden = _fruit] {
            if (hidden->slot() || !hidden->isSuperFruit()) // a dead super is fading out
                hidden->setAlpha(1);
        });
    }
    TaskRemoveOne::start();
    Flourish::showIn(GEYSER_DELAY, "Geyser", target); // last, or it would hide the bottle on top of it
}

void TaskRemoveSuperBlue::showBurst(const Fruit& fruit) {
    if (fruit.isPlainBottle())
        Flourish::showIn(GEYSER_DELAY, colorWord(fruit.color()) + "Toss", fruit.center());
    else
        TaskRemoveOne::showBurst(fruit);
}

void TaskRemoveSuperBlue::destroy() {
    if (_struck)
        SoundManager::playSound(MSound::USE_BLUE_3);
}

} // namespace game
