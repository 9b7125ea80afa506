/*
 * Gives the special pieces their blasts. The line pieces and the bomb keep an explosion task in
 * _removers, with the piece as its exploder, while the cross starts a CrossExplosionAnimation from
 * explosionFunction().
 */
#include "match3/specials/pieces/SpecialPieces.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/specials/pieces/CrossExplosionAnimation.h"
#include "match3/specials/pieces/TaskExplosionAround.h"
#include "match3/specials/pieces/TaskExplosionLine.h"

namespace game {

namespace {

template <class Explosion>
Ref<TaskExplosion> explosionOf(Fruit* piece) {
    const auto explosion = make<Explosion>();
    explosion->setExploder(piece);
    return explosion;
}

} // namespace

FruitLineH::FruitLineH(int color) : Fruit(RANK_4H + color, color) {
    _removers = {explosionOf<TaskExplosionLineH>(this)};
}

FruitLineV::FruitLineV(int color) : Fruit(RANK_4V + color, color) {
    _removers = {explosionOf<TaskExplosionLineV>(this)};
}

void FruitCross::explosionFunction() {
    // Without a slot there is no centre to strike from, and only the sound plays. The temporary
    // may go at once, since the queued tasks carry what they need.
    if (slot())
        CrossExplosionAnimation(*gameField(), slot(), color(), this).play();
    SoundManager::playSound(MSound::USE_1_BOMB);
}

FruitBomb::FruitBomb(int color) : Fruit(RANK_T + color, color) {
    _removers = {explosionOf<TaskExplosionAround>(this)};
}

} // namespace game
