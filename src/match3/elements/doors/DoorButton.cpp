#include "match3/elements/doors/DoorButton.h"

#include "core/log/Log.h"
#include "core/sound/SoundManager.h"
#include "core/text/FontManager.h"
#include "engine/display/Glow.h"
#include "engine/text/TextField.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/BoardArt.h"
#include "match3/board/FruitField.h"
#include "match3/board/covers/CellDoorEffect.h"
#include "match3/board/covers/MagicExplosionAnimation.h"
#include "match3/board/fruit/ElementSettings.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/elements/doors/DoorButtonAnimation.h"
#include "match3/elements/doors/MagicSpiralSequense.h"
#include "match3/elements/doors/TaskCloseDoors.h"
#include "match3/elements/doors/TaskOpenDoors.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

#include <algorithm>

namespace game {
namespace {

// Above the turn cycle, below every cascade.
constexpr int DOOR_PRIORITY = 2, FALL_PRIORITY = 1;

// Seconds from the arrival of an opener's first star.
constexpr double PRESS_DELAY = 0.2, SPIRAL_DELAY = 0.5, BURST_DELAY = 1.25;

constexpr double COUNTER_BOX = 0.6 * CELL_WIDTH, COUNTER_FONT_SIZE = 60;
constexpr Color COUNTER_RIM = 0x2A1438;

bool countsDown(int initiatorType) {
    return isOneOf(rankFromType(initiatorType), RANK_4H, RANK_4V, RANK_T, RANK_L) ||
           isOneOf(initiatorType, FRUIT_BLUE_S, FRUIT_WHITE_S, FRUIT_GREEN_S, FRUIT_YELLOW_S, FRUIT_S_S);
}

void showAt(Sprite& layer, const Ref<Sprite>& animation, Point place) {
    animation->setPosition(place);
    layer.add(animation);
}

} // namespace

DoorButton::DoorButton(int type, const Value& config)
    : Fruit(type, COLOR_NONE), _leftRight(isSwitcher() || config["state1"].truthy()),
      _topBottom(isSwitcher() || config["state2"].truthy() || !_leftRight) {
    readStages(config);
    enterStage(0);
}

DoorButton::~DoorButton() = default;

void DoorButton::readStages(const Value& config) {
    for (const auto& [color, counter] : ElementSettings::countsByColor(config))
        _stages.push_back({color, counter});
    if (_stages.empty())
        for (const int color : ElementSettings::levelColors())
            _stages.push_back({color, DEFAULT_COUNTER});
}

void DoorButton::enterStage(size_t stage) {
    _stage = stage;
    _color = _stages[stage].color;
    _counter = _stages[stage].counter;
}

void DoorButton::draw() {
    createContainer();
    // The still picture only lends its outline to the glow of an aiming booster.
    if ((_baseImage = findImage(DoorButtonAnimation::pictureName(_color)))) {
        _baseImage->setVisible(false);
        addCentered(*_baseImage);
    }
    _container->add(_skin = make<DoorButtonAnimation>(_color));
    _counterText = make<TextField>(COUNTER_BOX, COUNTER_BOX, std::to_string(_counter), FontManager::defaultFont(),
                                   COUNTER_FONT_SIZE, WHITE);
    _counterText->setAutoScale(true);
    // The dark rim keeps the number readable on the beige and the yellow button.
    _counterText->setFilters({make<Glow>(COLORS[_color], 1, 3, 3, 20), make<Glow>(COUNTER_RIM, 1, 4, 4, 20)});
    addCentered(*_counterText);
}

void DoorButton::damage(const Hit& hit) {
    if (isOneOf(hit.boosterId, BOOSTER_FIREBALL, BOOSTER_FROZEN, BOOSTER_LIGHTING) || hit.initiatorType == GUN)
        setCounter(0);
    else if (countsDown(hit.initiatorType))
        setCounter(_counter - 1);
}

void DoorButton::burnNear(const NearHit& hit) {
    if (hit.orthogonal && hit.boosterId != BOOSTER_LIGHTING && colorFromType(hit.sourceType) == _color &&
        gameField()->canSwapThroughDoor(slot(), hit.sourceSlot) && !isInClosedArea())
        setCounter(_counter - 1);
}

/// A counter that has run out stays at 0 until the next colour comes, so one colour cannot open twice.
void DoorButton::setCounter(int counter) {
    if (_active || _counter == 0)
        return;
    _counter = counter;
    _counterText->setText(std::to_string(_counter));
    SoundManager::playSound(MSound::PUT_BUTTON);
    Log::i("Play sound put_button");
    if (_counter > 0)
        return _skin->playPress1();

    _active = true;
    TaskManager& tasks = *PlayedLevel::instance()->taskManager();
    if (isSwitcher())
        tasks.addTask(make<TaskCloseDoors>(_previousColor, *this), DOOR_PRIORITY);
    else
        tasks.addTask(make<TaskOpenDoors>(*this), DOOR_PRIORITY);
}

void DoorButton::activateDoors(Callback<> onDone) {
    const DoorCommand command{
        .button = slot(), .color = _color, .leftRight = _leftRight, .topBottom = _topBottom, .onCollected = onDone};
    gameField()->setDoorsState(command);
    PlayedLevel::instance()->taskManager()->addTask(make<TaskFall>(), FALL_PRIORITY);

    const std::vector<Cell*> cells = gameField()->getAllCells();
    const auto sendsStars = [&](const Cell* cell) { return cell->isDoor() && cell->doorEffect()->answers(command); };
    if (std::none_of(cells.begin(), cells.end(), sendsStars))
        onDone();
}

void DoorButton::checkToDestroy(Callback<> onDone) {
    if (isSwitcher())
        return _skin->playPress2({[this] { switchColor(); }, this});
    _onVanished = std::move(onDone);
    if (!std::exchange(_vanishing, true))
        startVanishing();
}

void DoorButton::switchColor() {
    _previousColor = _color;
    enterStage((_stage + 1) % _stages.size());
    draw();
}

/// A spiral draws in on the pressed button until the magic bursts there. The button holds its cell until then.
void DoorButton::startVanishing() {
    discard(_counterText);
    const auto press = [this] { _skin->playPress2(); };
    const auto swirl = [this] { showAt(*animationBackLayer(), make<MagicSpiralSequense>(_color), center()); };
    const auto burst = [this] { burstAndVanish(); };
    call(PRESS_DELAY, press, this);
    call(SPIRAL_DELAY, swirl, gameField());
    call(BURST_DELAY, burst, gameField());
}

void DoorButton::burstAndVanish() {
    SoundManager::playSound(MSound::CLOUD_DESTROY_3);
    showAt(*animationLayer(), make<MagicExplosionAnimation>(_color), center());
    // The skin has to outlast the button to be seen vanishing.
    if (!disposed()) {
        showAt(*animationBackLayer(), _skin, center());
        _skin->playVanish();
    }
    _wantDie = true;
    std::exchange(_onVanished, {})();
}

} // namespace game
