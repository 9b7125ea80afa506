#include "match3/specials/supers/purple/TaskSuperFruitPurple.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/util/Utils.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/LevelState.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "match3/specials/supers/SuperEffects.h"
#include "match3/specials/supers/purple/Purple5Action.h"
#include "match3/specials/supers/purple/Purple5AddLightings.h"
#include "match3/specials/supers/purple/Purple5Start.h"

#include <algorithm>

namespace game {

namespace {

// From the top-left corner of a piece to the origin of the art.
constexpr Point FLASH_OFFSET{CELL_WIDTH, CELL_WIDTH};
constexpr Point COMET_OFFSET{0.5 * CELL_WIDTH, 1.2 * CELL_WIDTH};

struct WaitingSupers {
    std::vector<Fruit*> list;
};

template <class T>
bool holds(const std::vector<T>& list, const T& item) {
    return std::find(list.begin(), list.end(), item) != list.end();
}

std::vector<Fruit*> targetsOf(const FruitField& field, int color) {
    std::vector<Fruit*> pieces = field.getFruitsByColor(color);
    std::erase_if(pieces, [](const Fruit* piece) { return piece->isSpirit() || piece->isInClosedArea(); });
    return pieces;
}

void showSplash(const Fruit& target) {
    constexpr double SIZE = 1.5, STARS_START_SIZE = 0.2;
    constexpr double GROW_TIME = 0.5, FADE_DELAY = 0.2, FADE_TIME = 0.1;

    const auto lightning = make<Purple5AddLightings>();
    lightning->setScale(SIZE);
    SuperEffects::showBehind(lightning, target.center());
    if (const Ref<DisplayObject> stars = SuperEffects::centeredImage("Purpple5AddStars")) {
        stars->setScale(STARS_START_SIZE);
        SuperEffects::show(stars, target.center());
        tween(stars, GROW_TIME, "easeOut")->to("scale", SIZE)->owner(stars);
        SuperEffects::fadeAway(*stars, FADE_TIME, "easeOut")->delay(FADE_DELAY);
    }
    SuperEffects::shake(target.position(), TaskSuperFruitPurple::SHAKE_POWER);
}

} // namespace

void TaskSuperFruitPurple::agregate(Fruit* super) {
    std::vector<Fruit*>& waiting = levelState<WaitingSupers>().list;
    if (super && !super->getRemoveTasks().empty() && !holds(waiting, super))
        waiting.push_back(super);
}

void TaskSuperFruitPurple::addTasks() {
    _group = std::exchange(levelState<WaitingSupers>().list, {});
    for (Fruit* super : _group)
        super->deleteRemoveTasks();
    Log::i("#### TaskSuperFruitPurple.addTasks ####");
    // The group is empty when another violet task got in between and has acted for this super, too.
    if (!_group.empty())
        taskManager()->addUrgentTask(_guard = make<TaskDelay>(BASE_DELAY_MS), priority() + 2);
}

void TaskSuperFruitPurple::startAnim() {
    OnComplete onFirstFlash([self = Ref<TaskSuperFruitPurple>(this)] { self->strike(); }, levelOwner());
    for (const Fruit* super : _group)
        SuperEffects::show(make<Purple5Start>(std::exchange(onFirstFlash, {})), super->position() + FLASH_OFFSET);
    SoundManager::playSound(MSound::USE_PURPLE);
}

void TaskSuperFruitPurple::strike() {
    for (Fruit* target : chooseTargets()) {
        if (target->cell()->isShielded())
            continue;
        if (_upgrade)
            later(++_cometsInFlight * THROW_COMET_INTERVAL, [this, target] { throwComet(target); });
        else
            remove(*target);
    }
    if (_cometsInFlight == 0)
        close();
}

std::vector<Fruit*> TaskSuperFruitPurple::chooseTargets() {
    std::vector<Fruit*> targets;
    for (size_t i = 0; i < _group.size(); ++i) {
        const int color = chooseColor();
        Log::i(concat("Purple add color: ", COLOR_NAMES[color]));
        if (color == COLOR_NONE)
            continue;
        _colors.push_back(color);
        for (Fruit* piece : targetsOf(*field(), color))
            targets.push_back(piece);
    }
    return targets;
}

/// Best is a colour whose gradations count for a goal, next one that no goal needs; both are upgraded.
int TaskSuperFruitPurple::chooseColor() {
    const VictoryCondition& goals = *game()->victoryCondition();
    const std::vector<int> candidates = candidateColors();
    for (const bool forGoal : {true, false}) {
        for (const int color : candidates) {
            const bool fits = forGoal ? goals.isConditionForGradation(color) : !goals.hasConditionInColor(color);
            if (fits && !targetsOf(*field(), color).empty()) {
                _upgrade = true;
                return color;
            }
        }
    }
    return candidates.empty() ? COLOR_NONE : candidates.back();
}

std::vector<int> TaskSuperFruitPurple::candidateColors() const {
    const std::vector<int> spared = game()->isDominoLevel() ? game()->victoryCondition()->colors() : std::vector<int>();
    std::vector<int> colors;
    for (const Fruit* fruit : field()->getAllFruits()) {
        const int color = fruit->color();
        if (isColor(color) && !holds(colors, color) && !holds(_colors, color) && !holds(spared, color))
            colors.push_back(color);
    }
    Utils::shuffleArray(colors);
    return colors;
}

void TaskSuperFruitPurple::throwComet(Fruit* target) {
    const OnComplete onEnd([self = Ref<TaskSuperFruitPurple>(this), target] { self->onCometEnd(*target); },
                           levelOwner());
    SuperEffects::show(make<Purple5Action>(onEnd), target->position() + COMET_OFFSET);
}

void TaskSuperFruitPurple::onCometEnd(Fruit& target) {
    if (target.slot()) {
        showSplash(target);
        if (!game()->isDominoLevel())
            target.addBonusCounter(1);
        remove(target);
    }
    if (--_cometsInFlight == 0)
        close();
}

void TaskSuperFruitPurple::remove(Fruit& target) {
    target.playScale();
    taskManager()->addUrgentTask(make<TaskRemoveOne>(&target, Shape::None, FRUIT_VIOLET_S), priority() + 1);
}

void TaskSuperFruitPurple::close() {
    taskManager()->addUrgentTask(make<TaskDelay>(END_DELAY_MS), priority() + 2);
    _guard->terminate();
}

} // namespace game
