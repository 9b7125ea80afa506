#include "match3/specials/supers/red/SuperRedAnimation.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/util/Utils.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/VictoryCondition.h"
#include "match3/specials/supers/SuperEffects.h"
#include "match3/specials/supers/red/RedParticles.h"
#include "match3/specials/supers/red/SuperRedParticle.h"
#include "ui/effects/SafeBlendMode.h"

#include <algorithm>

namespace game {

namespace {

constexpr double GLOW_SCALE = 1.1 * AnimationConstants::SCALE_MAIN, GLOW_TIME = 0.5;
constexpr double AROUND_ANIMATION_DISTANCE = 5, PUSH_TIME = 0.1;
constexpr const char* GLARES[] = {
    "", "Match5RedRed", "Match5redBiege", "Match5RedYellow", "Match5RedGreen", "Match5RedBlue", "Match5RedPurpple"};

/// Of equal counts the earlier goal wins. Without a coloured goal the level draws a type, which may have no colour.
int targetColor(const PlayedLevel& game) {
    const VictoryCondition& goals = *game.victoryCondition();
    if (game.isDominoLevel()) {
        const std::vector<int> colors = goals.colors();
        return !colors.empty() && isColor(colors.front()) ? colors.front() : COLOR_RED;
    }
    std::optional<int> rarest;
    for (const VictoryParam& goal : game.levelParams()->victory) {
        const int type = goal.fruitId;
        if (goals.needID(type) > 0 && isColor(colorFromType(type)) &&
            (!rarest || goals.countID(type) < goals.countID(*rarest)))
            rarest = type;
    }
    return colorFromType(rarest ? *rarest : game.field()->generator().getRandomFruitType(true));
}

bool mayChange(const Fruit& fruit, int color) {
    return fruit.isFruit() && isOneOf(fruit.rank(), RANK_NONE, RANK_TIME) && fruit.fruitType() != color &&
           !fruit.cell()->isShielded() && !fruit.isInClosedArea() &&
           !PlayedLevel::instance()->victoryCondition()->isCondition(fruit.fruitType(), fruit.scoreBonus());
}

void pushNeighbors(Slot slot) {
    for (const Direction way : CLOCKWISE) {
        Fruit* neighbor = FruitField::current()->getFruitAt(slot + way);
        if (!neighbor || neighbor->isOtherRank() || SuperEffects::isPushed(*neighbor))
            continue;
        const auto flash = make<RedLightingParticle>();
        SuperEffects::showBehind(flash, {});
        flash->launch(neighbor->center(), {[shown = flash.get()] { shown->dispose(); }, flash});
        SuperEffects::push(*neighbor, way, AROUND_ANIMATION_DISTANCE, PUSH_TIME);
    }
}

} // namespace

void SuperRedAnimation::made() {
    Sprite::made();
    on(ADDED_TO_STAGE, this, &SuperRedAnimation::begin);
}

void SuperRedAnimation::begin() {
    off(ADDED_TO_STAGE, this, &SuperRedAnimation::begin);
    _minColor = targetColor(*PlayedLevel::instance());
    _availableFruits = FruitField::current()->getAllFruits();
    std::erase_if(_availableFruits, [this](const Fruit* fruit) { return !mayChange(*fruit, _minColor); });
    if (_minColor == COLOR_NONE)
        _minColor = COLOR_RED;

    _shotsLeft = std::min(CELLS_COUNT, static_cast<int>(_availableFruits.size()));
    if (_shotsLeft > 0)
        shoot();
    else
        checkComplete();
}

void SuperRedAnimation::shoot() {
    const Fruit& target = **Utils::arrayRandomPop(_availableFruits);
    if (--_shotsLeft > 0)
        call(
            SHOOT_INTERVAL, [this] { shoot(); }, this);
    ++_flying;
    ++_shown;
    const OnComplete onLanded([this, slot = target.slot()] { changeFruit(slot); }, this);
    const OnComplete onEnded(
        [this] {
            --_shown;
            checkComplete();
        },
        this);
    add(make<SuperRedParticle>(_pos.center(), target.center(), onLanded, onEnded));
    SuperEffects::shake(_pos.center(), SHAKE_POWER);
}

/// The old piece is neither counted nor scored.
void SuperRedAnimation::changeFruit(Slot slot) {
    --_flying;
    FruitField& field = *FruitField::current();
    Fruit* old = field.getFruitAt(slot);
    if (!old) {
        Log::i("changeFruit fruit is null");
        return checkComplete();
    }
    field.delFruit(old);
    const Ref<Fruit> piece = FruitFactory::create(_minColor);
    if (!piece) {
        Log::e("SuperRedAnimation.changeFruit: fruit is null");
        return checkComplete();
    }
    field.addFruit(piece, slot);
    piece->playScale(true);
    addGlow(slot);
    if (SuperRedParticle::hasArt())
        pushNeighbors(slot);
}

void SuperRedAnimation::addGlow(Slot slot) {
    Ref<DisplayObject> halo = SuperEffects::centeredImage(GLARES[_minColor]);
    if (!halo) {
        halo = TesselAssets::createQuadRect(10, 10, 0xFF0000);
        halo->centerPivot();
    }
    halo->setScale(GLOW_SCALE);
    const Ref<Fruit> twin = FruitFactory::create(_minColor);
    twin->setPosition(-HALF_CELL, -HALF_CELL);

    const auto glow = make<Sprite>();
    glow->setBlend(SafeBlendMode::ADD);
    glow->add(halo);
    glow->add(twin);
    SuperEffects::show(glow, slot.center());
    SuperEffects::fadeAway(*glow, GLOW_TIME);
    ++_glowing;
    call(
        GLOW_TIME,
        [this] {
            --_glowing;
            checkComplete();
        },
        this);
}

/// The turn goes on while the last bursts still play.
void SuperRedAnimation::checkComplete() {
    if (_shotsLeft > 0 || _flying > 0 || _glowing > 0)
        return;
    std::exchange(_onComplete, {})();
    if (_shown == 0)
        dispose();
}

} // namespace game
