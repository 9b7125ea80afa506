#include "match3/elements/bees/BeehiveGenerateBee.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/elements/bees/Beehive.h"

namespace game {

namespace {

constexpr double FIRST_SCALE = 0.3, SHOWN_SCALE = 0.5;
/// From the hive's mouth to the corner of the small bee in it.
constexpr Point SHOW_OFFSET{0.3 * CELL_WIDTH, 0.3 * CELL_WIDTH};

} // namespace

BeehiveGenerateBee::BeehiveGenerateBee(Beehive& hive, Slot target)
    : _hive(hive), _hiveSlot(hive.slot()), _target(target) {}

BeehiveGenerateBee::~BeehiveGenerateBee() = default;

void BeehiveGenerateBee::startAnimation(OnComplete onComplete) {
    _onComplete = std::move(onComplete);
    _hive.playOpen();
    const auto show = [this] { showBee(); };
    call(DELAY_BEFORE_SHOW_BEE, show, this);
}

void BeehiveGenerateBee::destroy() {
    discard(_bee);
    dispose();
}

void BeehiveGenerateBee::showBee() {
    _bee = FruitFactory::create(BEE, Value::object({{"lifeCount", _hive.beeLives()}}));
    _bee->setPosition(_hiveSlot.corner() + _hive.pointAddBee() + SHOW_OFFSET);
    _bee->setScale(FIRST_SCALE);
    _bee->setAlpha(0);
    FruitField::current()->fruitLayer()->add(_bee);
    tween(_bee, DELAY_SHOW_BEE)->to("alpha", 1)->to("scale", SHOWN_SCALE)->owner(this);

    const auto takeOff = [this] { fly(); };
    call(DELAY_SHOW_BEE + DELAY_STAY_BEE, takeOff, this);
}

void BeehiveGenerateBee::fly() {
    const Point end = _target.corner();
    const double cells = (end - (_hiveSlot.point() + NEAR_BOTTOM).corner()).length() / CELL_WIDTH;
    SoundManager::playSound(MSound::BEE_MOVE);
    tween(_bee, DELAY_MOVE_BEE * cells, "easeOut")
        ->to("scale", 1)
        ->to("x", end.x)
        ->to("y", end.y)
        ->onDone([this] { land(); })
        ->owner(this);
}

void BeehiveGenerateBee::land() {
    FruitField& field = *FruitField::current();
    field.delFruit(field.getFruitAt(_target));
    field.addFruit(std::exchange(_bee, nullptr), _target);
    _hive.resetPeriod();
    _onComplete();
}

} // namespace game
