#include "match3/animations/BoardLayers.h"

#include "engine/base/RunState.h"

namespace game {

namespace {

struct CurrentLayer {
    Weak<Sprite> animations;
};

} // namespace

Sprite* BoardLayers::currentAnimationLayer() {
    const CurrentLayer* current = runStateIfMade<CurrentLayer>();
    return current ? current->animations.get() : nullptr;
}

void BoardLayers::createLayers(Sprite& board) {
    for (Ref<Sprite>& layer : _layers) {
        layer = make<Sprite>();
        board.add(layer);
    }
    backRect()->setTouchable(false);
    runState<CurrentLayer>().animations = animationLayer();
}

void BoardLayers::retireLayers() {
    if (currentAnimationLayer() == animationLayer())
        runState<CurrentLayer>().animations = nullptr;
}

} // namespace game
