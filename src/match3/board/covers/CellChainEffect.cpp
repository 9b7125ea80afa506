/*
 * Runs a chain from its code to its last life. Hits lower the life, swap the picture and play a
 * break animation in the board's layer; the hit that ends it also sends a picture to the goal if
 * grids are still wanted. The chain does not remove itself: wantDie tells its holder that it is
 * finished.
 */
#include "match3/board/covers/CellChainEffect.h"
#include "match3/play/PlayedLevel.h"

#include "core/log/Log.h"
#include "core/sound/SoundManager.h"
#include "match3/board/covers/GridAnimationSequense.h"
#include "match3/board/fruit/looks/AddFruitAnimation.h"

namespace game {
namespace {

int livesOfCode(int code) {
    return code == FRUIT_EFFECT_CHAIN_1 ? 3 : code == FRUIT_EFFECT_CHAIN_2 ? 2 : code == FRUIT_EFFECT_CHAIN_3 ? 1 : 0;
}

} // namespace

CellChainEffect::CellChainEffect(int code) : _code(code), _life(livesOfCode(code)) {}

void CellChainEffect::made() {
    CellEffect::made();
    draw(_life);
    Log::i("CELL_EFFECT_CHAIN added succesfully", _code, _life);
}

void CellChainEffect::dispose() {
    discard(_scaleAnimation);
    discard(_breakAnimation);
    _image = nullptr;
    CellEffect::dispose();
}

void CellChainEffect::damage(int boosterId) {
    Log::i("CellChainEffect.damage", boosterId, _life);
    if (wantDie())
        return;
    // A whole chain loses one life to anything, 3 to 2. From 2, a plain hit leaves 1 and a booster
    // leaves 0.
    _life = boosterId == NO_BOOSTER || blocked() ? _life - 1 : 0;
    draw(_life);
    playBreak();
    if (!wantDie())
        return;
    SoundManager::playSound(MSound::GRID_DESTROY);
    if (isGoal(GRID)) {
        // draw(0) has just removed the picture, so the one-life picture is put back for the
        // flight.
        draw(1);
        PlayedLevel::instance()->flyToGoal(*this, GRID);
    }
}

void CellChainEffect::burnNear() {
    if (blocked())
        damage();
}

void CellChainEffect::playScale() {
    discard(_scaleAnimation);
    if (_image)
        _scaleAnimation = make<AddFruitAnimation>(_image);
}

void CellChainEffect::playBreak() {
    // The frames are picked by the life before a plain hit: going from 3 to 2 plays set 3.
    const auto frames = make<GridAnimationSequense>(_life + 1);
    frames->setOnComplete({[played = frames.get()] { played->dispose(); }, frames});
    frames->setWidth(CELL_WIDTH);
    frames->setHeight(CELL_WIDTH);
    showAbove(frames, position());
    _breakAnimation = frames;
}

void CellChainEffect::draw(int life) {
    // Indexed by lives; 0 has no picture.
    constexpr const char* IMAGE_NAMES[] = {nullptr, "gird_1", "gird_2", "GridAnimation30001"};
    discard(_image);
    _image = life > 0 ? addImage(IMAGE_NAMES[life]) : nullptr;
    if (!_image)
        return;
    _image->setWidth(CELL_WIDTH);
    _image->setHeight(CELL_WIDTH);
}

} // namespace game
