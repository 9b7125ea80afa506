#include "match3/elements/guns/GunWitch.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/ElementSettings.h"
#include "match3/elements/guns/GunWitchAnimation.h"
#include "match3/elements/guns/TaskGunWitchShot.h"
#include "match3/elements/guns/VineWitchAnimation.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

#include <algorithm>

namespace game {

namespace {

constexpr int SHOT_PRIORITY = 2;
constexpr double VINE_RANGE = 1500; ///< pixels

} // namespace

GunWitch::GunWitch(const Value& config)
    : Fruit(GUN_WITCH, COLOR_RED), _aim(config), _bullets(ElementSettings::amountsByCode(config)),
      _period(std::max(0, config["period"].orElse(config["actPeriod"]).toInt())), _periodLeft(_period) {}

GunWitch::~GunWitch() = default;

int GunWitch::getBulletByPersent(double draw) const {
    int bullet = CLOUD_1;
    double upperBound = 0;
    for (const auto& [type, percentage] : _bullets) {
        bullet = type;
        upperBound += percentage / 100;
        if (draw < upperBound)
            break;
    }
    return bullet;
}

void GunWitch::damage(const Hit& hit) {
    const bool byBooster = isOneOf(hit.boosterId, BOOSTER_FIREBALL, BOOSTER_FROZEN, BOOSTER_LIGHTING);
    const bool byGun = hit.initiatorType == GUN && hit.initiator && hit.initiator->fruitType() == GUN;
    if (_wantDie || !(byBooster || byGun))
        return;
    _wantDie = true;
    _body->vanish(OnComplete([this] { dispose(); }, this));
}

void GunWitch::stepDone() {
    _periodLeft = std::max(0, _periodLeft - 1);
    if (_periodLeft > 0 || !turnToTargets())
        return;
    _periodLeft = _period;
    _container->setRotation(_aim.radians());
    PlayedLevel::instance()->taskManager()->addTask(make<TaskGunWitchShot>(slot(), _aim, this), SHOT_PRIORITY);
}

/// Its present direction is the last that it tries, and the one that it keeps when there is no target.
bool GunWitch::turnToTargets() {
    for (int step = 0; step < GunAim::DIRECTIONS; ++step) {
        _aim.rotate();
        if (hasTargets())
            return true;
    }
    return false;
}

bool GunWitch::hasTargets() const {
    const FruitField& field = *gameField();
    const std::vector<Slot> ray = _aim.ray(field, slot());
    return std::any_of(ray.begin(), ray.end(),
                       [&](Slot slot) { return field.canChangeElement(field.getCellAt(slot)); });
}

void GunWitch::draw() {
    createContainer();
    _container->setRotation(_aim.radians());
    _container->add(_body = make<GunWitchAnimation>());
}

void GunWitch::playShoot() {
    discard(_vine);
    parent()->add(this); // the vine flies over the other elements
    _container->addAt(_vine = make<VineWitchAnimation>(), 0);
    SoundManager::playSound(MSound::GUN_WITCH);
    tween(_vine, ANIMATION_TIME)->to("y", -VINE_RANGE)->onDone([this] { discard(_vine); })->owner(_vine);
    _body->show();
}

} // namespace game
