#include "match3/elements/jewels/Jewel.h"

#include "assets/TesselAssets.h"
#include "core/sound/SoundManager.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/Flourish.h"
#include "match3/animations/ParticleTrail.h"
#include "match3/board/FruitField.h"
#include "match3/elements/jewels/JewelAnimation.h"
#include "match3/elements/jewels/JewelSplashAnimation.h"
#include "match3/elements/jewels/JewelWonAnimation.h"
#include "match3/play/LevelState.h"
#include "match3/play/OnItsWay.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/screen/GoalFlights.h"
#include "match3/screen/LevelScreen.h"

namespace game {
namespace {

constexpr double LONGEST_PAUSE_MS = 5000;
/// From the leftmost and from the rightmost column.
constexpr double SHORTEST_FLIGHT_SECONDS = 0.5, LONGEST_FLIGHT_SECONDS = 1;

/// Holds the turn while treasures rise. They share one pause, and the first to fly ends it.
class TreasurePause {
public:
    void begin() {
        if (!_task)
            tasks().addTask(_task = make<TaskDelay>(LONGEST_PAUSE_MS), tasks().currentPriority());
    }

    void end() {
        const Ref<TaskDelay> task = std::exchange(_task, nullptr);
        if (task && tasks().currentTask() == task.get())
            task->terminate();
        else if (task)
            tasks().removeTask(task);
    }

private:
    static TaskManager& tasks() { return *PlayedLevel::instance()->taskManager(); }

    Ref<TaskDelay> _task;
};

Ref<Texture> jewelTexture(std::string_view name) {
    const Atlas* atlas = TesselAssets::instance().getAtlas(TesselAtlas::ATLAS_JEWEL);
    return atlas ? atlas->get(name) : nullptr;
}

} // namespace

Jewel::Jewel(int code)
    : Fruit(JEWEL, COLOR_NONE), _lives(isOneOf(code, JEWEL_1_1, JEWEL_1_2) ? START_LIFE : 1),
      _holdsTreasure(isOneOf(code, JEWEL_1_2, JEWEL_2_2)) {}

Jewel::~Jewel() = default;

void Jewel::dispose() {
    removeTreasure();
    Fruit::dispose();
}

void Jewel::draw() {
    createContainer();
    showLives();
}

void Jewel::showLives() {
    _container->removeAll(true);
    _baseImage = nullptr;
    if (_lives == 0)
        return;
    if (_lives < START_LIFE && _holdsTreasure)
        _container->add(make<JewelAnimation>());
    else if (const Ref<Texture> stone = jewelTexture(_lives == START_LIFE ? "StoneA.png" : "StoneB.png"))
        addCentered(*(_baseImage = make<Image>(stone)));
}

void Jewel::burnNear(const NearHit& hit) {
    if (hit.orthogonal && hit.initiatorType == NO_INITIATOR && !isInClosedArea())
        damage({});
}

void Jewel::damage(const Hit&) {
    if (_lives == 0 || !slot())
        return;
    SoundManager::playSound(MSound::BUTTERFLY);
    --_lives;
    showLives();
    showAtCenter(animationLayer(), make<JewelSplashAnimation>());
    if (_lives > 0)
        return;

    const bool won = _holdsTreasure && PlayedLevel::instance();
    gameField()->delFruit(this, won);
    if (won) {
        constexpr double BOSS_HEALTH_SHARE = 0.05;
        GoalFlights::countSpecial(JEWEL, BOSS_HEALTH_SHARE);
        raiseTreasure();
    }
}

void Jewel::raiseTreasure() {
    _points = GoalFlights::notePoints();
    if (const Ref<Texture> star = jewelTexture("Star"))
        animationLayer()->add(_smoke = ParticleList::smoke(star));
    _treasure = make<JewelWonAnimation>(OnComplete([this] { flyTreasure(); }, this));
    showAtCenter(animationLayer(), _treasure);
    levelState<TreasurePause>().begin();
}

void Jewel::flyTreasure() {
    unHighlight();
    GoalFlights::scoreSpecial(JEWEL);
    _points = nullptr;

    const Point goal = goalPoint();
    const auto land = [this, goal] {
        Flourish::show("YellowSplash", goal);
        removeTreasure();
    };
    const double rightness = x() / ((FIELD_MAX_SIZE - 1) * CELL_WIDTH);
    tween(_treasure, SHORTEST_FLIGHT_SECONDS + (LONGEST_FLIGHT_SECONDS - SHORTEST_FLIGHT_SECONDS) * rightness)
        ->to("x", goal.x)
        ->to("y", goal.y)
        ->to("rotation", 2 * PI)
        ->onDone(land)
        ->owner(this);
    if (_smoke)
        _smoke->follow(_treasure);
    levelState<TreasurePause>().end(); // last, since the turn goes on inside this call
}

/// In board pixels. A boss without a weapon for treasures has them thrown at its panel.
Point Jewel::goalPoint() const {
    LevelScreen& screen = *PlayedLevel::instance()->panel();
    if (!PlayedLevel::instance()->isBossGame())
        return animationLayer()->toLocal(screen.getCoordOfCondition(JEWEL));
    const DisplayObject* weapon = GoalFlights::bossSlot(JEWEL);
    const DisplayObject* target = weapon ? weapon : screen.panelBoss();
    return target ? target->boundsIn(animationLayer()).center() : center();
}

void Jewel::removeTreasure() {
    discard(_treasure);
    discard(_smoke);
}

} // namespace game
