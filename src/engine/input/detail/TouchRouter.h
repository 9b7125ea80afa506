#pragma once

#include "engine/input/TouchEvent.h"

#include <map>
#include <vector>

namespace eng {

/// Cuts the pointer input of a frame into rounds, keeps the touches with their chains, and delivers "touch".
class TouchRouter {
public:
    enum class Action {
        Press,
        Move, ///< of the mouse without a pressed button, too
        Release,
        Cancel, ///< of all touches
    };

    /// A press may be put on one object and its ancestors, whatever lies above it there.
    void enqueue(int id, Action action, Point place, DisplayObject* target = nullptr);
    /// All touches are lost, after what is queued so far: their releases will never come.
    void cancelAll();
    /// Where the pointer is after all that is queued.
    Point placeOf(int id) const;
    Point latestPlace() const { return _latestPlace; }

    void deliverFrame();
    /// All but the overlay lose their touches.
    void interrupt() { _interrupted = true; }

private:
    struct Change {
        int id;
        Action action;
        Point place;
        Ref<DisplayObject> target;
    };

    std::size_t roundEnd(std::size_t begin) const;
    void deliverRound(std::span<const Change> changes);
    void apply(const Change& change);
    void press(const Change& change);
    void dropRestingMouse();
    void hover(Point place);
    void aim(Touch& touch, DisplayObject* target = nullptr);
    void noteCompany();
    void walk(const Touch& touch);
    void tell(DisplayObject& object, TouchEvent& event);

    void dropTouches();
    void findLosses();
    void tellLosers();
    void moveFocus(const Touch& touch);
    Touch* touchOf(int id);

    std::vector<Change> _queue;
    std::vector<Change> _changes;            ///< of the frame that is being delivered
    std::vector<Touch> _touches;             ///< in the order in which they began
    std::vector<DisplayObject*> _heard;      ///< in this round
    std::vector<Ref<DisplayObject>> _losers; ///< have lost a touch and are yet to hear of it
    std::map<int, Point> _restingAt;         ///< each touch, when the latest one began
    Point _latestPlace;
    bool _mousePressed = false;
    bool _interrupted = false;
};

} // namespace eng
