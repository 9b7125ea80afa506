#include "match3/elements/guns/Gun.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/text/FontManager.h"
#include "core/util/Utils.h"
#include "engine/display/Glow.h"
#include "engine/text/TextField.h"
#include "match3/animations/BoardArt.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/ElementSettings.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/elements/guns/GunFireAnimation.h"
#include "match3/elements/guns/TaskGunShot.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

#include <algorithm>

namespace game {

namespace {

constexpr Color OUTLINE_COLOR = 0x2B1606;
constexpr double FONT_SHARE = 1.0 / 3; ///< of the picture's height

TaskManager& tasks() {
    return *PlayedLevel::instance()->taskManager();
}

bool isAvailableTarget(const Fruit* fruit) {
    return fruit && fruit->fruitType() != BASKET && fruit->canBurnByExplosion(GUN);
}

} // namespace

Gun::Gun(const Value& config) : Fruit(GUN, COLOR_NONE), _aim(config) {
    for (const auto& [color, count] : ElementSettings::countsByColor(config))
        _counters[color] = {count, count};
    if (_counters.empty())
        for (const int color : ElementSettings::levelColors())
            _counters[color] = {DEFAULT_COUNTER, DEFAULT_COUNTER};
    _color = getRandomColor();
}

Gun::~Gun() = default;

void Gun::made() {
    Fruit::made();
    on(ADDED_TO_STAGE, this, [] { Log::i("FRUIT_EFFECT_GUN added succesfully"); });
}

void Gun::dispose() {
    _gunsBroken.clear();
    _shots.clear();
    Fruit::dispose();
}

std::vector<Slot> Gun::getExplode(Slot pos, const GunAim& aim) {
    const FruitField& field = *gameField();
    std::vector<Slot> ray = aim.ray(field, pos);
    const auto blocker = std::find_if(ray.begin(), ray.end(), [&](Slot slot) {
        return field.getFruitAt(slot) && field.getFruitAt(slot)->blockerWaves();
    });
    if (blocker != ray.end())
        ray.erase(blocker + 1, ray.end());
    return ray;
}

void Gun::burnNear(const NearHit& hit) {
    if (!hit.orthogonal || colorFromType(hit.sourceType) != _color)
        return;
    // These supers stay until they are aimed: guns around one would set each other off for ever.
    if (hit.initiatorType == GUN && isOneOf(hit.sourceType, FRUIT_BLUE_S, FRUIT_GREEN_S))
        return;
    setCurrentCounter(currentCounter() - 1);
    SoundManager::playSound(MSound::GUN_CHARGE);
    if (currentCounter() <= 0)
        shoot();
}

void Gun::damage(const Hit& hit) {
    if (hasSetOff(hit.initiator))
        return;
    if (isOneOf(hit.boosterId, BOOSTER_FIREBALL, BOOSTER_FROZEN))
        shoot(true);
    else if (hit.initiatorType == FRUIT_BLUE_S)
        shoot(true, tasks().maxPriority() + 1);
    else
        shoot();
}

/// Also by way of other guns: fixed guns that stand in a ring would otherwise fire for ever.
bool Gun::hasSetOff(const Fruit* other) const {
    std::vector<const Gun*> reached = _gunsBroken;
    for (size_t next = 0; next < reached.size(); ++next) {
        if (reached[next] == other)
            return true;
        for (const Gun* gun : reached[next]->_gunsBroken)
            if (std::find(reached.begin(), reached.end(), gun) == reached.end())
                reached.push_back(gun);
    }
    return false;
}

void Gun::shoot(bool force, int priority) {
    setCurrentCounter(targetCounter());
    if ((_shotsFired > 0 && !force) || !canShootByOpenDoors())
        return;
    ++_shotsFired;
    if (_aim.rotateble())
        PlayedLevel::instance()->wasSwap = true; // it turns, and is loaded again, only at the end of a move
    tasks().addTask(make<TaskGunShot>(slot(), _aim, this), priority + 1);
    tasks().addTask(make<TaskFall>(), priority);
}

bool Gun::canShootByOpenDoors() const {
    const auto isShut = [this](Direction side) {
        return side != Direction() && gameField()->isCloseDoor(slot(), {side});
    };
    const Direction way = _aim.direction();
    return !cell()->isDoor() || !(isShut({way.x, 0}) || isShut({0, way.y}));
}

void Gun::resetUnRotatable() {
    if (!_aim.rotateble())
        _shotsFired = std::max(0, _shotsFired - 1);
}

void Gun::stepDone() {
    for (int step = 0; step < GunAim::DIRECTIONS; ++step) {
        _aim.rotate();
        if (hasTargets())
            break;
    }
    if (_baseImage)
        _baseImage->setRotation(_aim.radians());
    _shotsFired = 0;
}

bool Gun::hasTargets() const {
    const std::vector<Slot> ray = getExplode(slot(), _aim);
    return std::any_of(ray.begin(), ray.end(),
                       [](Slot slot) { return isAvailableTarget(gameField()->getFruitAt(slot)); });
}

void Gun::changeColor() {
    _color = getRandomColor();
    drawColor();
}

int Gun::getRandomColor() const {
    std::vector<int> others;
    for (const auto& [color, counter] : _counters)
        if (color != _color)
            others.push_back(color);
    return Utils::arrayRandomPop(others).value_or(_color);
}

void Gun::setCurrentCounter(int value) {
    _counters.at(_color).current = value;
    if (_counterText)
        _counterText->setText(std::to_string(value));
}

void Gun::draw() {
    createContainer();
    _container->add(_imageContainer = make<Sprite>());
    _counterText =
        make<TextField>(CELL_WIDTH, CELL_WIDTH, "", FontManager::defaultFont(), FONT_SHARE * CELL_WIDTH, WHITE, true);
    _counterText->setFilters({make<Glow>(OUTLINE_COLOR, 1, 3, 3, 20)});
    _counterText->centerPivot();
    _imageContainer->add(_counterText);
    drawColor();
}

void Gun::drawColor() {
    stopShots();
    discard(_baseImage);
    if ((_baseImage = findImage("gun_" + getColorName(_color)))) {
        _counterText->setFontSize(FONT_SHARE * _baseImage->height());
        _baseImage->centerPivot();
        _baseImage->setRotation(_aim.radians());
        _imageContainer->addAt(_baseImage, 0);
    }
    _counterText->setText(std::to_string(currentCounter()));
    _counterText->setVisible(true);
}

void Gun::playShoot() {
    stopShots();
    SoundManager::playSound(MSound::GUN_SHOOT);
    parent()->add(this); // the bullet flies over the other elements
    const auto shot =
        make<GunFireAnimation>(_imageContainer, _aim.radians(), OnComplete([this] { resetUnRotatable(); }, this));
    _container->add(shot);
    _shots.push_back(shot);
    shot->play();
    _counterText->setVisible(false);
}

void Gun::stopShots() {
    std::erase_if(_shots, [](const Ref<GunFireAnimation>& shot) { return shot->disposed(); });
    for (GunFireAnimation* shot : _shots)
        shot->stop();
}

} // namespace game
