#include "level/screen/BossContainer.h"

#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/boss/BossAnimation.h"
#include "match3/turn/FruitGame.h"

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

BossContainer::BossContainer(DisplayObject* node) : BaseControl(node) {}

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
        return;
    _inner->setX(LANDSCAPE_X);
    getParent()->setClip(Rect{_inner->x(), 0, _inner->width(), _inner->height()});
}

} // namespace game
