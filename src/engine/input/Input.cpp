#include "engine/input/Input.h"

#include "engine/base/Log.h"
#include "engine/base/RunState.h"
#include "engine/display/Stage.h"
#include "engine/input/detail/TouchRouter.h"
#include "engine/input/detail/Wheel.h"
#include "engine/time/App.h"
#include "engine/time/Engine.h"
#include "engine/time/detail/Hooks.h"

#include <algorithm>
#include <cmath>

namespace eng {
namespace {

using Action = TouchRouter::Action;

constexpr double LONGEST_DRAG_FRAMES = 1e9;

void enqueue(TouchRouter& touches, int id, Action action, Point place, bool mirrored) {
    if (id < 0 || !std::isfinite(place.x) || !std::isfinite(place.y))
        return logWarning("Input: a touch needs an id from 0 and a place");
    touches.enqueue(id, action, place);
    if (id == Input::MOUSE && mirrored)
        touches.enqueue(Input::FINGER, action, Point{stage().width(), stage().height()} - place);
}

} // namespace

Input::Input() : _touches(std::make_unique<TouchRouter>()), _wheel(std::make_unique<Wheel>(*_touches)) {
    afterDeactivate([this] {
        cancelTouches();
        _wheel->forget();
        _pressed.clear();
        _drags.clear();
        _mirroring = false;
    });
}

Input::~Input() = default;

void Input::down(int id, double x, double y) {
    _wheel->stop();
    _pressed.insert(id);
    if (id == MOUSE)
        _mirroring = _pinching;
    enqueue(*_touches, id, Action::Press, {x, y}, _mirroring);
}

void Input::move(int id, double x, double y) {
    if (id == MOUSE && _wheel->isDragging())
        return _wheel->movePointer({x, y});
    enqueue(*_touches, id, Action::Move, {x, y}, _mirroring);
}

void Input::up(int id, double x, double y) {
    _pressed.erase(id);
    enqueue(*_touches, id, Action::Release, {x, y}, _mirroring);
    if (id == MOUSE)
        _mirroring = false;
}

void Input::up(int id) {
    const Point place = _touches->placeOf(id);
    up(id, place.x, place.y);
}

void Input::hover(double x, double y) {
    move(MOUSE, x, y);
}

void Input::scroll(Point place, Point way) {
    if (_pressed.empty())
        _wheel->turn(place, way);
}

void Input::tap(double x, double y) {
    down(FINGER, x, y);
    up(FINGER, x, y);
}

void Input::drag(Point from, Point to, double seconds) {
    const double frames =
        std::fmin(std::fmax(std::floor(seconds * engine().frameRate() + 0.5), 1), LONGEST_DRAG_FRAMES);
    _drags.push_back({from, to, static_cast<int>(frames), 0});
}

void Input::keyDown(Key code, std::string text, bool repeat) {
    _keys.emplace_back(KeyEvent::KEY_DOWN, code, std::move(text), repeat);
}

void Input::keyUp(Key code) {
    _keys.emplace_back(KeyEvent::KEY_UP, code);
}

void Input::key(Key code, std::string text) {
    keyDown(code, std::move(text));
    keyUp(code);
}

void Input::captureKeys(Dispatcher* receiver) {
    _keyCaptor = receiver;
}

Point Input::pointer() const {
    return _touches->latestPlace();
}

void Input::deliverFrame() {
    for (KeyEvent& event : std::exchange(_keys, {}))
        if (!app().exiting())
            deliverKey(event);
    if (app().exiting())
        return;
    if (!_drags.empty())
        continueDrag();
    _wheel->advance();
    _touches->deliverFrame();
}

void Input::interruptTouches() {
    _touches->interrupt();
}

void Input::cancelTouches() {
    _touches->cancelAll();
}

void Input::deliverKey(KeyEvent& event) {
    if (_keyCaptor) {
        _keyCaptor->dispatch(event);
        return;
    }
    stage().dispatch(event);
    if (DisplayObject* focused = stage().focused(); focused && focused != &stage() && !event.stopped())
        focused->deliver(event);
    if (event.code == Key::Back && event.type == KeyEvent::KEY_DOWN && !event.prevented())
        app().exit();
}

void Input::continueDrag() {
    Drag& drag = _drags.front();
    const Point place = drag.from + (drag.to - drag.from) * (static_cast<double>(drag.frame) / drag.frames);
    if (drag.frame == 0)
        down(FINGER, place.x, place.y);
    else
        move(FINGER, place.x, place.y);
    if (drag.frame++ == drag.frames) {
        up(FINGER);
        _drags.erase(_drags.begin());
    }
}

Input& input() {
    return runState<Input>();
}

} // namespace eng
