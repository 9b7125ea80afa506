/*
 * Decides what a super does when it is hit. Beige, red, violet and yellow ones get a task in
 * _removers, and their hits go on to Fruit::damage(). A blue or green one is parked in the level's
 * late tasks instead; activateSuper() then queues its aiming task and deactivateSuper() marks it
 * to die, after which a hit goes through.
 */
#include "match3/specials/supers/FruitSuper.h"

#include "core/log/Log.h"
#include "engine/tween/Scheduler.h"
#include "match3/cascade/LateTasks.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"
#include "match3/specials/supers/biege/TaskSuperBiege.h"
#include "match3/specials/supers/blue/TaskSuperFruitBlue.h"
#include "match3/specials/supers/green/TaskSuperFruitGreen.h"
#include "match3/specials/supers/purple/TaskSuperFruitPurple.h"
#include "match3/specials/supers/red/TaskSuperFruitRed.h"
#include "match3/specials/supers/yellow/TaskSuperFruitYellow.h"

namespace game {

namespace {

constexpr int AIM_PRIORITY_STEP = 10;
constexpr double PARKED_ALPHA = 0.6, FADE_DELAY = 0.4, FADE_TIME = 0.5;
constexpr double PULSE_SCALE = 1.2, PULSE_TIME = 1, TURN_TIME = 5;

Ref<TaskExplosion> effectOf(int color) {
    switch (color) {
    case COLOR_WHITE: return make<TaskSuperBiege>();
    case COLOR_RED: return make<TaskSuperFruitRed>();
    case COLOR_VIOLET: return make<TaskSuperFruitPurple>();
    case COLOR_YELLOW: return make<TaskSuperFruitYellow>();
    }
    return nullptr;
}

} // namespace

FruitSuper::FruitSuper(int color) : Fruit(RANK_S + color, color) {
    initRemovers();
}

void FruitSuper::initRemovers() {
    // Blue and green have no effect here by design of effectOf(), so the warning is kept for
    // colours that can do neither.
    if (const Ref<TaskExplosion> effect = effectOf(_color)) {
        effect->setExploder(this);
        _removers = {effect};
    } else if (!canActivateSuper()) {
        Log::w("FruitSuper.initRemovers: no remove task for color =", _color);
    }
}

bool FruitSuper::canMatch() const {
    // A super that is parked or marked to die must not be drawn into a match.
    return !_wantDie && !isParked() && Fruit::canMatch();
}

bool FruitSuper::isParked() const {
    const PlayedLevel* game = PlayedLevel::instance();
    // The flag alone is not enough, since it stays set while the super aims; the list tells
    // whether it is still waiting.
    return _wantDiePost && game && game->lateTasks() && game->lateTasks()->isIn(this);
}

void FruitSuper::damage(const Hit& hit) {
    if (hit.initiatorType == FRUIT_YELLOW_S)
        if (TaskSuperFruitYellow* effect = TaskSuperFruitYellow::of(*this))
            effect->showAnimByTimeout(slot());
    // A first hit parks a blue one. Once it is swapped with another super or marked to die, the
    // hit takes the normal way.
    if (canActivateSuper() && !_matchedSS && !_wantDie)
        park();
    else
        Fruit::damage(hit);
}

void FruitSuper::park() {
    // Further hits while it waits must not add it to the list again.
    if (isParked())
        return;
    // Skipped for an activated super, whose glow should stay at full strength.
    if (!_activated && _animation)
        tween(_animation, FADE_TIME, "easeOut")->to("alpha", PARKED_ALPHA)->delay(FADE_DELAY)->owner(_animation);
    PlayedLevel::instance()->lateTasks()->add(this);
    _wantDiePost = true;
}

void FruitSuper::activateSuper() {
    // A second call does nothing, and a super in a closed area stays unactivated, so it can be
    // activated later.
    if (_activated || isInClosedArea())
        return;
    _activated = true;
    setAlpha(1);
    TaskManager& tasks = *PlayedLevel::instance()->taskManager();
    // Puts the aim ahead of what is queued: with a highest priority of 7, it gets 17.
    const int priority = tasks.maxPriority() + AIM_PRIORITY_STEP;
    if (color() == COLOR_BLUE)
        tasks.addTask(make<TaskSuperFruitBlue>(slot(), this), priority);
    else if (color() == COLOR_GREEN)
        tasks.addTask(make<TaskSuperFruitGreen>(slot(), this), priority);
    playActiveAnimation();
}

void FruitSuper::deactivateSuper() {
    setWantDie();
    setBlend(Blend::Normal);
    _activated = false;
}

void FruitSuper::playActiveAnimation() {
    Sprite* glow = _animation;
    // The same sprite must not get a second pulse and turn, but a new idle animation gets its own.
    if (!glow || glow == _activeGlow)
        return;
    _activeGlow = glow;
    // Left running, that fade would pull the alpha down to 0.6 against the tween below.
    scheduler().removeTweens(glow); // the fade of the parked look
    tween(glow, FADE_TIME, "easeOut")->to("alpha", 1)->owner(glow);
    tween(glow, PULSE_TIME)->to("scale", PULSE_SCALE)->repeat(0)->reverse()->owner(glow);
    tween(glow, TURN_TIME)->to("rotation", 2 * PI)->repeat(0)->owner(glow);
}

} // namespace game
