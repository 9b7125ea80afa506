/*
 * Passes questions and counts along the chain of goals, starting from a head that is no goal
 * itself. Where the chain ends, the answer is the neutral one: 0, no, an empty list, or yes from
 * `check`. A goal that overrides a method decides itself whether the goals behind it are asked as
 * well.
 */
#include "match3/play/VictoryCondition.h"

#include "match3/play/PlayedLevel.h"

namespace game {

void VictoryCondition::add(Ref<VictoryCondition> goal) {
    // Walks to the last link, so goals stay in the order they were added.
    if (_next)
        _next->add(std::move(goal));
    else
        _next = std::move(goal);
}

void VictoryCondition::destroy() {
    if (!_next)
        return;
    _next->keepForTurn(); // a goal may be the caller
    // Unhooked first, so whatever is asked during the clean-up finds an empty chain. Each link
    // then does the same for the one behind it.
    std::exchange(_next, nullptr)->destroy();
}

bool VictoryCondition::isCondition(int type, int scoreBonus, Shape shape) {
    return _next && _next->isCondition(type, scoreBonus, shape);
}

bool VictoryCondition::isConditionForGradation(int type) const {
    return _next && _next->isConditionForGradation(type);
}

bool VictoryCondition::hasConditionInColor(int color) const {
    return _next && _next->hasConditionInColor(color);
}

void VictoryCondition::change(int type, int amount, Shape shape) {
    if (_next)
        _next->change(type, amount, shape);
}

bool VictoryCondition::countCombinationItems(int type, Shape shape) {
    return _next && _next->countCombinationItems(type, shape);
}

void VictoryCondition::draw() {
    if (_next)
        _next->draw();
}

bool VictoryCondition::check() const {
    // No goal left means nothing left to meet.
    return !_next || _next->check();
}

int VictoryCondition::need() const {
    return _next ? _next->need() : 0;
}

int VictoryCondition::count() const {
    return _next ? _next->count() : 0;
}

int VictoryCondition::limitedCount() const {
    return _next ? _next->limitedCount() : 0;
}

int VictoryCondition::completePercent() const {
    // Multiplied before dividing, in 64 bits against overflow: 7 of 9 gives 700 / 9 = 77, rounded
    // down. A need of 0 counts as complete and is never divided by.
    return need() == 0 ? 100 : static_cast<int>(int64_t{100} * limitedCount() / need());
}

int VictoryCondition::needID(int id) const {
    return _next ? _next->needID(id) : 0;
}

int VictoryCondition::countID(int id) const {
    return _next ? _next->countID(id) : 0;
}

int VictoryCondition::gunCount() const {
    return _next ? _next->gunCount() : 0;
}

std::vector<int> VictoryCondition::colors() const {
    return _next ? _next->colors() : std::vector<int>();
}

int VictoryCondition::getCombinationColorByType(Shape shape, int type) const {
    return _next ? _next->getCombinationColorByType(shape, type) : 0;
}

Shape VictoryCondition::getCombinationByColor(int color) const {
    return _next ? _next->getCombinationByColor(color) : Shape::None;
}

void VictoryCondition::askForVictory() {
    if (PlayedLevel* game = PlayedLevel::instance())
        game->checkVictory();
}

} // namespace game
