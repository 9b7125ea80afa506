#include "match3/elements/puzzle/Puzzle.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/elements/puzzle/PuzzleAnimation.h"
#include "match3/elements/puzzle/PuzzleTrail.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "match3/screen/LevelScreen.h"

#include <algorithm>

namespace game {
namespace {

/// The cells that the petals face before the first turn, seen from the block's top-left cell.
constexpr GridPoint SIDES[Puzzle::FRUITS_COUNT] = {{1, -1}, {2, 0}, {2, 1}, {1, 2}, {0, 2}, {-1, 1}, {-1, 0}, {0, -1}};
constexpr Point BLOCK_CENTER{CELL_WIDTH, CELL_WIDTH};
constexpr double TURN_SECONDS = 0.3;
constexpr double LONGEST_WAIT_MS = 5000;

PuzzleWheel::Petal readPetal(const Value& fruits, int number) {
    const Value counts = fruits[std::to_string(number)];
    for (int color = COLOR_RED; color <= COLOR_VIOLET; ++color)
        if (const int count = counts[std::to_string(color)].toInt(); count > 0)
            return {color, count};
    Log::w("[Puzzle] no colour for petal", number);
    return {};
}

} // namespace

Puzzle::Puzzle(const Value& config) : StorageFruit(PUZZLE, COLOR_NONE), _view(config["view"].toInt()) {
    for (int place = 0; place < FRUITS_COUNT; ++place)
        _petals[place] = readPetal(config["fruits"], place + 1);
}

Puzzle::~Puzzle() = default;

void Puzzle::draw() {
    createContainer();
    _container->setPosition(BLOCK_CENTER);
    _container->add(_body = make<PuzzleAnimation>(_view));
    _body->play();
    _container->add(_wheel = make<PuzzleWheel>(_petals));
}

std::optional<int> Puzzle::hungryPetal(int color, Slot source) const {
    for (int side = 0; source && side < FRUITS_COUNT; ++side) {
        const int place = (side + FRUITS_COUNT - _rotationIndex) % FRUITS_COUNT;
        if (slot() + SIDES[side] == source && _petals[place].color == color && _petals[place].count > 0)
            return place;
    }
    return std::nullopt;
}

void Puzzle::burnNear(const NearHit& hit) {
    const std::optional<int> place = hungryPetal(colorFromType(hit.sourceType), hit.sourceSlot);
    if (!hit.orthogonal || !place)
        return;
    _wheel->showCount(*place, --_petals[*place].count);
    if (std::all_of(_petals.begin(), _petals.end(), [](const auto& petal) { return petal.count == 0; }))
        vanish();
}

void Puzzle::rotate() {
    if (_turn)
        _turn->finish();
    const double start = _rotationIndex * PuzzleWheel::STEP_ANGLE;
    // By angles of its own: the wheel's rotation wraps half way round.
    _turn = tween(_wheel, TURN_SECONDS, "easeInOut");
    _turn->to([start] { return start; }, [this](double angle) { _wheel->setRotation(angle); },
              start + PuzzleWheel::STEP_ANGLE);
    _turn->onDone([this] { _rotationIndex = (_rotationIndex + 1) % FRUITS_COUNT; })->owner(this);
}

void Puzzle::vanish() {
    _wheel->hideCenter();
    _wait = make<TaskDelay>(LONGEST_WAIT_MS);
    taskManager()->addTask(_wait, taskManager()->currentPriority());
    _body->hide({[this] { onHidden(); }, this});
}

void Puzzle::onHidden() {
    SoundManager::playSound(MSound::ICE_DOWN);
    Sprite& layer = *animationLayer();
    PuzzleTrail::launch(layer, position() + BLOCK_CENTER, layer.toLocal(goalPoint()));
    _wantDie = true;
    removeCells();
    taskManager()->addTask(make<TaskRemoveOne>(this), taskManager()->maxPriority());
    std::exchange(_wait, nullptr)->terminate();
    layer.add(this);
}

/// On the stage.
Point Puzzle::goalPoint() const {
    const PlayedLevel& game = *PlayedLevel::instance();
    const DisplayObject* boss = game.isBossGame() ? game.panel()->panelBoss() : nullptr;
    return boss ? boss->boundsIn(nullptr).center() : game.panel()->getCoordOfCondition(PUZZLE);
}

int Puzzle::bonusSuperScore() const {
    constexpr double BOSS_HEALTH_SHARE = 0.3;
    const PlayedLevel* game = PlayedLevel::instance();
    return game && game->isBossGame() ? toInt32(BOSS_HEALTH_SHARE * game->victoryCondition()->need()) : 0;
}

} // namespace game
