#include "match3/turn/goals/DominoVictory.h"

#include "core/log/Log.h"
#include "match3/play/PlayedLevel.h"
#include "match3/screen/LevelScreen.h"
#include "rules/LevelParams.h"

#include <algorithm>

namespace game {

DominoVictory::DominoVictory(const CombinationParam& combination)
    : _combinationType(combination.type), _combinationColor(combination.color), _need(combination.amount) {
    Log::i("DominoVictory ", Value::object({{"type", std::string(shapeName(combination.type))},
                                            {"amount", combination.amount},
                                            {"color", combination.color}}));
}

bool DominoVictory::isCondition(int type, int scoreBonus, Shape shape) {
    const PlayedLevel* game = PlayedLevel::instance();
    if (!matches(type, shape) || (game && game->isWinnerBonus()))
        return VictoryCondition::isCondition(type, scoreBonus, shape);
    if (_fruitCount < getFruitsCount(shape))
        return false;
    _fruitCount -= getFruitsCount(shape);
    return true;
}

void DominoVictory::change(int type, int amount, Shape shape) {
    if (matches(type, shape)) {
        _count.add(1);
        if (isMet())
            askForVictory();
    }
    VictoryCondition::change(type, amount, shape);
}

bool DominoVictory::countCombinationItems(int type, Shape shape) {
    if (!matches(type, shape))
        return VictoryCondition::countCombinationItems(type, shape);
    ++_fruitCount;
    return true;
}

void DominoVictory::draw() {
    if (PlayedLevel* game = PlayedLevel::instance();
        game && _combinationColor >= 0 && _combinationType != Shape::None) {
        game->panel()->victoryChange(_combinationColor, count(), need(), _combinationType);
        if (isMet())
            game->panel()->victoryMark(_combinationColor, _combinationType);
    }
    VictoryCondition::draw();
}

bool DominoVictory::check() const {
    Log::add("DominoVictory.check", shapeName(_combinationType), count(), need(), isMet() ? "+" : "-");
    return isMet() && VictoryCondition::check();
}

int DominoVictory::limitedCount() const {
    return std::min(need(), count());
}

int DominoVictory::needID(int id) const {
    return (id == _combinationColor ? need() : 0) + VictoryCondition::needID(id);
}

int DominoVictory::countID(int id) const {
    return (id == _combinationColor ? count() : 0) + VictoryCondition::countID(id);
}

std::vector<int> DominoVictory::colors() const {
    std::vector<int> colors = VictoryCondition::colors();
    colors.insert(colors.begin(), _combinationColor);
    return colors;
}

int DominoVictory::getCombinationColorByType(Shape shape, int type) const {
    return matches(type, shape) ? _combinationColor : VictoryCondition::getCombinationColorByType(shape, type);
}

Shape DominoVictory::getCombinationByColor(int color) const {
    return isOneOf(_combinationColor, color, COLOR_NONE) ? _combinationType
                                                         : VictoryCondition::getCombinationByColor(color);
}

bool DominoVictory::matches(int type, Shape shape) const {
    return shape != Shape::None && shape == _combinationType &&
           isOneOf(_combinationColor, COLOR_NONE, colorFromType(type));
}

} // namespace game
