/*
 * Sets the balls of the board rolling, and ends at once if none of them is under way.
 */
#include "match3/elements/balls/TaskBallMove.h"

#include "match3/board/FruitField.h"
#include "match3/elements/balls/Ball.h"

namespace game {

void TaskBallMove::start() {
    Task::start();
    for (Fruit* ball : field()->getFruitsByType(BALL))
        static_cast<Ball*>(ball)->move();
    Ball::tryFinishTaskMove();
}

} // namespace game
