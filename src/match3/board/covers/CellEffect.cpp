/*
 * Gives the covers of a cell their shared helpers: two questions about the running level, a
 * centred picture and a way to show animations above the board. Without a running level, or
 * without the condition asked about, both questions answer no.
 */
#include "match3/board/covers/CellEffect.h"

#include "match3/animations/BoardArt.h"
#include "match3/board/FruitField.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/VictoryCondition.h"

namespace game {

bool CellEffect::isGoal(int code) {
    const PlayedLevel* game = PlayedLevel::instance();
    return game && game->victoryCondition() && game->victoryCondition()->isCondition(code);
}

bool CellEffect::isLimitNear() {
    const PlayedLevel* game = PlayedLevel::instance();
    return game && game->loseCondition() && game->loseCondition()->left() <= LAST_STEPS;
}

Ref<DisplayObject> CellEffect::addImage(const std::string& name) {
    const Ref<Image> image = findImage(name);
    if (image) {
        image->centerPivot();
        image->setPosition(HALF_CELL, HALF_CELL);
        add(image);
    }
    // Null when no picture was found, so callers must check before using it.
    return image;
}

void CellEffect::showAbove(const Ref<Sprite>& animation, Point place) {
    animation->setPosition(place);
    // Without a current field the animation is placed but not shown.
    if (const FruitField* field = FruitField::current())
        field->animationLayer()->add(animation);
}

} // namespace game
