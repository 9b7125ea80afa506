/*
 * Lets a single hit mark the fog as dying, play its sound and send it to the goal if fog is one.
 */
#include "match3/effects/CellFogEffect.h"

#include "core/log/Log.h"
#include "core/sound/SoundManager.h"

namespace game {

void CellFogEffect::made() {
    CellEffect::made();
    if (_appearSound)
        SoundManager::playSound(MSound::FOG_APPEAR);
}

void CellFogEffect::damage(int boosterId) {
    Log::i("CellFogEffect.damage", boosterId);
    // Setting and testing the flag in one step keeps further hits from counting again.
    if (std::exchange(_dying, true))
        return;
    SoundManager::playSound(MSound::FOG_DESTROY);
    if (isGoal(FOG))
        sendToGoal(FOG);
}

} // namespace game
