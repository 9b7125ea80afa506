#include "match3/cascade/match/TaskRemove4.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/animations/Match4Animation.h"
#include "match3/board/FruitField.h"

namespace game {

void TaskRemove4::play() {
    const Slot special = _match.generatedItemPos;
    const bool vertical = _match.shape == Shape::Line4V;
    const bool inFirstHalf = isOneOf(special, _match.cellsCoordinates[0], _match.cellsCoordinates[1]);
    const Point toFarEnd = (vertical ? Point{0, 1} : Point{1, 0}) * (inFirstHalf ? 1 : -1);

    const auto flash = make<Match4Animation>(_match.color, toFarEnd);
    flash->setPosition(special.center());
    flash->setRotation(vertical ? PI / 2 : 0);
    field()->animationBackLayer()->add(flash);
    SoundManager::playSound(MSound::GET_SPEC);

    if (Fruit* fruit = field()->getFruitAt(special))
        fruit->match3NeedBig = true;
    addRemove();
    later(0.1, [this] { finish(); });
}

} // namespace game
