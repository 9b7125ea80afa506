/*
 * Lets small flames rise behind the followed object for as long as a timer runs. Each timer is a
 * single shot: its tick calls start() to set the next one, then emitFlame() puts one image beside
 * the object, where a tween lifts it and disposes of it.
 */
#include "match3/specials/boosters/fireball/BoosterFireballCursorFX.h"

#include "engine/display/Sprite.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/BoardArt.h"

namespace game {

namespace {

constexpr double INTERVAL_MS = 66;
constexpr double RISE = 100, RISE_TIME = 1;

} // namespace

void BoosterFireballCursorFX::start() {
    stop();
    const auto tick = [this] {
        start();
        emitFlame();
    };
    _timer = after(INTERVAL_MS, tick, this);
}

void BoosterFireballCursorFX::stop() {
    cancel(std::exchange(_timer, 0));
}

void BoosterFireballCursorFX::destroy() {
    stop();
    _followed = nullptr;
}

void BoosterFireballCursorFX::emitFlame() {
    const DisplayObject* followed = _followed.get();
    if (!followed || !followed->parent())
        return;
    const Ref<Image> flame = findImage("BoosterFireCursorFx");
    if (!flame)
        return;
    flame->setPosition(followed->position() - Point{0, flame->height()});
    // Inserting at the followed object's own index moves that object one place up, so the flame is
    // drawn behind it.
    followed->parent()->addAt(flame, followed->parent()->indexOf(followed));
    const auto burnOut = [flame = flame.get()] { flame->dispose(); };
    tween(flame, RISE_TIME)->to("y", flame->y() - RISE)->onDone(burnOut)->owner(flame);
}

} // namespace game
