#include "match3/elements/puzzle/TaskPuzzleRotate.h"

#include "match3/board/FruitField.h"
#include "match3/elements/puzzle/Puzzle.h"
#include "match3/play/PlayedLevel.h"

namespace game {

void TaskPuzzleRotate::start() {
    Task::start();
    if (game()->wasSwap)
        for (Fruit* puzzle : field()->getFruitsByType(PUZZLE))
            static_cast<Puzzle*>(puzzle)->rotate();
    finish();
}

} // namespace game
