/*
 * Picks and chains the movements of a hive's picture. playMovement() remembers the movement and
 * takes its name from the whole or the damaged set, depending on _lives; onAnimationComplete()
 * then decides by _movement what follows. Apart from a crash with no lives left, which disposes of
 * the picture, the chains lead back to Idle1. The countdown hangs on a bone of the skeleton.
 */
#include "match3/elements/bees/BeehiveAnimation.h"

#include "assets/TesselAtlas.h"
#include "core/text/FontManager.h"
#include "engine/display/Glow.h"
#include "engine/skeleton/Bone.h"
#include "engine/text/TextField.h"
#include "match3/play/LevelState.h"

namespace game {

namespace {

constexpr int WHOLE_LIVES = 2;
constexpr const char* MOUTH = "Text";

constexpr double COUNTER_SIDE = 30, COUNTER_FONT_SIZE = 27;
constexpr Point COUNTER_PLACE{-3, -2};
constexpr Color COUNTER_OUTLINE = 0x811111;

/// In the order of `Movement`.
constexpr struct {
    const char* whole;
    const char* damaged;
} MOVEMENT_NAMES[] = {
    {"beehive_idle_1_1", "beehive_idle_2_1"}, {"beehive_idle_1_2", "beehive_idle_2_2"},
    {"beehive_idle_1_3", "beehive_idle_2_3"}, {"beehive_knock_1", "beehive_knock_2"},
    {"beehive_open_1", "beehive_open_2"},     {"beehive_crash_1", "beehive_crash_2"},
};

// Kept per level and not per hive, so hives that fidget one after the other take turns with the
// two movements.
struct Fidgets {
    int played = 0;
};

} // namespace

BeehiveAnimation::BeehiveAnimation(int period)
    : ArmatureAnimation(TesselAtlas::ATLAS_BEEHIVE_ANIM, TesselAtlas::ATLAS_BEEHIVE_ANIM, "AnimBeehive"),
      _period(period) {}

BeehiveAnimation::~BeehiveAnimation() = default;

void BeehiveAnimation::made() {
    construct();
    // Without the bone there is no counter, and showPeriod() then has nothing to do.
    if (armature && armature->bone(MOUTH))
        addCounter();
}

void BeehiveAnimation::addCounter() {
    _counter =
        make<TextField>(COUNTER_SIDE, COUNTER_SIDE, "", FontManager::defaultFont(), COUNTER_FONT_SIZE, WHITE, true);
    _counter->setFilters({make<Glow>(COUNTER_OUTLINE, 1, 3, 3, 20)});
    _counter->setAutoScale(true);
    _counter->centerPivot();
    _counter->setPosition(COUNTER_PLACE);
    // The bone displays the holder, and the counter keeps its own offset of (-3, -2) inside it.
    const auto holder = make<Sprite>();
    holder->add(_counter);
    armature->bone(MOUTH)->setDisplay(holder);
    showPeriod();
}

void BeehiveAnimation::showPeriod() {
    if (!_counter)
        return;
    _counter->setText(std::to_string(_period));
    // At 0 the number disappears instead of showing a zero.
    _counter->setVisible(_period > 0);
}

void BeehiveAnimation::setPeriod(int period) {
    _period = period;
    showPeriod();
}

void BeehiveAnimation::setLife(int lives) {
    if (lives >= 0)
        _lives = lives;
}

Point BeehiveAnimation::getPointAddBee() const {
    return armature && armature->bone(MOUTH) ? armature->bone(MOUTH)->position() : Point();
}

void BeehiveAnimation::playIdle() {
    _randomIdle = false;
    playMovement(Movement::Idle1);
}

void BeehiveAnimation::playRandomIdle() {
    _randomIdle = true;
    // The count is tested before it goes up: 0 plays Idle2, 1 plays Idle3, 2 plays Idle2 again.
    playMovement(levelState<Fidgets>().played++ % 2 == 0 ? Movement::Idle2 : Movement::Idle3);
}

void BeehiveAnimation::playCrashState(int lives, OnComplete onComplete) {
    _onCrashed = std::move(onComplete);
    // Has to come before setLife(), since the lives before the hit choose the name. Going from 2
    // to 1 plays beehive_crash_1, and the idle after it is beehive_idle_2_1.
    playMovement(Movement::Crash);
    setLife(lives);
}

void BeehiveAnimation::playMovement(Movement movement) {
    _movement = movement;
    const auto& names = MOVEMENT_NAMES[static_cast<int>(movement)];
    // Any number of lives other than 2 takes the damaged name.
    playSomeState(_lives == WHOLE_LIVES ? names.whole : names.damaged);
}

void BeehiveAnimation::onAnimationComplete() {
    if (_movement == Movement::Crash && _lives == 0) {
        dispose();
        std::exchange(_onCrashed, {})();
    } else if (_movement == Movement::Idle2 && !_randomIdle) {
        playMovement(Movement::Knock);
    } else if (_movement == Movement::Knock) {
        // A knock goes on to Idle3, whose end reaches the last branch and so returns to Idle1.
        playMovement(Movement::Idle3);
    } else if (_movement != Movement::Idle1) {
        // Also taken by a crash that left a life and by an Idle2 from playRandomIdle(). Idle1
        // itself is left out, so nothing more is started when it ends.
        playIdle();
    }
}

} // namespace game
