#include "match3/cascade/match/TaskRemoveL.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/board/FruitField.h"

namespace game {

namespace {

/// The start animation is drawn for arms that point up and to the right.
double armsAngle(const Combination& match) {
    const bool up = match.contains(match.transformPoint + NEAR_TOP);
    const bool right = match.contains(match.transformPoint + NEAR_RIGHT);
    const int quarters = right ? (up ? 0 : 1) : (up ? 3 : 2);
    return quarters * PI / 2;
}

} // namespace

void TaskRemoveL::play() {
    SoundManager::playSound(MSound::GET_SPEC);
    Fruit* corner = jointFruit();
    if (!corner)
        return TaskRemove3::play();

    corner->playMatchLStart(armsAngle(_match));
    addRemove();
    later(0.2, [this] { finish(); });
}

} // namespace game
