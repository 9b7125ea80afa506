// What the board asks of the level: its screen, its goals and its turn lie above it.

#include "match3/board/fruit/Fruit.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "match3/screen/GoalFlights.h"
#include "match3/screen/LevelScreen.h"
#include "match3/turn/FruitGame.h"

#include <algorithm>

namespace game {

void FruitGame::flyToGoal(DisplayObject& flyer, int type, Shape shape, bool count) {
    if (!isBossGame())
        return _screen->flyToGlory(&flyer, type, shape, count);
    _screen->flyToBoss(&flyer, type, count);
    if (count)
        ++damageToBossByStep;
}

std::optional<Point> FruitGame::placeOfGoal(int type) const {
    if (isBossGame()) {
        const DisplayObject* weapon = GoalFlights::bossSlot(type);
        if (const DisplayObject* target = weapon ? weapon : _screen->panelBoss())
            return target->boundsIn(nullptr).center();
    } else if (_screen->getContainerIndex(type) >= 0) {
        return _screen->getCoordOfCondition(type);
    }
    return std::nullopt;
}

int FruitGame::countInFlight(int type) const {
    const auto isOfType = [type](const Ref<DisplayObject>& object) {
        const Fruit* fruit = object.as<Fruit>();
        return fruit && fruit->id() == type;
    };
    return static_cast<int>(std::ranges::count_if(GoalFlights::flying(), isOfType));
}

void FruitGame::countLanded(int type) {
    _victoryCondition->change(type);
    GoalFlights::scoreSpecial(type);
    _victoryCondition->draw();
    _screen->bossDamage();
}

bool FruitGame::hasFirstStar() const {
    return _screen->activeStar1();
}

void FruitGame::removeFirst(Fruit& element, int initiatorType, int boosterId) {
    if (_taskManager)
        _taskManager->addTask(make<TaskRemoveOne>(&element, Shape::None, initiatorType, boosterId),
                              _taskManager->maxPriority() + 1);
}

} // namespace game
