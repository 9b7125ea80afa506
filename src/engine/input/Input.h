#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "engine/input/KeyEvent.h"

#include <memory>
#include <set>
#include <vector>

namespace eng {

class Dispatcher;
class TouchRouter;
class Wheel;

/// The queue of touches and keys. The window feeds it, and tests do the same; the next frame delivers.
/// Positions are in stage coordinates.
class Input {
public:
    static constexpr int MOUSE = 0;
    static constexpr int FINGER = 1;

    Input();
    ~Input();

    // Fingers, and the mouse with its button pressed.
    void down(int id, double x, double y);
    void move(int id, double x, double y);
    void up(int id, double x, double y);
    /// Lifts it where it is.
    void up(int id);
    /// The mouse without a pressed button.
    void hover(double x, double y);
    /// The mouse wheel, or a page key: drags what scrolls under that place by so many pixels.
    void scroll(Point place, Point way);
    /// Ctrl is held: a press of the mouse then yields a second touch, mirrored at the stage's centre.
    void setPinching(bool pinching) { _pinching = pinching; }

    // Whole gestures of one finger.
    void tap(double x, double y);
    /// Presses in the next frame, moves evenly in the frames that follow, and lifts with the last move.
    void drag(Point from, Point to, double seconds);

    // Keys.
    void keyDown(Key code, std::string text = "", bool repeat = false);
    void keyUp(Key code);
    /// Down and up.
    void key(Key code, std::string text = "");
    /// While there is one, it alone hears the keys, and Back ends nothing: for alerts.
    void captureKeys(Dispatcher* receiver);

    /// From the next round on, the touches that are under way are lost to all but the overlay.
    void interruptTouches();
    /// All touches are lost, after what is queued so far.
    void cancelTouches();

    /// Where the mouse or a finger was last seen.
    Point pointer() const;

private:
    friend class Loop;

    struct Drag {
        Point from;
        Point to;
        int frames;
        int frame;
    };

    void deliverFrame();
    void deliverKey(KeyEvent& event);
    void continueDrag();

    std::unique_ptr<TouchRouter> _touches;
    std::unique_ptr<Wheel> _wheel;
    std::set<int> _pressed; ///< fingers, and the mouse
    std::vector<KeyEvent> _keys;
    std::vector<Drag> _drags; ///< one after another
    Weak<Dispatcher> _keyCaptor;
    bool _pinching = false;
    bool _mirroring = false; ///< the mouse's present press has a twin
};

Input& input();

} // namespace eng
