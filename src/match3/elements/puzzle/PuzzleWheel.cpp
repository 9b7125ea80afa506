#include "match3/elements/puzzle/PuzzleWheel.h"

#include "core/text/FontManager.h"
#include "engine/display/Glow.h"
#include "engine/text/TextField.h"
#include "match3/elements/puzzle/PuzzleAnimation.h"
#include "match3/elements/puzzle/PuzzleCenterAnimation.h"
#include "match3/elements/puzzle/PuzzlePetalAnimation.h"
#include "match3/elements/puzzle/PuzzleStarAnimation.h"
#include "rules/FruitConstants.h"

#include <cmath>

namespace game {
namespace {

constexpr double FIRST_NUMBER_ANGLE = -70 * PI / 180;
constexpr double NUMBER_RADIUS = CELL_WIDTH - 15;
constexpr double NUMBER_SIZE = 24, NUMBER_WIDTH = 80, NUMBER_HEIGHT = 32;
constexpr Color DARK_RED = 0x660000;

} // namespace

PuzzleWheel::PuzzleWheel(const Petals& petals) : _atStart(petals) {}

PuzzleWheel::~PuzzleWheel() = default;

void PuzzleWheel::made() {
    Sprite::made();
    for (int place = 0; place < PLACES; ++place)
        if (_atStart[place].count > 0)
            _petals[place] = PuzzleAnimation::addPetal(*this, _atStart[place].color, place * STEP_ANGLE);
    for (int place = 0; place < PLACES; ++place)
        if (_petals[place])
            addNumber(place);
    add(_center = make<PuzzleCenterAnimation>());
    _center->play();
}

void PuzzleWheel::addNumber(int place) {
    const double angle = FIRST_NUMBER_ANGLE + place * STEP_ANGLE;
    const auto number = make<TextField>(NUMBER_WIDTH, NUMBER_HEIGHT, std::to_string(_atStart[place].count),
                                        FontManager::FONT_FIGURES, NUMBER_SIZE, WHITE);
    number->setName("tf" + std::to_string(place + 1));
    number->setFilters({make<Glow>(DARK_RED, 1, 3, 3, 20)});
    number->setAutoScale(true);
    number->centerPivot();
    number->setPosition(NUMBER_RADIUS * std::cos(angle), NUMBER_RADIUS * std::sin(angle));
    add(_numbers[place] = number);
}

void PuzzleWheel::setRotation(double radians) {
    Sprite::setRotation(radians);
    for (TextField* number : _numbers)
        if (number)
            number->setRotation(-radians);
}

void PuzzleWheel::showCount(int place, int count) {
    for (PuzzlePetalAnimation* petal : _petals)
        if (petal)
            petal->highlight();
    _numbers[place]->setText(std::to_string(count));

    const auto stars = make<PuzzleStarAnimation>();
    stars->setPosition(_numbers[place]->position());
    add(stars);

    if (count == 0) {
        discard(_numbers[place]);
        std::exchange(_petals[place], nullptr)->hide();
    }
}

void PuzzleWheel::hideCenter() {
    _center->hide();
}

} // namespace game
