#include "match3/elements/bombs/Bomb.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/text/FontManager.h"
#include "engine/base/Error.h"
#include "engine/text/TextField.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/BoardArt.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/removal/BlowAway.h"
#include "match3/elements/bombs/BombIdleAnimation.h"
#include "match3/play/LevelState.h"

#include <limits>

namespace game {

namespace {

constexpr double COUNTER_WIDTH = 60, COUNTER_HEIGHT = 40, COUNTER_TEXT_SIZE = 20, COUNTER_X = -2;

constexpr double CHAIN_DELAY_MS = 200, CHECK_PERIOD_MS = 100, LONGEST_WAIT_MS = 5000;

int startLives(const Value& config) {
    if (const int own = config["lifeCount"].toInt())
        return own;
    const FruitField* field = FruitField::current();
    if (!field || !field->level().bombsConfig)
        throw Error("A timer bomb needs a lifeCount or the level's bombsConfig");
    const int quantity = field->level().bombsConfig->quantity;
    return quantity != 0 ? quantity : Bomb::DEFAULT_LIVES;
}

std::vector<Bomb*> bombsOnBoard() {
    std::vector<Bomb*> bombs;
    if (const FruitField* field = FruitField::current())
        for (Fruit* bomb : field->getBombs())
            bombs.push_back(static_cast<Bomb*>(bomb));
    return bombs;
}

} // namespace

Bomb::Bomb(int type, int color, const Value& config) : Fruit(type, color), _lives(std::max(0, startLives(config))) {}

Bomb::~Bomb() = default;

void Bomb::dispose() {
    removeCounter();
    Fruit::dispose();
}

void Bomb::draw() {
    createContainer();
    _baseImage = getStaticIcon(id()); // not shown: the boosters' glows take their shape from it
    _container->add(_skin = make<BombIdleAnimation>(color()));
    _counter = make<TextField>(COUNTER_WIDTH, COUNTER_HEIGHT, std::to_string(_lives), FontManager::FONT_FIGURES,
                               COUNTER_TEXT_SIZE, WHITE, true);
    _counter->setAutoScale(true);
    addCentered(*_counter);
    _counter->setX(COUNTER_X);
}

int Bomb::upLifesCount() {
    if (!cell() || !cell()->isMaple())
        setLives(_lives - 1);
    return _lives;
}

void Bomb::addSteps(int steps) {
    setLives(_lives + std::min(steps, std::numeric_limits<int>::max() - _lives));
}

void Bomb::setLives(int lives) {
    _lives = std::max(0, lives);
    if (_counter)
        _counter->setText(std::to_string(_lives));
}

void Bomb::changeChildLifesTF() {
    if (!_counter || _liftedCounter)
        return;
    _liftedCounter = make<Sprite>();
    _liftedCounter->setTouchable(false);
    if (const Ref<Image> plate = findImage("bomb_timerbg")) {
        plate->centerPivot();
        _liftedCounter->add(plate);
    }
    _liftedCounter->add(_counter);
    animationLayer()->add(_liftedCounter);
    placeLiftedCounter();
}

void Bomb::setX(double x) {
    Fruit::setX(x);
    placeLiftedCounter();
}

void Bomb::setY(double y) {
    Fruit::setY(y);
    placeLiftedCounter();
}

void Bomb::placeLiftedCounter() {
    if (_liftedCounter)
        _liftedCounter->setPosition(center());
}

void Bomb::removeCounter() {
    discard(_counter);
    discard(_liftedCounter);
}

void Bomb::damage(const Hit& hit) {
    Fruit::damage(hit);
    removeCounter();
}

void Bomb::explosion(bool force) {
    if (_lives > 0 && !force)
        return;
    SoundManager::playSound(MSound::BOMB_DESTROY);
    if (!_skin || !slot())
        return;
    removeCounter();
    _container->add(_explosion = _skin->playExplosion());
    discard(_skin);
    blastNeighbors();
}

bool Bomb::isExploding() const {
    return _explosion ? !_explosion->disposed() : _setOff;
}

bool Bomb::isInBlast(Slot near) const {
    const FruitField& field = *gameField();
    const Fruit* piece = field.getFruitAt(near);
    return piece && piece != this && field.reaches(slot(), near) && piece->cell()->canSwap() && !piece->isOtherRank() &&
           !piece->isSuperFruit();
}

void Bomb::blastNeighbors() {
    for (const int dx : {-1, 0, 1}) {
        for (const int dy : {-1, 0, 1}) {
            const Slot near = slot() + GridPoint{dx, dy};
            if (!isInBlast(near))
                continue;
            Fruit& piece = *gameField()->getFruitAt(near);
            gameField()->fruitLayer()->add(&piece);
            piece.isBomb() ? static_cast<Bomb&>(piece).setOff() : blowAway(piece, slot());
        }
    }
}

void Bomb::setOff() {
    _setOff = true;
    const auto explode = [this] { explosion(true); };
    after(CHAIN_DELAY_MS, explode, this);
}

void Bomb::addStepsToAll(int steps) {
    for (Bomb* bomb : bombsOnBoard())
        bomb->addSteps(steps);
}

void Bomb::explodeAll(Done onDone) {
    for (Bomb* bomb : bombsOnBoard())
        bomb->explosion();
    awaitExplosions(onDone, LONGEST_WAIT_MS);
}

void Bomb::awaitExplosions(const Done& onDone, double patienceMs) {
    const auto check = [onDone, left = patienceMs - CHECK_PERIOD_MS] {
        explodingBombs() > 0 && left > 0 ? awaitExplosions(onDone, left) : onDone();
    };
    after(CHECK_PERIOD_MS, check, levelOwner());
}

int Bomb::explodingBombs() {
    const std::vector<Bomb*> bombs = bombsOnBoard();
    return static_cast<int>(std::count_if(bombs.begin(), bombs.end(), [](Bomb* bomb) { return bomb->isExploding(); }));
}

} // namespace game
