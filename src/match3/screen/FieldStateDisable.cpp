#include "match3/screen/FieldStateDisable.h"

#include "match3/screen/LevelScreen.h"
#include "match3/turn/FruitGame.h"

namespace game {

void FieldStateDisable::start(FruitField& field) {
    FieldState::start(field);
    if (FruitGame* game = FruitGame::instance())
        game->panel()->boosters().lockBoosters();
}

} // namespace game
