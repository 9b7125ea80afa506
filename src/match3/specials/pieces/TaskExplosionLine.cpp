/*
 * Clears a line of cells to both sides of a piece. setInitiatorType() puts a picture of the piece
 * in the cell, and startAnim() replaces it with the beam. destroy() also takes the picture down,
 * for a task that ends before its blast. wantDestroy() lists the cells from the centre outward,
 * taking the two sides in turn.
 */
#include "match3/specials/pieces/TaskExplosionLine.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/board/FruitField.h"
#include "match3/specials/pieces/Match4ExplosionAnimation.h"

namespace game {

void TaskExplosionLine::setInitiatorType(int type) {
    TaskExplosion::setInitiatorType(type);
    _picture = Fruit::getFullIcon(type);
    _picture->centerPivot();
    _picture->setPosition(_pos.center());
    field()->fruitEffectsLayer()->add(_picture);
}

void TaskExplosionLine::start() {
    startDelay(0);
    TaskExplosion::start();
}

void TaskExplosionLine::destroy() {
    removePicture();
}

void TaskExplosionLine::removePicture() {
    discard(_picture);
}

void TaskExplosionLine::startAnim() {
    removePicture();
    const Point direction{1.0 * _axis.x, 1.0 * _axis.y};
    const auto blast = make<Match4ExplosionAnimation>(colorFromType(_initiatorType), direction);
    blast->setPosition(_pos.center());
    // Unturned, the beam lies along the row; a vertical axis turns it by a quarter.
    blast->setRotation(_axis.y != 0 ? PI / 2 : 0);
    field()->animationBackLayer()->add(blast);
    SoundManager::playSound(MSound::USE_4_BOMB);
}

std::vector<Slot> TaskExplosionLine::wantDestroy() {
    struct Side {
        Direction way;
        bool stopped = false;
    } sides[] = {{-_axis}, {_axis}};

    std::vector<Slot> slots{_pos};
    for (int distance = 1; distance < FIELD_MAX_SIZE; ++distance) {
        for (Side& side : sides) {
            const Slot slot = _pos + side.way * distance;
            // Once stopped, a side stays stopped, even if a slot farther out could be reached.
            side.stopped = side.stopped || !slot || !field()->reaches(_pos, slot);
            if (side.stopped)
                continue;
            slots.push_back(slot);
            const Fruit* fruit = field()->getFruitAt(slot);
            // Decided after the slot is listed: with a fruit that blocks waves at distance 2, this
            // side gives distances 1 and 2 but not 3.
            side.stopped = fruit && fruit->blockerWaves();
        }
    }
    return slots;
}

} // namespace game
