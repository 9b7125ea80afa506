/*
 * Tells each ball on the board to move, then calls Ball::tryFinishTaskMove() once, even without
 * balls.
 */
#include "match3/specials/moves/TaskBallMove.h"

#include "match3/board/FruitField.h"
#include "match3/elements/treasures/Ball.h"

namespace game {

void TaskBallMove::start() {
    Task::start();
    for (Fruit* ball : field()->getFruitsByType(BALL))
        static_cast<Ball*>(ball)->move();
    Ball::tryFinishTaskMove();
}

} // namespace game
