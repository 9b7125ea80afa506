/*
 * Manages the top of the tree: its size, the overlay, the focus and the search for a touch's
 * target. The overlay is not in the list of children, so the constructor links and marks it by
 * hand and the destructor undoes both. made() sets the frame hook that passes each frame to the
 * listeners, then opens the screen.
 */
#include "engine/display/Stage.h"

#include "engine/base/Log.h"
#include "engine/base/RunState.h"
#include "engine/display/detail/FrameListeners.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/time/Config.h"
#include "engine/time/detail/Hooks.h"

#include <cmath>

namespace eng {

Stage::Stage() : _overlay(make<Sprite>()), _width(config().stageW), _height(config().stageH) {
    _overlay->_parent = this;
    // With no parent to take the state from, the stage has to mark itself.
    markStage(*this, true, nullptr);
    markStage(*_overlay, true, nullptr);
}

Stage::~Stage() {
    _overlay->_parent = nullptr;
    markStage(*_overlay, false, nullptr);
}

void Stage::made() {
    frameHooks().displayFrame = [](double seconds, Token newest) {
        if (auto* listeners = runStateIfMade<FrameListeners>())
            listeners->raise(stage(), seconds, newest);
    };
    screen().open(_width, _height);
}

void Stage::setSize(double width, double height) {
    // Put as a negation so that NaN fails too; the sum catches infinite sides.
    if (!(width > 0 && height > 0 && std::isfinite(width + height)))
        return logWarning("The stage's sides must be above 0");
    if (width == _width && height == _height)
        return;
    _width = width;
    _height = height;
    emit(RESIZE);
}

Point Stage::pointer() const {
    return input().pointer();
}

void Stage::setCursor(std::string_view cursor) {
    if (cursor != "hand" && cursor != "auto")
        return logWarning("Unknown cursor: " + std::string(cursor));
    _hand = cursor == "hand";
}

void Stage::focus(DisplayObject* object) {
    const Ref<DisplayObject> old = _focused.lock();
    const Ref<DisplayObject> wanted = object;
    if (wanted == old)
        return;
    // Cleared before the event, so a handler of FOCUS_OUT sees no focus and may set its own, which
    // then wins.
    _focused.reset();
    if (old)
        old->emit(FOCUS_OUT);
    // The handler may have taken the focus back.
    if (_focused || !wanted)
        return;
    _focused = wanted;
    wanted->emit(FOCUS_IN);
}

Bitmap Stage::capture() {
    return screen().capture();
}

DisplayObject* Stage::targetAt(Point point, bool overlayOnly) {
    // The overlay lies over everything else, so it is asked first.
    DisplayObject* target = _overlay->hitTest(_overlay->toLocal(point));
    if (!target && !overlayOnly)
        target = hitTest(toLocal(point));
    return target ? target : this;
}

Stage& stage() {
    return runState<Stage>();
}

} // namespace eng
