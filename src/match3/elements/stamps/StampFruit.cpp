/*
 * Draws a plain piece with a stamp on it and, when it is collected, sends a separate stamp
 * animation to the goal. The piece's own collect callback is handed to that flight, so what
 * follows waits for the stamp.
 */
#include "match3/elements/stamps/StampFruit.h"

#include "core/sound/SoundManager.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/BoardArt.h"
#include "match3/elements/stamps/CollectStampAnimation.h"

namespace game {

Ref<Image> StampFruit::getStampIcon() {
    const Ref<Image> icon = findImage("Stamp");
    if (icon)
        icon->setScale(AnimationConstants::SCALE_MAIN);
    return icon;
}

/// Nothing is ever laid over the mark: a stamped piece has no idle animation, counter or badge.
void StampFruit::draw() {
    Fruit::draw();
    if (const Ref<Image> mark = _baseImage ? getStampIcon() : nullptr) {
        addCentered(*mark);
        // Set after addCentered(), so that the badge offset is the position that remains.
        mark->setPosition(badgeOffset(color()));
    }
}

void StampFruit::playMatchCollect(Point target, Collected onComplete) {
    if (!animationLayer())
        return;
    cleanAnimations();
    const OnComplete landed(collectCallback(std::move(onComplete)), nullptr);
    showAtCenter(animationLayer(), make<CollectStampAnimation>(target, landed));
    SoundManager::playSound(MSound::STAMP_REMOVE);
}

} // namespace game
