#include "match3/screen/FieldStateDisable.h"

#include "match3/play/PlayedLevel.h"
#include "match3/screen/LevelScreen.h"

namespace game {

void FieldStateDisable::start(FruitField& field) {
    FieldState::start(field);
    if (PlayedLevel* game = PlayedLevel::instance())
        game->panel()->boosters().lockBoosters();
}

} // namespace game
