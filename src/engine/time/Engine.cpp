/*
 * Switches the stage's motion on and off, makes the root object and measures engine frames.
 * createRoot() and loseContext() finish their work through after(0), tied to the engine, so their
 * callers get control back first. The loop calls fixFrameTime() in each engine frame before it
 * reads frameTime().
 */
#include "engine/time/Engine.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/time/Clock.h"
#include "engine/time/Config.h"
#include "engine/time/detail/Loop.h"

#include <algorithm>

namespace eng {
namespace {

/// Seconds. After a hitch, things go on from where they were instead of jumping.
constexpr double LONGEST_FRAME_TIME = 0.1;

} // namespace

Engine::Engine() = default;
Engine::~Engine() = default;

void Engine::createRoot(std::function<Ref<DisplayObject>()> factory, std::function<void(DisplayObject*)> onCreated) {
    const auto create = [this, factory = std::move(factory), onCreated = std::move(onCreated)] {
        const Ref<DisplayObject> root = factory();
        if (!root)
            return logWarning("createRoot: the factory made no object");
        _root = root;
        _ready = true;
        stage().addAt(root, 0);
        if (onCreated)
            guarded([&] { onCreated(root); });
        emit(CONTEXT_CREATED);
        start();
    };
    after(0, create, this);
}

void Engine::loseContext() {
    // The flag drops at once and its old value travels with the lambda. If two losses come before
    // the first restore, they carry true and false, and the "or" below keeps the true.
    const auto restore = [this, wasReady = std::exchange(_ready, false)] {
        _ready = _ready || wasReady;
        emit(CONTEXT_CREATED);
        if (frameHooks().restoreTextures)
            frameHooks().restoreTextures();
    };
    if (frameHooks().emptyTextures)
        frameHooks().emptyTextures();
    after(0, restore, this);
}

void Engine::start() {
    if (!std::exchange(_running, true))
        _justStarted = true;
}

void Engine::stop() {
    if (!std::exchange(_running, false))
        return;
    if (Input* queue = runStateIfMade<Input>())
        queue->interruptTouches();
}

double Engine::frameRate() const {
    return loop().frameRate();
}

void Engine::setFrameRate(double rate) {
    loop().setFrameRate(rate);
}

std::int64_t Engine::frameCount() const {
    return loop().frameCount();
}

void Engine::fixFrameTime(double nowMs) {
    // The exchange stands first so that the flag is cleared in simulated time too. The first frame
    // after a start counts as 1 / rate, which leaves out the stopped stretch; later, a real gap of
    // 250 ms counts as 0.1 s.
    const bool exact = std::exchange(_justStarted, false) || simulated();
    _frameTime = exact ? 1 / frameRate() : std::min((nowMs - _lastFrameMs) / 1000, LONGEST_FRAME_TIME);
    _lastFrameMs = nowMs;
}

Engine& engine() {
    return runState<Engine>();
}

} // namespace eng
