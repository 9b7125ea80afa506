/*
 * Shows fog on a cell and clears it at the first hit. The cover marks itself as dying at once,
 * while a separate copy of the fog fades out above the board.
 */
#include "match3/board/covers/CellFogEffect.h"
#include "match3/play/PlayedLevel.h"

#include "core/log/Log.h"
#include "core/sound/SoundManager.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/covers/FogAnimation.h"

namespace game {

void CellFogEffect::made() {
    CellEffect::made();
    add(_look = make<FogAnimation>());
    _look->setPosition(HALF_CELL, HALF_CELL);
    if (_appearSound)
        SoundManager::playSound(MSound::FOG_APPEAR);
}

void CellFogEffect::damage(int boosterId) {
    Log::i("CellFogEffect.damage", boosterId);
    // Later hits find the flag set and stop, so the sound and the goal count come once.
    if (std::exchange(_dying, true))
        return;
    discard(_look);
    playClearing();
    SoundManager::playSound(MSound::FOG_DESTROY);
    if (isGoal(FOG)) {
        addImage(IMAGE_NAME);
        PlayedLevel::instance()->flyToGoal(*this, FOG);
    }
}

void CellFogEffect::playClearing() const {
    const auto rest = make<FogAnimation>();
    showAbove(rest, center());
    // The copy owns its own fade, so the fade does not depend on this cover staying alive.
    tween(rest, FADE_SECONDS, "easeOut")
        ->to("alpha", 0)
        ->onDone([faded = rest.get()] { faded->dispose(); })
        ->owner(rest);
}

} // namespace game
