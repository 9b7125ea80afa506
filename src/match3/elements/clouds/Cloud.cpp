#include "match3/elements/clouds/Cloud.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/board/Cell.h"
#include "match3/elements/clouds/CloudFieldAnimation.h"

#include <algorithm>

namespace game {

Cloud::Cloud(int code) : AbstractCloud(CLOUD), _life(code == CLOUD_3 ? START_LIFE : code == CLOUD_1 ? 2 : 1) {}

void Cloud::damage(const Hit& hit) {
    if (_wantDie)
        return;
    playDamageAnimation();
    _life = isOneOf(hit.boosterId, BOOSTER_FIREBALL, BOOSTER_FROZEN) ? 0 : _life - 1;
    if (_life == 0)
        return dissolve();
    SoundManager::playSound(MSound::CLOUD_DESTROY_2);
    draw();
}

void Cloud::burnNearCombination(int, const std::vector<Cell*>& cells) {
    if (isInClosedArea())
        return;
    damage({});
    if (!_wantDie)
        for (const Cell* cell : cells)
            _burnComboPoses.push_back(cell->slot());
}

bool Cloud::wasBurnBy(Slot slot) const {
    return std::find(_burnComboPoses.begin(), _burnComboPoses.end(), slot) != _burnComboPoses.end();
}

std::string Cloud::imageName() const {
    constexpr const char* IMAGE_NAMES[START_LIFE + 1] = {"CloudThree", "CloudThree", "CloudTwo", "CloudOne"};
    return IMAGE_NAMES[_life];
}

Ref<Sprite> Cloud::createBurst() const {
    return make<CloudFieldAnimation>(START_LIFE + 1 - _life);
}

} // namespace game
