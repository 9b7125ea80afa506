#include "match3/elements/puzzle/PuzzleAnimation.h"

#include "assets/TesselAtlas.h"
#include "engine/base/Random.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "match3/animations/ColorWords.h"
#include "match3/elements/puzzle/PuzzlePetalAnimation.h"

namespace game {
namespace {

constexpr double HIGHLIGHT_PAUSE_MS = 10'000;
constexpr const char* BODIES[] = {"AnimMosaicBottle", "AnimMosaicButterfly", "AnimMosaicFlower"};
constexpr ColorWords PETAL_WORDS = {"Red", "Beige", "Yellow", "Green", "Blue", "Purple"};

std::string bodyOf(int view) {
    if (view == PuzzleAnimation::VIEW_RANDOM)
        return BODIES[toInt32(effectRandom() * std::size(BODIES))];
    const bool known = view >= PuzzleAnimation::VIEW_BOTTLE && view <= PuzzleAnimation::VIEW_FLOWER;
    return known ? BODIES[view - PuzzleAnimation::VIEW_BOTTLE] : "";
}

} // namespace

PuzzleAnimation::PuzzleAnimation(int view)
    : ArmatureAnimation(TesselAtlas::ATLAS_PUZZLE, TesselAtlas::ATLAS_PUZZLE, bodyOf(view)) {}

void PuzzleAnimation::play() {
    if (_state != HIDE)
        playSomeState(HIGHLIGHT);
}

void PuzzleAnimation::hide(OnComplete onComplete) {
    _onComplete = std::move(onComplete);
    playSomeState(HIDE);
}

Ref<PuzzlePetalAnimation> PuzzleAnimation::addPetal(Sprite& container, int color, double rotation) {
    const auto petal = make<PuzzlePetalAnimation>("Anim" + colorWord(color, COLOR_RED, PETAL_WORDS) + "Petal");
    petal->play();
    petal->setRotation(rotation);
    container.add(petal);
    return petal;
}

void PuzzleAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->centerPivot();
}

void PuzzleAnimation::onAnimationComplete() {
    const auto glint = [this] { play(); };
    if (_state == HIGHLIGHT && armature)
        after(HIGHLIGHT_PAUSE_MS, glint, this);
    std::exchange(_onComplete, {})();
}

} // namespace game
