#include "match3/specials/supers/biege/TaskSuperBiege.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/base/Error.h"
#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/Flourish.h"
#include "match3/animations/Match3Animation.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/play/LevelState.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/VictoryCondition.h"
#include "match3/screen/LevelScreen.h"
#include "match3/specials/supers/SuperEffects.h"
#include "match3/specials/supers/biege/BiegeBall.h"
#include "match3/specials/supers/biege/BiegeFire.h"
#include "ui/effects/BlinkingObjectEffect.h"

#include <algorithm>

namespace game {

namespace {

constexpr char BURNING_PIECE[] = "superBiege";
constexpr double SHAKE_POWER = 2;
constexpr int AIMED_STAR = 2;
constexpr double FLIGHT_TIME = 0.5, THROW_TIME = 0.25;
constexpr double BLINK_RISE_TIME = 0.1, BLINK_FALL_TIME = 2;
constexpr double BURN_TIME = 1, BURN_TIME_PER_ITEM = 0.15;

Point centerOnBoard(const DisplayObject& object) {
    return object.boundsIn(Fruit::animationLayer()).center();
}

} // namespace

void TaskSuperBiege::startAnim() {
    startDelay(0);
    if (game()->isBossGame())
        shootAtBossItems();
    else
        shootAtProgress();
    if (game()->isGameWin())
        finishShot(); // the score may be recorded before the first ball lands
    Flourish::show("Reward", _pos.center());
    SoundManager::playSound(MSound::USE_BEIGE);
    SuperEffects::shake(_pos.center(), SHAKE_POWER);
}

void TaskSuperBiege::shoot(Point from, Point to, double seconds, std::function<void()> onArrived) {
    const auto arrive = [self = Ref<Task>(this), onArrived = std::move(onArrived)](BiegeBall* ball) {
        ball->dispose();
        onArrived();
    };
    field()->animationLayer()->add(make<BiegeBall>(from, to, BiegeBall::OnArrived(arrive, levelOwner()), seconds));
}

void TaskSuperBiege::shootAtProgress() {
    const DisplayObject* star = game()->panel()->getProgressStarActive(AIMED_STAR);
    const Point target = star ? centerOnBoard(*star) : _pos.center();
    shoot(_pos.center(), target, FLIGHT_TIME, [this, target] {
        SuperEffects::shake(target, SHAKE_POWER);
        Flourish::show("Reward", target);
        if (DisplayObject* fill = game()->panel()->progressFill())
            make<BlinkingObjectEffect>(fill, OnComplete(), BLINK_RISE_TIME, BLINK_FALL_TIME);
        later(BLINK_RISE_TIME, [this] { finishShot(); });
    });
}

void TaskSuperBiege::shootAtBossItems() {
    _blow = OnItsWay::note();
    ++game()->damageToBossByStep;
    LevelScreen& screen = *game()->panel();
    for (int number = 1; number <= std::ssize(game()->levelParams()->victory); ++number) {
        if (const Sprite* item = screen.getBossItemContainer(number))
            shoot(_pos.center(), centerOnBoard(*item), FLIGHT_TIME, [this, number] { burnInItem(number); });
    }
}

void TaskSuperBiege::burnInItem(int number) {
    Sprite* item = game()->panel()->getBossItemContainer(number);
    if (!item)
        return throwFiredItemToBoss(_pos.center());

    const Ref<Fruit> piece = FruitFactory::create(FRUIT_WHITE);
    const auto fire = make<BiegeFire>();
    const Rect tile = item->boundsIn(item);
    const double size = std::min(1.0, tile.width / CELL_WIDTH); // a weapon's tile is smaller than a cell
    fire->centerPivot();
    fire->setPosition(tile.center());
    piece->setScale(size);
    piece->setPosition(tile.center() - Point{HALF_CELL, HALF_CELL} * size);
    piece->setName(BURNING_PIECE);
    const bool taken = item->find(BURNING_PIECE) != nullptr;
    for (Sprite* part : std::initializer_list<Sprite*>{fire, piece}) {
        part->setVisible(!taken);
        item->add(part);
    }
    piece->playScale();

    const double burnTime = BURN_TIME + BURN_TIME_PER_ITEM * number;
    later(burnTime, [this, from = centerOnBoard(*fire)] { throwFiredItemToBoss(from); });
    // The screen outlives a restart of the level, so these two take themselves off it.
    for (Sprite* part : std::initializer_list<Sprite*>{fire, piece})
        call(
            burnTime, [part] { part->dispose(); }, part);
}

void TaskSuperBiege::throwFiredItemToBoss(Point from) {
    LevelScreen& screen = *game()->panel();
    const DisplayObject* boss = screen.bossFigure() ? screen.bossFigure() : screen.panelBoss();
    if (!boss) {
        Log::e("[TaskSuperBiege]::throwFiredItemToBoss - error ", stackTrace());
        return finishShot();
    }
    const Point target = centerOnBoard(*boss);
    shoot(from, target, THROW_TIME, [this, target] { hitBoss(target); });
}

void TaskSuperBiege::hitBoss(Point at) {
    const auto burst = make<Match3Animation>(RANK_NONE, COLOR_WHITE);
    const auto end = [self = Ref<TaskSuperBiege>(this), flash = burst.get()] {
        flash->dispose();
        self->finishShot();
    };
    burst->setOnComplete({end, levelOwner()});
    SuperEffects::show(burst, at);
    game()->panel()->bossDamage();
    SuperEffects::shake(at, SHAKE_POWER);
}

void TaskSuperBiege::finishShot() {
    if (std::exchange(_bonusGiven, true))
        return;
    const int bonus = toInt32(roundHalfUp(BONUS_SHARE * game()->victoryCondition()->need()));
    game()->setBonusSuperScore(game()->bonusSuperScore() + bonus);
    game()->panel()->bossDamage();
    game()->checkVictory();
    _blow = nullptr;
}

} // namespace game
