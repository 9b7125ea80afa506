/*
 * Keeps a bee's lives and decides what hurts it and where it may move. damage() notes each
 * initiator in _damageCash and ignores it from then on, until clearDamageCash() empties the list.
 * burnNearCombination() enters the pieces of a match there before it deals its own hit. The list
 * serves only to compare addresses; its pointers are not followed.
 */
#include "match3/elements/bees/Bee.h"

#include "core/text/FontManager.h"
#include "engine/text/TextField.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/LateTasks.h"
#include "match3/elements/bees/BeeAnimation.h"
#include "match3/play/PlayedLevel.h"

namespace game {

namespace {

constexpr double TEXT_WIDTH = 36, TEXT_HEIGHT = 42, FONT_SIZE = 28;

bool isEdible(const Fruit& fruit) {
    return !isOneOf(fruit.rank(), RANK_OTHER, RANK_BOMB, RANK_FROG, FLOWERS, BUTTERFLY, COLORED_CLOUD);
}

} // namespace

Bee::Bee(const Value& config)
    : Fruit(BEE, COLOR_NONE),
      _lives(config.has("lifeCount") ? std::max(0, config["lifeCount"].toInt()) : DEFAULT_LIVES) {}

Bee::~Bee() = default;

void Bee::draw() {
    createContainer();
    _baseImage = getStaticIcon(id()); // not shown: the boosters' glows take their shape from it
    _livesText = make<TextField>(TEXT_WIDTH, TEXT_HEIGHT, std::to_string(_lives), FontManager::FONT_FIGURES, FONT_SIZE,
                                 WHITE, true);
    _livesText->setTouchable(false);
    _livesText->setAutoScale(true);
    _livesText->centerPivot();
    _container->add(make<BeeAnimation>(_livesText));
}

int Bee::lossFrom(int initiatorType) const {
    if (isOneOf(initiatorType, FRUIT_RED_S, FRUIT_VIOLET_S))
        return 0;
    // GUN takes whatever is left, so a bee with 3 lives goes down to 0 in one hit.
    return initiatorType == GUN ? _lives : 1;
}

void Bee::damage(const Hit& hit) {
    // A hit without an initiator cannot be recognised when it comes again, so each of them counts.
    if (hit.initiator) {
        if (std::find(_damageCash.begin(), _damageCash.end(), hit.initiator) != _damageCash.end())
            return;
        _damageCash.push_back(hit.initiator);
    }
    _lives = std::max(0, _lives - lossFrom(hit.initiatorType));
    _wantDie = _lives == 0;
    // The text exists only once the bee is drawn, but the lives have to be right before that too.
    if (_livesText)
        _livesText->setText(std::to_string(_lives));
}

void Bee::burnNearCombination(int color, const std::vector<Cell*>& matched) {
    for (const Cell* cell : matched)
        if (const Fruit* piece = cell->fruit())
            _damageCash.push_back(piece);
    // The whole match lands as one hit, however many pieces it has. It names no initiator, since
    // the pieces have just been entered in the list.
    damage({.initiatorType = color});
}

bool Bee::isAvaliableForAction(Slot target) const {
    const Fruit* prey = gameField()->getFruitAt(target);
    // An empty cell is refused as well, and that test has to stay in front because the others
    // dereference the piece.
    return prey && isEdible(*prey) && !PlayedLevel::instance()->lateTasks()->isIn(prey) && prey->cell()->canSwap() &&
           gameField()->canSwapThroughDoor(slot(), target);
}

} // namespace game
