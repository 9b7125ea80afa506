/*
 * Grows an amulet by gradations and plays the animation for each change. Growth needs a mark set
 * by setLevelUp; a match or a booster sets it, and addGradation then raises the amulet but leaves
 * the mark in place. damage uses the mark up, so an amulet that has just grown outlives that hit,
 * while an unmarked one wants to die. Reaching the third gradation also makes it want to die,
 * which is how it comes to be collected.
 */
#include "match3/elements/amulets/GoldAmulet.h"

#include "core/sound/SoundManager.h"
#include "engine/formats/Numbers.h"
#include "match3/animations/BoardArt.h"
#include "match3/elements/amulets/AmuletIdleAnimation.h"
#include "match3/elements/amulets/AmuletMatchAnimation.h"
#include "match3/elements/amulets/CollectAmuletAnimation.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/VictoryCondition.h"

#include <algorithm>

namespace game {
namespace {

constexpr const char* TEXTURES[GoldAmulet::MAX_GRADATION] = {"AmuletOne", "AmuletTwo", GoldAmulet::TEXTURE_3};
constexpr double BOSS_HEALTH_SHARE = 0.05;
constexpr double BIG_FLASH_SCALE = 1.5;

bool passesAmuletsBy(int initiatorType) {
    return isOneOf(initiatorType, GUN, FRUIT_S_S) ||
           isOneOf(rankFromType(initiatorType), RANK_4H, RANK_4V, RANK_T, RANK_L, RANK_S);
}

} // namespace

// No level may place the third gradation, so the table of kinds knows only the codes of the first two.
GoldAmulet::GoldAmulet(int code)
    : Fruit(std::min(code, AMULET_2), COLOR_AMULET), _gradation(std::clamp(code - AMULET_1 + 1, 1, MAX_GRADATION)) {
    // An amulet created at the third gradation is ready to be collected from the start.
    _wantDie = isMaxGradation();
}

int GoldAmulet::bonusSuperScore() const {
    const PlayedLevel* game = PlayedLevel::instance();
    // A need of 200 gives a bonus of 10; without a level or a victory condition it is 0.
    return game && game->victoryCondition() ? toInt32(game->victoryCondition()->need() * BOSS_HEALTH_SHARE) : 0;
}

void GoldAmulet::addGradation() {
    if (isMaxGradation() || !_levelUp)
        return;
    // The gradation goes up before draw, which picks the picture by it.
    ++_gradation;
    draw();
    playMatch3();
    // This has to follow playMatch3, which clears running animations and would wipe out the idle
    // one.
    playIdle();
    SoundManager::playSound(isMaxGradation() ? MSound::AMULET_TRANSFORM : MSound::AMULET_MATCH);
    if (isMaxGradation())
        _wantDie = true;
}

void GoldAmulet::damage(const Hit& hit) {
    // Such a hit returns before the mark is looked at, so it neither kills the amulet nor uses up
    // its mark.
    if (isMaxGradation() || passesAmuletsBy(hit.initiatorType))
        return;
    // The booster marks and raises the amulet in one go, and the test below then takes the mark
    // away. A first gradation becomes the second and lives on; a second becomes the third, and
    // addGradation makes it want to die.
    if (isOneOf(hit.boosterId, BOOSTER_FIREBALL, BOOSTER_FROZEN, BOOSTER_LIGHTING)) {
        setLevelUp();
        addGradation();
    }
    if (!std::exchange(_levelUp, false))
        _wantDie = true;
}

void GoldAmulet::draw() {
    createContainer();
    if ((_baseImage = findImage(TEXTURES[_gradation - 1]))) {
        _baseImage->setName("amulet");
        addCentered(*_baseImage);
    }
    if (isMaxGradation())
        playIdle();
}

void GoldAmulet::playIdle() {
    cleanAnimations();
    if (!_container)
        return;
    const auto idle = make<AmuletIdleAnimation>(_gradation, OnComplete([this] { cleanAnimations(); }, this));
    // A full-grown amulet plays on the animation layer if there is one, the others inside their
    // own container.
    if (isMaxGradation() && animationLayer())
        showAtCenter(animationLayer(), idle);
    else
        _container->add(idle);
    // The still picture is hidden only if the animation has loaded, so the amulet stays visible
    // without it.
    if (_baseImage)
        _baseImage->setVisible(!idle->isLoaded());
    _animation = idle;
    _state = State::Idle;
}

void GoldAmulet::playHint() {
    cleanAnimations();
    Fruit::playHint();
}

void GoldAmulet::playMatch3(Done onComplete, bool force) {
    if (!animationLayer())
        return;
    // With force the running animation goes on beneath the flash.
    if (!force)
        cleanAnimations();
    const auto flash = make<AmuletMatchAnimation>();
    // The flash stores this callback, so it captures a plain pointer; an owning one would make the
    // flash hold itself. The flash does not remove itself, hence the dispose at the end.
    const auto end = [flash = flash.get(), onComplete = std::move(onComplete)] {
        if (onComplete)
            onComplete();
        flash->dispose();
    };
    flash->setOnComplete(OnComplete(end, flash));
    flash->setPosition(center().x, y());
    flash->setScale(match3NeedBig ? BIG_FLASH_SCALE : 1);
    animationLayer()->add(flash);
}

void GoldAmulet::playMatchCollect(Point target, Collected onComplete) {
    if (!animationLayer())
        return;
    cleanAnimations();
    const OnComplete landed(collectCallback(std::move(onComplete)), nullptr);
    showAtCenter(animationLayer(), make<CollectAmuletAnimation>(target, landed));
}

} // namespace game
