#include "match3/cascade/match/TaskRemoveT.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/board/FruitField.h"

namespace game {

void TaskRemoveT::play() {
    SoundManager::playSound(MSound::GET_SPEC);
    const Fruit* stem = field()->getFruitAt(_match.cellsCoordinates.back());
    if (!stem)
        return TaskRemove3::play();

    if (Fruit* junction = jointFruit())
        junction->playMatchTStart(stem->position());
    addRemove();
    later(0.1, [this] {
        burstPieces();
        finish();
    });
}

} // namespace game
