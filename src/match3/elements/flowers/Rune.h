#pragma once

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/board/fruit/Fruit.h"

namespace game {

/// An ingredient of air, water, fire or earth. It falls with the pieces and outlasts every explosion and booster; only
/// the plain hit that an exit deals it (see `TaskCheckDropSpawns`) collects it.
class Rune : public Fruit {
public:
    explicit Rune(int type) : Fruit(type, COLOR_NONE) {}

    void damage(const Hit& hit) override {
        if (!hit.isPlain())
            return;
        _wantDie = true;
        SoundManager::playSound(MSound::FIRE_INGR);
    }
};

} // namespace game
