#include "match3/elements/flowers/Flower.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/elements/flowers/FlowerAnimation.h"

#include <algorithm>

namespace game {

Flower::Flower(int code)
    : Fruit(FLOWERS, COLOR_NONE), _life(std::clamp(START_LIFE - (code - FLOWER_1), 1, START_LIFE)) {}

Flower::~Flower() = default;

void Flower::draw() {
    createContainer();
    _container->add(_skin = make<FlowerAnimation>(_life));
}

void Flower::damage(const Hit&) {
    if (_wantDie)
        return;
    ensureDrawn();
    SoundManager::playSound(MSound::FLOWER_SOUND);
    _skin->change(_life);
    _wantDie = --_life == 0;
}

void Flower::burnNearCombination(int, const std::vector<Cell*>&) {
    if (!isInClosedArea())
        damage({});
}

} // namespace game
