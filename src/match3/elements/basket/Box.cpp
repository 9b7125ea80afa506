/*
 * Counts the matching pieces removed beside a basket and plays each as a dropping fruit.
 * burnNear() raises the count at once, and the picture follows: startAddFruit() queues a
 * TaskBasketAddFruit and changes the number half a drop later. The task reports the landing to
 * destroyBasket(), which does nothing until the basket is full and then queues its removal.
 */
#include "match3/elements/basket/Box.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/util/Utils.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/BoardArt.h"
#include "match3/board/fruit/ElementSettings.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/elements/basket/BasketCounter.h"
#include "match3/elements/basket/BasketFruit.h"
#include "match3/elements/basket/TaskBasketAddFruit.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

namespace game {

namespace {

constexpr double LAYERS_Y = 0.2 * CELL_WIDTH; ///< the basket stands low, so that its fruit shows in the cell's middle
constexpr double BADGE_Y = LAYERS_Y + 4;
constexpr double BADGE_SCALE = 1.3;
constexpr double FONT_SHARE = 0.9; ///< of the badge's width before that, so that its colour shows around the number

/// Behind the removals that are under way, and always ahead of the turn cycle.
void queue(Ref<Task> task) {
    // Without a level or its task manager the task is simply dropped.
    if (TaskManager* tasks = PlayedLevel::instance() ? PlayedLevel::instance()->taskManager() : nullptr)
        tasks->addTask(std::move(task), std::max(1, tasks->maxPriority()));
}

} // namespace

Box::Box(const Value& config) : Fruit(BASKET, COLOR_NONE) {
    // The map is sorted by its keys, so {4: 5, 2: 3} gives colour 2 and target 3.
    if (const std::map<int, int> targets = ElementSettings::countsByColor(config); !targets.empty()) {
        _color = targets.begin()->first;
        _targetCount = targets.begin()->second;
    } else {
        std::vector<int> colors = ElementSettings::levelColors();
        _color = *Utils::arrayRandomPop(colors);
    }
}

Box::~Box() = default;

void Box::burnNear(const NearHit& hit) {
    // The test for a full basket keeps the count from passing the target while the last fruit is
    // still in the air.
    if (!hit.orthogonal || colorFromType(hit.sourceType) != color() || isFull())
        return;
    ++_currentCount;
    startAddFruit();
}

void Box::startAddFruit() {
    parent()->add(this); // the fruit drops in front of the pieces above
    Log::add("Box.startAddFruit", slot().index(), _currentCount, _targetCount);
    // isFull() is read after the count went up: with a target of 3, the first two fruits pass
    // false and the third passes true, which makes its task wait for the landing.
    queue(make<TaskBasketAddFruit>(_fruits, isFull(), Callback<>([this] { destroyBasket(); }, this), slot()));

    // Reads the count when it runs, 0.35 seconds later. After two quick hits both changes may
    // therefore show the later number.
    const auto showCount = [this] {
        _counter->updateCount(_currentCount);
        _counter->startAnimation();
    };
    call(BasketFruit::DELAY_ADD_FRUIT / 2, showCount, this);
}

void Box::destroyBasket() {
    // As the count runs ahead of the picture, more than one landing can find the basket full.
    // _wantDie lets only the first of them queue a removal.
    if (_wantDie || !isFull() || !slot())
        return;
    SoundManager::playSound(MSound::BASKET_DONE);
    _wantDie = true;
    queue(make<TaskRemoveOne>(this));
}

void Box::draw() {
    createContainer();
    // The order of adding sets the depth: the fruits lie between the bottom and the basket's own
    // icon, and the badge comes in front.
    addBasketPicture(findImage("box_bottom"));
    // The two offsets cancel out, so a resting fruit lies at height 0 of the container although
    // the basket stands lower.
    _fruits = make<BasketFruit>(color(), -LAYERS_Y);
    _fruits->setY(LAYERS_Y);
    _container->add(_fruits);
    addBasketPicture(getStaticIcon(BASKET));
    drawBadge();
}

void Box::addBasketPicture(const Ref<Image>& picture) {
    if (!picture)
        return;
    addCentered(*picture);
    picture->setWidth(CELL_WIDTH);
    picture->setHeight(CELL_WIDTH);
    picture->setY(LAYERS_Y);
}

void Box::drawBadge() {
    double width = HALF_CELL;
    if (const Ref<Image> badge = findImage("square_color_" + getColorName(color()))) {
        addCentered(*badge);
        width = badge->width();
        badge->setScale(BADGE_SCALE);
        badge->setY(BADGE_Y);
    }
    _counter = make<BasketCounter>(_currentCount, _targetCount, width, FONT_SHARE * width);
    _counter->setY(BADGE_Y);
    _container->add(_counter);
}

} // namespace game
