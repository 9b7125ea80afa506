// What an element shows when it is matched, collected, struck or aimed at.
#include "core/log/Log.h"
#include "core/sound/SoundManager.h"
#include "engine/base/RunState.h"
#include "engine/display/ColorMatrix.h"
#include "engine/display/Glow.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/CollectBulbAnimations.h"
#include "match3/animations/ColorWords.h"
#include "match3/animations/Match3Animation.h"
#include "match3/board/fruit/Fruit.h"
#include "match3/board/fruit/looks/BossSplashAnimation.h"
#include "match3/board/fruit/looks/HotspotAnimationSuper.h"
#include "match3/board/fruit/looks/Match5Animation.h"
#include "match3/board/fruit/looks/MatchLStartAnimation.h"
#include "match3/board/fruit/looks/MatchTFinishAnimation.h"
#include "match3/board/fruit/looks/MatchTStartAnimation.h"
#include "match3/board/fruit/looks/ScaleObjectAnimation.h"

#include "match3/animations/Flourish.h"

namespace game {
namespace {

constexpr Color GOLD = 0xFFCC00, SKY_BLUE = 0x15C1F4;
constexpr double BURST_SCALE = 1.5;
constexpr double JOLT_SCALE = 1.2, JOLT_SECONDS = 0.25;
constexpr double GLOW_IN_SECONDS = 1, GLOW_OUT_SECONDS = 0.5;

/// One glow serves all elements. It is not cached: that would freeze the element, which grows and heats up under it.
struct Highlight {
    Highlight() { glow->setResolution(0.1); }
    Ref<Glow> glow = make<Glow>(GOLD, 1, 0.2, 0.2);
};

/// The caller's callback does not depend on the element, which is mostly gone by then. It ends with the animation.
OnComplete unowned(Fruit::Done onComplete) {
    return {std::move(onComplete), nullptr};
}

/// Clockwise from straight up.
double angleToward(Point from, Point to) {
    // Board y grows downward, so in the same column a larger y gives PI, which points down; equal
    // points give 0.
    if (to.x == from.x)
        return to.y > from.y ? PI : 0;
    // In another column only the side counts and the row is ignored: from (100, 100) to (40, 100)
    // gives 3 * PI / 2, which points left.
    return to.x < from.x ? 3 * PI / 2 : PI / 2;
}

} // namespace

void Fruit::showAtCenter(Sprite* layer, const Ref<Sprite>& animation) const {
    animation->setPosition(center());
    layer->add(animation);
}

void Fruit::playMatch3(Done onComplete, bool force) {
    // The flag is tested first, so this call uses it up whichever condition ends it.
    // playMatchLStart sets it, so that its flash is not followed by the ordinary burst; `force`
    // does not override it.
    if (std::exchange(_skipNextBurst, false) || !visible() || isOtherRank() || !animationLayer())
        return;
    // completeBombTween passes `force`, which leaves the running animations in place under the
    // burst.
    if (!force)
        cleanAnimations();
    const auto burst = make<Match3Animation>(rank(), color());
    if (onComplete) {
        // The burst is captured as a raw pointer: a Ref to it inside its own callback would form a
        // cycle and keep it alive.
        burst->setOnComplete(unowned([flash = burst.get(), onComplete] {
            onComplete();
            flash->dispose();
        }));
    }
    burst->setPosition(center().x, y());
    burst->setScale(BURST_SCALE);
    animationLayer()->add(burst);
}

void Fruit::playShatter() const {
    const bool isBottle = isOneOf(rank(), RANK_NONE, RANK_4H, RANK_4V, RANK_L, RANK_T, RANK_S, RANK_TIME, RANK_STAMP,
                                  RANK_GRADATION2, RANK_GRADATION3);
    if (isBottle && isColor(color()))
        Flourish::show(colorWord(color()) + "Shatter", center());
    else if (isFrog() || isBomb() || isFlower() || isOneOf(fruitType(), BASKET, BEE))
        Flourish::show(colorWord(color(), isFlower() ? COLOR_VIOLET : COLOR_YELLOW) + "Splash", center());
}

void Fruit::playMatch5(Point target, Done onComplete) {
    // The callback is dropped here, whereas playMatchTStart calls it at once when it can show
    // nothing.
    if (isOtherRank() || !animationBackLayer())
        return;
    Log::i("Fruit.playMatch5");
    cleanAnimations();
    // The target is a cell's corner, so half a cell is added to aim at the middle, just as the
    // start is this element's middle.
    const Point goal = target + Point{HALF_CELL, HALF_CELL};
    showAtCenter(animationBackLayer(), make<Match5Animation>(color(), goal, unowned(std::move(onComplete))));
}

void Fruit::playMatchLStart(double angle, Done onComplete) {
    if (isOtherRank() || !animationBackLayer())
        return;
    Log::i("Fruit.playMatchLStart");
    // Set only after the guard, so a piece that shows no flash here still gets its normal burst in
    // playMatch3.
    _skipNextBurst = true;
    cleanAnimations();
    const auto flash = make<MatchLStartAnimation>(color(), 0, unowned(std::move(onComplete)));
    flash->setRotation(angle);
    showAtCenter(animationBackLayer(), flash);
    if (_container) {
        // The whole inner sprite jumps to 1.2 and shrinks back to 1 in a quarter of a second.
        _container->setScale(JOLT_SCALE);
        tween(_container, JOLT_SECONDS)->to("scale", 1)->owner(this);
    }
}

void Fruit::playMatchTStart(std::optional<Point> target, Done onComplete) {
    // With no target or no layer the caller is still told at once, so whatever waits for the
    // animation goes on.
    if (!target || isOtherRank() || !animationBackLayer()) {
        if (onComplete)
            onComplete();
        return;
    }
    Log::i("Fruit.playMatchTStart");
    if (_baseImage) {
        // Only the main picture is jolted: set to 1.2, it is then given the steps 0.9 and 1.0, so
        // it dips below full size before it rests.
        _baseImage->setScale(JOLT_SCALE);
        make<ScaleObjectAnimation>(_baseImage, std::vector{0.9, 1.0}, std::vector{JOLT_SECONDS, JOLT_SECONDS});
    }
    // Both points are top-left corners, so the half cells cancel out and need not be added.
    const double angle = angleToward(position(), *target);
    showAtCenter(animationBackLayer(), make<MatchTStartAnimation>(color(), angle, unowned(std::move(onComplete))));
    SoundManager::playSound(MSound::GET_SPEC);
}

void Fruit::playMatchTFinish() {
    if (animationBackLayer()) {
        Log::i("Fruit.playMatchTFinish");
        const auto blast = make<MatchTFinishAnimation>(color());
        blast->setBlend(Blend::Screen);
        showAtCenter(animationBackLayer(), blast);
    }
    // Outside the check, so the sound is heard even when there is no layer for the blast.
    SoundManager::playSound(MSound::USE_T_BOMB);
}

void Fruit::playSuperFinishAnimation() {
    // Both branches end in dispose(): after the finishing animation if there is an inner sprite to
    // show it in, otherwise immediately.
    if (_container)
        startSuperIdle(HotspotAnimationSuper::STATE_FINISH, [this] { dispose(); });
    else
        dispose();
}

void Fruit::playMatchCollect(Point target, Collected onComplete) {
    if (!animationLayer())
        return;
    cleanAnimations();
    const OnComplete landed = unowned(collectCallback(std::move(onComplete)));
    showAtCenter(animationLayer(), make<CollectBulbAnimations>(fruitType(), color(), target, landed));
}

Fruit::Done Fruit::collectCallback(Collected onComplete) {
    // Holding a Ref keeps the element alive until the flight lands, even if the board has let go
    // of it. The callback is emptied before it runs, so a second call does nothing, and the goal
    // type is read on landing, not at the start.
    return [self = Ref<Fruit>(this), onComplete = std::move(onComplete)]() mutable {
        if (const Collected once = std::exchange(onComplete, {}))
            once(self, self->flyFruitType());
    };
}

void Fruit::addBossSplashAnimation(Done onComplete) {
    constexpr double ART_MARGIN = 1.0 / 12;
    Log::i("add boss splash animation");
    if (!animationLayer())
        return;
    cleanAnimations();
    const auto splash = make<BossSplashAnimation>(unowned(std::move(onComplete)));
    const Point size{splash->width(), splash->height()};
    // Centres the splash on the element, then shifts it up and left by a twelfth of its own size.
    // For a 60-pixel element and a 120-pixel splash that is -30 - 10, so -40 from the element's
    // corner on each axis.
    splash->setPosition(position() + (Point{width(), height()} - size) * 0.5 - size * ART_MARGIN);
    animationLayer()->add(splash);
}

void Fruit::doHighlight() {
    setFilter(runState<Highlight>().glow);
}

void Fruit::unHighlight() {
    // Clears whatever filter the element has, not just the shared glow.
    setFilter(nullptr);
}

void Fruit::playHeatingIdle() {
    // The former glow goes first, so repeated calls do not stack glows.
    discard(_heatingGlow);
    _heatingGlow = addTargetGlow(GOLD, 1.2, 3, 0.7);
    // The silhouette is made from the unturned texture, so a gun's glow has to be turned to match:
    // index 2 gives PI / 2.
    if (_heatingGlow)
        _heatingGlow->setRotation(rotationIndex() * PI / 4);
}

void Fruit::stopHeatingIdle() {
    // The field is emptied before the fade, so a playHeatingIdle during that half second builds a
    // new glow and leaves the fading one to finish.
    const Ref<Sprite> glow = std::exchange(_heatingGlow, nullptr);
    if (!glow)
        return;
    // A fade-in that is still running would otherwise compete with the fade-out for the same
    // alpha.
    scheduler().removeTweens(glow);
    tween(glow, GLOW_OUT_SECONDS)->to("alpha", 0)->onDone([fading = glow.get()] { fading->dispose(); })->owner(glow);
}

void Fruit::playThunderCharge() {
    discard(_thunderGlow);
    _thunderGlow = addTargetGlow(SKY_BLUE, 1.1, 1, 0.5);
}

void Fruit::stopThunderCharge() {
    discard(_thunderGlow);
}

/// A blurred silhouette of the main image in one colour, fading in on top of the element.
Ref<Sprite> Fruit::addTargetGlow(Color color, double scale, double blur, double alpha) {
    // Gives none when nothing is drawn yet; callers must allow for that.
    if (!image() || !_container)
        return nullptr;
    const auto paint = make<ColorMatrix>();
    paint->brightness(1); // first, or it would wash the tint out
    paint->tint(color);
    paint->cache();
    // A second image on the same texture, so the tint does not touch the element's own picture.
    const auto silhouette = make<Image>(image()->texture());
    silhouette->centerPivot();
    silhouette->setFilter(paint);

    const auto glow = make<Sprite>();
    glow->add(silhouette);
    // The glow is a sibling of the inner sprite, not its child, so it takes the position but does
    // not follow its scale tweens.
    glow->setPosition(_container->position());
    glow->setScale(scale);
    // The blur sits on the outer sprite and the tint on the inner image, so the picture is
    // coloured first and the result is then blurred.
    glow->setFilter(make<Blur>(blur, blur));
    glow->setAlpha(0);
    add(glow);
    tween(glow, GLOW_IN_SECONDS)->to("alpha", alpha)->owner(glow);
    return glow;
}

} // namespace game
