#include "match3/turn/goals/ElementVictory.h"

#include "rules/FruitList.h"

namespace game {

bool ElementVictory::isConditionForGradation(int type) const {
    const int plain = withoutTime(type);
    const int gradation = _elementType > RANK_GRADATION3   ? RANK_GRADATION3
                          : _elementType > RANK_GRADATION2 ? RANK_GRADATION2
                                                           : 0;
    return isOneOf(plain, _elementType, _elementType - gradation) || VictoryCondition::isConditionForGradation(type);
}

bool ElementVictory::hasConditionInColor(int color) const {
    return colorFromType(_elementType) == color || VictoryCondition::hasConditionInColor(color);
}

int ElementVictory::needID(int id) const {
    return (id == _elementType ? _need.value() : 0) + VictoryCondition::needID(id);
}

int ElementVictory::countID(int id) const {
    return (id == _elementType ? ownCount() : 0) + VictoryCondition::countID(id);
}

bool ElementVictory::accepts(int type, int scoreBonus) const {
    const bool ofMyGradation = scoreBonus > 0 && _elementType == (scoreBonus + 1) * RANK_GRADATION1 + type;
    return isOfMyColor(type) || type == _elementType || ofMyGradation || isFamilyOf(type);
}

std::optional<int> ElementVictory::worth(int type, int amount) const {
    if (isOfMyColor(type) || type == _elementType)
        return amount;
    if (_elementType == type + RANK_GRADATION2)
        return amount / 2;
    if (_elementType == type + RANK_GRADATION3)
        return amount / 3;
    return isFamilyOf(type) ? std::optional(amount) : std::nullopt;
}

/// A special piece, a bomb, a frog, a spirit or a stamp counts as a plain piece of its colour.
bool ElementVictory::isOfMyColor(int type) const {
    return isColor(_elementType) && colorFromType(type) == _elementType;
}

bool ElementVictory::isFamilyOf(int type) const {
    return isOneOf(_elementType, RANK_BOMB, RANK_FROG, FLOWERS) && rankFromType(type) == _elementType;
}

} // namespace game
