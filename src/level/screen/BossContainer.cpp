#include "level/screen/BossContainer.h"

#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/specials/boss/BossAnimation.h"
#include "match3/turn/FruitGame.h"
#include "ui/effects/PivotPoint.h"

namespace game {

namespace {

constexpr double LANDSCAPE_X = -80;
constexpr const char* KIND_NAMES[] = {AnimationConstants::TYPE_IDLE_BOSS, AnimationConstants::TYPE_DAMAGE_BOSS,
                                      AnimationConstants::TYPE_ATTACK_BOSS};

const char* getAnimationByType(BossContainer::Kind kind) {
    if (kind == BossContainer::TYPE_IDLE_BOSS)
        return BossAnimation::idleState(100 - FruitGame::instance()->countPercent());
    return kind == BossContainer::TYPE_ATTACK_BOSS ? BossAnimation::ATTACK_STATE : BossAnimation::DAMAGE_STATE;
}

} // namespace

BossContainer::BossContainer(DisplayObject* node, DisplayObject* picture)
    : BaseControl(node), _picture(picture), _pictureScale(picture->scaleY()) {
    const Rect area = picture->boundsIn(picture);
    PivotPoint::setToPoint(picture, {area.center().x, area.bottom()});
}

BossContainer::~BossContainer() = default;

void BossContainer::initialize() {
    getParent()->add(_inner);
    reset();
}

bool BossContainer::setAnimation(Kind kind, std::function<void()> onDone) {
    Log::add("Boss container set animation ", KIND_NAMES[kind], onDone != nullptr);
    if (ended() || kind == _currentAnimationType)
        return false;
    show(kind, std::move(onDone));
    return true;
}

void BossContainer::show(Kind kind, std::function<void()> onDone) {
    _currentAnimationType = kind;
    _inner->removeAll(true);
    _inner->add(_animation = make<BossAnimation>(getAnimationByType(kind), OnComplete(std::move(onDone), _inner)));
    if (DimensionManager::isPortrait())
        return pose(kind);
    _inner->setX(LANDSCAPE_X);
    getParent()->setClip(Rect{_inner->x(), 0, _inner->width(), _inner->height()});
}

void BossContainer::pose(Kind kind) {
    scheduler().removeTweens(_picture);
    if (kind == TYPE_DAMAGE_BOSS) {
        lean(0.07, "easeOut", 0.84, 0.24)->next(lean(0.6, "easeOutElastic", 1, 0));
    } else if (kind == TYPE_ATTACK_BOSS) {
        Tween* fling = lean(0.12, "easeIn", 0.97, -0.2);
        lean(0.3, "easeOut", 0.9, 0.06)->next(lean(0.45, "easeInOut", 1.1, 0.14)->next(fling));
    } else {
        lean(0.3, "easeOut", 1, 0)->next(lean(1.3, "easeInOut", 1.04, -0.025)->repeat(0)->reverse());
    }
}

/// On its feet. What it gains in height it loses in width.
Tween* BossContainer::lean(double seconds, std::string_view curve, double height, double angle) {
    return tween(_picture, seconds, curve)
        ->to("scaleY", _pictureScale * height)
        ->to("scaleX", _pictureScale / height)
        ->to("rotation", angle)
        ->owner(this);
}

} // namespace game
