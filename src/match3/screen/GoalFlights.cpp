#include "match3/screen/GoalFlights.h"

#include "core/GameConstants.h"
#include "core/log/Log.h"
#include "core/util/Printable.h"
#include "engine/base/Callback.h"
#include "engine/display/Image.h"
#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/Flourish.h"
#include "match3/board/FruitField.h"
#include "match3/board/covers/CellIceEffect.h"
#include "match3/play/LevelState.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/OnItsWay.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/VictoryCondition.h"
#include "match3/screen/LevelScreen.h"
#include "match3/search/Combination.h"
#include "ui/effects/PivotPoint.h"

#include <algorithm>

namespace game::GoalFlights {

namespace {

constexpr double FLIGHT_TIME = 1;
constexpr Point COMBINATION_ICON_OFFSET{-15, -20};

struct InFlight {
    std::vector<Ref<DisplayObject>> flyers;
    Ref<OnItsWay> points; ///< of those
};

PlayedLevel& game() {
    return *PlayedLevel::instance();
}

void land(DisplayObject& flyer, int type) {
    scheduler().removeTweens(&flyer);
    flyer.dispose();
    InFlight& inFlight = levelState<InFlight>();
    std::erase(inFlight.flyers, &flyer);
    const auto* ice = dynamic_cast<CellIceEffect*>(&flyer);
    if (!isCombinationType(type) && (!ice || ice->isMainEffect()))
        scoreSpecial(type);
    if (inFlight.flyers.empty())
        inFlight.points = nullptr;
    game().panel()->updateSprintScore();
    game().victoryCondition()->draw();
}

/// Puts the flyer on the list; the result takes it off again.
Callback<> takeOff(DisplayObject& flyer, int type, std::function<void()> onLanded) {
    InFlight& inFlight = levelState<InFlight>();
    inFlight.flyers.push_back(&flyer);
    if (!inFlight.points)
        inFlight.points = notePoints();
    const auto arrive = [flyer = Ref<DisplayObject>(&flyer), type, onLanded = std::move(onLanded)] {
        land(*flyer, type);
        if (onLanded)
            onLanded();
    };
    return {arrive, levelOwner()};
}

/// The end does not hang on the tween, which whoever disposes the flyer would stop.
void glide(DisplayObject& flyer, Point target, double scale, std::function<void()> onArrived) {
    const Point end = (flyer.parent() ? flyer.parent() : game().field())->toLocal(target);
    tween(&flyer, FLIGHT_TIME, "easeOut")->to("x", end.x)->to("y", end.y)->to("scale", scale)->owner(levelOwner());
    call(FLIGHT_TIME, std::move(onArrived), levelOwner());
    Flourish::showIn(FLIGHT_TIME, "YellowSplash", game().field()->animationLayer()->toLocal(target));
}

Ref<Sprite> combinationIcon(const Fruit& piece, Shape shape) {
    const auto icon = make<Sprite>();
    if (const Ref<Image> image = Combination::getIcon(shape, piece.fruitType()))
        icon->add(image);
    icon->setPosition(piece.position());
    game().field()->animationLayer()->add(icon);
    return icon;
}

} // namespace

int bonusOf(const DisplayObject& element) {
    const auto* fruit = dynamic_cast<const Fruit*>(&element);
    return fruit ? fruit->scoreBonus() : 0;
}

Sprite* bossSlot(int type) {
    LevelScreen& screen = *game().panel();
    const int index = screen.getContainerIndex(type);
    return index < 0 ? nullptr : screen.getBossItemContainer(index + 1);
}

void count(DisplayObject& element, int type, Shape shape) {
    if (game().isDominoLevel() && shape != Shape::None)
        game().panel()->addScoreUnseen(getFruitsCount(shape) * GameConstants::DOMINO_ONE_BOTTLE_SCORE);
    game().victoryCondition()->change(withoutTime(type), 1 + bonusOf(element), shape);
}

void countSpecial(int type, double bossHealthShare) {
    VictoryCondition& goals = *game().victoryCondition();
    if (game().isBossGame()) {
        ++game().damageToBossByStep;
        game().setBonusSuperScore(toInt32(game().bonusSuperScore() + bossHealthShare * goals.need()));
        game().panel()->bossDamage();
    }
    goals.change(type);
    goals.draw();
}

void scoreSpecial(int type) {
    if (game().isDominoLevel())
        game().panel()->setScore(game().panel()->score() + GameConstants::getSpecialFruitScore(type));
}

Ref<OnItsWay> notePoints() {
    return game().isDominoLevel() ? OnItsWay::note() : nullptr;
}

const std::vector<Ref<DisplayObject>>& flying() {
    return levelState<InFlight>().flyers;
}

void launch(DisplayObject& element, int type, Shape shape, Point target, std::function<void()> onLanded) {
    if (std::find(flying().begin(), flying().end(), &element) != flying().end()) {
        Log::i(concat("ScreenGame.addAnim: element ", type, " is flying"));
        return;
    }
    auto* fruit = dynamic_cast<Fruit*>(&element);
    auto* ice = dynamic_cast<CellIceEffect*>(&element);
    const bool domino = game().isDominoLevel();
    const bool bottle = fruit && rankForCollectBulbAnim(type);

    if (ice || (fruit && fruit->hasCollectAnim()) || (bottle && !domino)) {
        element.setAlpha(0);
        const auto arrive = [done = takeOff(element, type, std::move(onLanded))](Sprite*, int) { done(); };
        ice ? ice->playCollect(target, arrive) : fruit->playMatchCollect(target, arrive);
    } else if (domino && rankFromType(type) == RANK_S) {
        game().panel()->updateSprintScore(); // it has its own finish to play
        game().victoryCondition()->draw();
    } else if (bottle && shape != Shape::None) {
        const Ref<Sprite> icon = combinationIcon(*fruit, shape);
        glide(*icon, target + COMBINATION_ICON_OFFSET, FRUIT_FLYING_SCALE, takeOff(*icon, type, std::move(onLanded)));
    } else {
        PivotPoint::center(&element);
        const double scale = fruit ? fruit->collectScale() : FRUIT_FLYING_SCALE;
        glide(element, target, scale, takeOff(element, type, std::move(onLanded)));
    }
}

void launchTime(const Fruit& element, int color, int seconds, Point target) {
    const Ref<Sprite> badge = Fruit::getFullTimeIcon(color, seconds);
    badge->setPosition(element.center());
    game().field()->fruitLayer()->add(badge);
    // No move begins on a clock that has run out, so whatever still brings seconds was played in time.
    glide(*badge, target, badge->scale(), [badge, seconds, onItsWay = OnItsWay::note()] {
        badge->dispose();
        game().loseCondition()->addSeconds(seconds);
    });
}

void launchFrog(Fruit& frog, int jumps, Point corner, std::function<void()> onArrived) {
    if (Sprite* layer = frog.parent()) {
        layer->add(&frog);
        const Point hop = (layer->toLocal(corner) - frog.position()) * (1.0 / jumps);
        for (int jump = 0; jump < jumps; ++jump) {
            const Point end = frog.position() + hop * (jump + 1);
            tween(&frog, HOP_TIME, "easeOut")->delay(jump * HOP_TIME)->to("x", end.x)->to("y", end.y)->owner(&frog);
        }
    }
    call(jumps * HOP_TIME, std::move(onArrived), levelOwner());
}

} // namespace game::GoalFlights
