#include "engine/input/detail/TouchRouter.h"

#include "engine/base/Error.h"
#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/time/Engine.h"

#include <algorithm>
#include <cmath>

namespace eng {
namespace {

constexpr int NO_TOUCH = -1;
/// A mouse moves in finer steps than a finger, and what is made for fingers drops steps of up to this length as jitter.
constexpr double MOUSE_STEP = 10;
/// A finger or a palm that rests slips by up to this length.
constexpr double REST = 30;

bool isStep(const Touch& touch, Point place) {
    const double way = std::max(std::abs(place.x - touch.x), std::abs(place.y - touch.y));
    return way > (touch.id == Input::MOUSE ? MOUSE_STEP : 0);
}

bool isPresent(const DisplayObject& object) {
    return object.onStage() && !object.disposed();
}

bool isLocked(const DisplayObject* object) {
    for (const DisplayObject* link = object; link; link = link->parent())
        if (!link->visible() || !link->touchable() || (link != object && link->touchGroup()))
            return true;
    return false;
}

bool isOnOverlay(const DisplayObject* object) {
    while (object && object != stage().overlay())
        object = object->parent();
    return object != nullptr;
}

bool mayHear(const DisplayObject* object) {
    return engine().running() || isOnOverlay(object);
}

void moveTo(Touch& touch, Point place, TouchPhase phase) {
    touch.x = place.x;
    touch.y = place.y;
    touch.phase = phase;
}

Touch newTouch(int id, Point place, TouchPhase phase) {
    return {id, phase, place.x, place.y, place.x, place.y};
}

} // namespace

void TouchRouter::enqueue(int id, Action action, Point place, DisplayObject* target) {
    if (id == Input::MOUSE || _queue.empty() || _queue.back().id != Input::MOUSE)
        _latestPlace = place; // the mouse goes before its mirrored twin
    const auto last = std::find_if(_queue.rbegin(), _queue.rend(),
                                   [&](const Change& change) { return change.id == id || change.id == NO_TOUCH; });
    if (action == Action::Move && last != _queue.rend() && last->action == Action::Move)
        last->place = place;
    else
        _queue.push_back({id, action, place, target});
    if (action == Action::Release && id == Input::MOUSE)
        _queue.push_back({id, Action::Move, place}); // it hovers there now
}

void TouchRouter::cancelAll() {
    _queue.push_back({NO_TOUCH, Action::Cancel});
}

Point TouchRouter::placeOf(int id) const {
    for (auto change = _queue.rbegin(); change != _queue.rend(); ++change)
        if (change->id == id)
            return change->place;
    for (const Touch& touch : _touches)
        if (touch.id == id && id != Input::MOUSE) // which may be ahead of its touch
            return {touch.x, touch.y};
    return _latestPlace;
}

void TouchRouter::deliverFrame() {
    _changes.swap(_queue); // what a handler queues waits for the next frame
    std::size_t begin = 0;
    do {
        for (; begin < _changes.size() && _changes[begin].action == Action::Cancel; ++begin)
            dropTouches();
        // Before every round, so that a lock that is set on the press stops a release in the same frame.
        findLosses();
        tellLosers();
        _heard.clear();
        const std::size_t end = roundEnd(begin);
        deliverRound(std::span(_changes).subspan(begin, end - begin));
        begin = end;
    } while (begin < _changes.size());
    _changes.clear();
}

/// A round holds at most one change of each touch.
std::size_t TouchRouter::roundEnd(std::size_t begin) const {
    for (std::size_t end = begin; end < _changes.size(); ++end)
        for (std::size_t earlier = begin; earlier < end; ++earlier)
            if (_changes[earlier].id == _changes[end].id || _changes[end].action == Action::Cancel)
                return end;
    return _changes.size();
}

void TouchRouter::deliverRound(std::span<const Change> changes) {
    for (const Change& change : changes)
        apply(change);
    noteCompany();
    tellLosers();
    for (const Touch& touch : _touches) {
        if (touch.phase == TouchPhase::Began)
            moveFocus(touch);
        if (touch.phase != TouchPhase::Stationary)
            walk(touch);
    }
    _heard.clear();

    std::erase_if(_touches, [](const Touch& touch) { return touch.phase == TouchPhase::Ended; });
    for (Touch& touch : _touches) {
        touch.phase = TouchPhase::Stationary;
        touch.prevX = touch.x;
        touch.prevY = touch.y;
    }
}

void TouchRouter::apply(const Change& change) {
    const bool mouse = change.id == Input::MOUSE;
    Touch* touch = touchOf(change.id);
    const bool pressed = mouse ? _mousePressed : touch != nullptr;
    if (!pressed) {
        if (change.action == Action::Press)
            press(change);
        else if (change.action == Action::Move && mouse)
            hover(change.place);
    } else if (change.action == Action::Release) {
        moveTo(*touch, change.place, TouchPhase::Ended);
        _mousePressed = _mousePressed && !mouse;
    } else if (isStep(*touch, change.place)) {
        moveTo(*touch, change.place, TouchPhase::Moved);
    }
}

void TouchRouter::press(const Change& change) {
    if (change.id != Input::MOUSE)
        dropRestingMouse();
    Touch touch = newTouch(change.id, change.place, TouchPhase::Began);
    if (Touch* hovering = touchOf(change.id)) {
        touch.chain = std::move(hovering->chain);
        _touches.erase(_touches.begin() + (hovering - _touches.data()));
    }
    _mousePressed = _mousePressed || change.id == Input::MOUSE;
    aim(_touches.emplace_back(std::move(touch)), change.target);
}

/// Beside a finger it would pass for a second one. It is back when it moves.
void TouchRouter::dropRestingMouse() {
    const Touch* mouse = touchOf(Input::MOUSE);
    if (!mouse || _mousePressed || mouse->phase == TouchPhase::Ended)
        return;
    _losers.insert(_losers.end(), mouse->chain.begin(), mouse->chain.end());
    _touches.erase(_touches.begin() + (mouse - _touches.data()));
}

void TouchRouter::hover(Point place) {
    Touch* mouse = touchOf(Input::MOUSE);
    if (!mouse)
        mouse = &_touches.emplace_back(newTouch(Input::MOUSE, place, TouchPhase::Hover));
    else if (place == Point{mouse->x, mouse->y})
        return;
    moveTo(*mouse, place, TouchPhase::Hover);
    aim(*mouse);
}

/// Gives the touch the chain of its target: what lies under it, unless told. Those that drop out of its old chain have
/// lost it.
void TouchRouter::aim(Touch& touch, DisplayObject* target) {
    const std::ptrdiff_t known = std::ssize(_losers);
    _losers.insert(_losers.end(), touch.chain.begin(), touch.chain.end());
    touch.chain.clear();
    touch.target = target ? target : &stage();
    if (!target)
        guarded([&] {
            touch.target = stage().targetAt({touch.x, touch.y}, !engine().running());
        }); // the game has shapes of its own
    for (DisplayObject* link = touch.target; link && mayHear(link); link = link->parent())
        touch.chain.emplace_back(link);
    const auto keepsIt = [&](const DisplayObject* object) { return touch.isOn(object); };
    _losers.erase(std::remove_if(_losers.begin() + known, _losers.end(), keepsIt), _losers.end());
}

/// Who comes to a touch is company, and so are two that are down when either goes a way. Who merely rests beside it is
/// none.
void TouchRouter::noteCompany() {
    if (std::ranges::count(_touches, TouchPhase::Began, &Touch::phase) > 0)
        for (const Touch& touch : _touches)
            _restingAt[touch.id] = {touch.x, touch.y};
    const auto rests = [this](const Touch& touch) {
        return (Point{touch.x, touch.y} - _restingAt[touch.id]).length() <= REST;
    };
    for (Touch& touch : _touches)
        for (const Touch& other : _touches)
            if (&other != &touch && other.phase != TouchPhase::Hover)
                touch.isAlone &= other.phase != TouchPhase::Began && rests(other) && rests(touch);
}

void TouchRouter::walk(const Touch& touch) {
    TouchEvent event(_touches);
    event.target = touch.target;
    for (DisplayObject* object : touch.chain)
        if (!event.stopped() && mayHear(object))
            tell(*object, event);
}

void TouchRouter::tell(DisplayObject& object, TouchEvent& event) {
    if (!isPresent(object) || std::find(_heard.begin(), _heard.end(), &object) != _heard.end())
        return;
    object.keepForTurn();
    _heard.push_back(&object);
    object.deliver(event);
}

void TouchRouter::dropTouches() {
    for (const Touch& touch : std::exchange(_touches, {}))
        _losers.insert(_losers.end(), touch.chain.begin(), touch.chain.end());
    _mousePressed = false;
}

void TouchRouter::findLosses() {
    const bool interrupted = std::exchange(_interrupted, false);
    for (Touch& touch : _touches) {
        std::erase_if(touch.chain, [&](const Ref<DisplayObject>& object) {
            const bool lost = (interrupted && !isOnOverlay(object)) || (isPresent(*object) && isLocked(object));
            if (lost)
                _losers.push_back(object);
            return lost;
        });
    }
}

/// Those below the overlay of a stopped engine hear of it after the next start.
void TouchRouter::tellLosers() {
    std::erase_if(_losers, [this](const Ref<DisplayObject>& object) {
        if (!mayHear(object))
            return false;
        TouchEvent event(_touches);
        event.target = object;
        tell(*object, event);
        return true;
    });
}

void TouchRouter::moveFocus(const Touch& touch) {
    if (stage().focused() && !touch.isOn(stage().focused()))
        stage().focus(nullptr);
}

Touch* TouchRouter::touchOf(int id) {
    const auto found =
        std::find_if(_touches.begin(), _touches.end(), [&](const Touch& touch) { return touch.id == id; });
    return found == _touches.end() ? nullptr : &*found;
}

} // namespace eng
