/*
 * Runs a doll that leaves its cell by hiding. A hit ends in damage(), which takes it off the field
 * at once while the animation plays on in the animation layer. endHiding() turns the end of the
 * animation into HIDE_ANIM, on which a hit doll disposes itself; a doll that is only moving lives
 * on.
 */
#include "match3/elements/voodoo/Voodoo.h"

#include "match3/board/FruitField.h"
#include "match3/elements/voodoo/VoodooAnimation.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/VictoryCondition.h"
#include "match3/screen/GoalFlights.h"

namespace game {
namespace {

constexpr double BOSS_HEALTH_SHARE = 0.03;

} // namespace

Voodoo::Voodoo() : Fruit(VOODOO, COLOR_NONE) {}

Voodoo::~Voodoo() = default;

void Voodoo::dispose() {
    discard(_skin);
    // Has to come before endHiding(), whose event would otherwise call dispose() again.
    off(HIDE_ANIM, this, &Voodoo::dispose);
    endHiding();
    Fruit::dispose();
}

void Voodoo::draw() {
    createContainer();
    _container->add(_skin = make<VoodooAnimation>(OnComplete([this] { endHiding(); }, this)));
}

void Voodoo::burnNear(const NearHit& hit) {
    if (hit.orthogonal && hit.initiatorType == NO_INITIATOR && !isInClosedArea())
        damage({});
}

void Voodoo::burnNearCombination(int, const std::vector<Cell*>&) {
    if (!isInClosedArea())
        damage({});
}

void Voodoo::damage(const Hit&) {
    // Without a slot the doll has already left the board, and another hit must not count it again.
    if (!slot())
        return;
    on(HIDE_ANIM, this, &Voodoo::dispose);
    animationLayer()->add(this);
    playHideAnim();
    countAsCollected();
    gameField()->delFruit(this, true);
    if (PlayedLevel::instance())
        countForGoal();
}

void Voodoo::countForGoal() const {
    if (PlayedLevel::instance()->victoryCondition()->isCondition(VOODOO))
        GoalFlights::countSpecial(VOODOO, BOSS_HEALTH_SHARE);
    GoalFlights::scoreSpecial(VOODOO);
}

void Voodoo::playHideAnim() {
    _hiding = true;
    if (_skin)
        _skin->changeState(VoodooAnimation::HIDE);
}

void Voodoo::playShowAnim() {
    if (_skin)
        _skin->changeState(VoodooAnimation::SHOW);
}

void Voodoo::endHiding() {
    // The flag is cleared before the event, so a listener that disposes the doll gets here again
    // without a second event.
    if (std::exchange(_hiding, false))
        emit(HIDE_ANIM);
}

} // namespace game
