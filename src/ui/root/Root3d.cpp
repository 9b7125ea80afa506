#include "ui/root/Root3d.h"

#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "engine/display/Stage.h"
#include "engine/time/Engine.h"

namespace game {
namespace {

constexpr double FRAME_RATE = 60;

} // namespace

Root3d& Root3d::instance() {
    return runState<Root3d>();
}

void Root3d::initTessel(std::function<void()> onRootCreated) {
    Log::i(LOG_CH, "::initTessel");
    engine().setFrameRate(FRAME_RATE);
    engine().on(Engine::CONTEXT_CREATED, &instance(), [] {
        Log::w(LOG_CH, "::onContextCreatedHandler - ", "context created");
        engine().start();
    });
    engine().createRoot([] { return Ref<DisplayObject>(&instance()); },
                        [onRootCreated = std::move(onRootCreated)](DisplayObject*) {
                            if (onRootCreated)
                                onRootCreated();
                        });
}

// The layers

Root3d& Root3d::withLayers() {
    if (_gameContainer)
        return *this;
    _gameContainer = make<Sprite>();
    _gameOrMapLayer = make<Sprite>();
    _loaderLayer = make<Sprite>();
    Sprite::addAt(_gameOrMapLayer, 0);
    Sprite::addAt(_gameContainer, 1);
    stage().add(_loaderLayer);
    return *this;
}

Sprite& Root3d::gameOrMapLayer() {
    return *instance().withLayers()._gameOrMapLayer;
}

Sprite& Root3d::gameContainer() {
    return *withLayers()._gameContainer;
}

Sprite& Root3d::loaderLayer() {
    return *instance().withLayers()._loaderLayer;
}

// The children

void Root3d::addAt(Ref<DisplayObject> child, int index) {
    if (child.get() == &gameContainer())
        Sprite::addAt(std::move(child), index);
    else
        gameContainer().addAt(std::move(child), index);
}

void Root3d::remove(DisplayObject* child, bool dispose) {
    if (const int own = indexOf(child); own >= 0)
        Sprite::removeAt(own, dispose);
    else
        gameContainer().remove(child, dispose);
}

void Root3d::removeAt(int index, bool dispose) {
    gameContainer().removeAt(index, dispose);
}

void Root3d::removeRange(int begin, int end, bool dispose) {
    gameContainer().removeRange(begin, end, dispose);
}

} // namespace game
