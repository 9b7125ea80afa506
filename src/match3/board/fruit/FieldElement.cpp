#include "match3/board/fruit/FieldElement.h"

#include "match3/board/FruitField.h"
#include "match3/play/Task.h"

namespace game {

FieldElement::FieldElement(int type, int color) : _color(color), _fruitType(type), _kind(ElementKind::of(type)) {}

FieldElement::~FieldElement() = default;

void FieldElement::made() {
    Sprite::made();
    if (_kind.counted != Counted::No && gameField()) {
        _countedIn = gameField();
        updateCounts();
    }
}

void FieldElement::dispose() {
    setInPlay(false);
    _scoreBonus = 0;
    _lifeSteps = 0;
    deleteRemoveTasks();
    Sprite::dispose();
}

std::string FieldElement::toString() const {
    constexpr std::string_view COLOR_WORDS[] = {"", " red", " biege", " yellow", " green", " blue", " violet"};
    std::string text(_kind.label);
    if (!isOtherRank() && isColor(color()))
        text += COLOR_WORDS[color()];
    if (_scoreBonus > 0)
        text += " +" + std::to_string(_scoreBonus);
    return _slot ? text + " " + _slot.toString() : text;
}

Cell* FieldElement::cell() const {
    return _slot && gameField() ? gameField()->getCellAt(_slot) : nullptr;
}

bool FieldElement::isInClosedArea() const {
    return gameField() && gameField()->isCloseDoorsArea(_slot);
}

FruitField* FieldElement::gameField() {
    return FruitField::current();
}

Ref<Task> FieldElement::taskAfterFall() const {
    return nullptr;
}

void FieldElement::deleteRemoveTasks() {
    _removers.clear();
}

void FieldElement::addBonusCounter(int amount) {
    if (!isOneOf(rank(), RANK_NONE, RANK_TIME))
        return;
    _scoreBonus = std::clamp(_scoreBonus + amount, 0, MAX_BONUS_COUNTER);
    bonusCounterChanged();
}

int FieldElement::timeBonus() const {
    constexpr int SECONDS[MAX_BONUS_COUNTER + 1] = {TIME_BONUS_FRUIT, TIME_BONUS_FRUIT_G2, TIME_BONUS_FRUIT_G3};
    return rank() == RANK_TIME ? SECONDS[_scoreBonus] : 0;
}

void FieldElement::setLifeSteps(int steps) {
    if (_kind.has(SPECIAL))
        _lifeSteps = steps;
}

void FieldElement::countAsCollected() {
    _collected = true;
    updateCounts();
}

void FieldElement::setInPlay(bool inPlay) {
    _inPlay = inPlay;
    updateCounts();
}

/// The share follows from the element's state, so it does not matter in which order, or how often, the element is
/// collected, taken off the board, put back and disposed.
void FieldElement::updateCounts() {
    if (!_countedIn)
        return;
    const Generator::Count share{.made = _inPlay || _collected, .onBoard = _inPlay && !_collected};
    Generator::Count& count = _countedIn->generator().count(_kind.counted, countedColor());
    count.made += share.made - _share.made;
    count.onBoard += share.onBoard - _share.onBoard;
    _share = share;
}

} // namespace game
