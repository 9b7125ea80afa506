#include "match3/cascade/match/TaskRemove5.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/board/FruitField.h"

namespace game {

void TaskRemove5::play() {
    SoundManager::playSound(MSound::GET_SUPER);
    const Fruit* centre = jointFruit();
    if (!centre)
        return TaskRemove3::play();

    for (const Slot slot : _match.cellsCoordinates)
        if (Fruit* fruit = field()->getFruitAt(slot); fruit && fruit != centre)
            fruit->playMatch5(centre->position());
    addRemove();
    later(0.15, [this] {
        burstPieces(_match.transformPoint);
        later(0.1, [this] { finish(); });
    });
}

} // namespace game
