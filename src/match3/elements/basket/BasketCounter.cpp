/*
 * Shows the target minus the count with two text fields in the same place: _shown holds the
 * present number and _coming the next one. updateCount() has to come before startAnimation(),
 * which reads the count as it starts. When the change ends, reset() moves the new number into
 * _shown and hides _coming again.
 */
#include "match3/elements/basket/BasketCounter.h"

#include "core/text/FontManager.h"
#include "engine/display/Shadow.h"
#include "engine/text/TextField.h"
#include "engine/tween/Scheduler.h"

namespace game {

namespace {

constexpr Color TEXT_COLOR = WHITE;
constexpr Color OUTLINE_COLOR = 0x2B1606;
constexpr double COMING_SCALE = 1.3;

/// The box is larger than the badge: a line of text is higher than its digits.
Ref<TextField> makeField(double width, double fontSize) {
    const auto field =
        make<TextField>(2 * width, 2 * width, "", FontManager::defaultFont(), fontSize, TEXT_COLOR, true);
    field->setFilters({make<Glow>(OUTLINE_COLOR, 1, 3, 3, 20), make<Shadow>(2, PI / 2, 0, 0.5)});
    field->centerPivot();
    return field;
}

} // namespace

BasketCounter::BasketCounter(int count, int target, double width, double fontSize)
    : _count(count), _target(target), _shown(makeField(width, fontSize)), _coming(makeField(width, fontSize)) {}

void BasketCounter::made() {
    Sprite::made();
    setTouchable(false);
    add(_shown);
    add(_coming);
    reset();
}

void BasketCounter::startAnimation() {
    // A change may begin while the last one still runs, whose tweens would go on working on the
    // same fields and call reset() too early.
    removeTweens();
    _coming->setText(missing());
    _coming->setVisible(true);
    tween(_shown, DELAY_TEXT, "easeOut")->to("alpha", 0)->owner(this);
    tween(_coming, DELAY_TEXT)->to("alpha", 1)->to("scale", COMING_SCALE)->onDone([this] { reset(); })->owner(this);
}

const std::string& BasketCounter::text() const {
    return _shown->text();
}

void BasketCounter::reset() {
    removeTweens();
    // Reads the count afresh, so one that was updated during the change is shown at its end.
    _shown->setText(missing());
    _shown->setAlpha(1);
    _coming->setVisible(false);
    _coming->setAlpha(0);
    _coming->setScale(1);
}

void BasketCounter::removeTweens() {
    scheduler().removeTweens(_shown);
    scheduler().removeTweens(_coming);
}

std::string BasketCounter::missing() const {
    // Not clamped: a target of 3 and a count of 1 give 2, but a count above the target gives a
    // negative number.
    return std::to_string(_target - _count);
}

} // namespace game
