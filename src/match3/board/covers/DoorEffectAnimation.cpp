#include "match3/board/covers/DoorEffectAnimation.h"

#include "assets/TesselAtlas.h"
#include "core/log/Log.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/BoardArt.h"
#include "match3/board/covers/DoorColorWords.h"

namespace game {

namespace {

constexpr double FPS = AnimationConstants::FPS_MAIN / 1.6;
constexpr double CELLS_PER_FRAME = 2;

} // namespace

DoorEffectAnimation::DoorEffectAnimation(int color, double size)
    : SequenseAnimation(TesselAtlas::FOLDER_DOOR_EFFECTS, "effect_" + doorColorWord(color)), _color(color),
      _size(size) {
    _fps = FPS;
    _repeat = 0;
}

void DoorEffectAnimation::addToStageHandler() {
    SequenseAnimation::addToStageHandler();
    _clip->setScaleX(_size / CELLS_PER_FRAME);
    _clip->centerPivot();
}

void DoorEffectAnimation::placeLine(Point center, double radians) {
    if (!_clip)
        return;
    _clip->setPosition(center);
    _clip->setRotation(radians);
}

void DoorEffectAnimation::addPoint(Point place) {
    _points.push_back(place);
    const Ref<Image> stars = findImage(doorColorWord(_color) + "_stars");
    if (!stars) {
        Log::e("[DoorPoint]::construct - error");
        return;
    }
    stars->centerPivot();
    stars->setPosition(place);
    add(stars);
}

} // namespace game
