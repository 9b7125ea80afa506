#pragma once

#include "engine/input/TouchEvent.h"
#include "robot/monkey/Diary.h"
#include "robot/monkey/Wares.h"

namespace game {

/// Follows the fingers and the mouse, and tells a tap from what is none.
///
/// What scrolls with a finger, as lists and maps do, may answer only a tap: the finger has not gone far, lifts on what
/// it has pressed, and does not press again what has just come there. On a map it must also be alone, and touch no
/// button of the HUD. Everything else may be left and come back to before the finger is lifted.
class Fingers {
public:
    /// After all others have heard that event. Returns the prices that were tapped, and writes down what has answered
    /// although it was not. `run` is the present one.
    std::vector<Wares::Offer> follow(const TouchEvent& event, Object& run, Diary& diary);

private:
    /// What changes at once when a touch does anything.
    struct Scene {
        bool operator==(const Scene&) const = default;

        const void* dialog = nullptr;
        bool isClosing = false;
        bool isLeaving = false; ///< for another screen
        bool canPress = false;  ///< the same again
    };

    struct Press {
        Point place;
        double atMs = 0;
        double way = 0; ///< the furthest that the finger has gone
        Scrolling ground = Scrolling::None;
        bool isCovered = false;      ///< by a locked button, which is seen all the same
        bool isSecondHalf = false;   ///< of a double tap, on something else than the first
        std::optional<Scene> before; ///< anybody has heard of the finger's lift
        std::optional<Wares::Offer> offer;
        Weak<DisplayObject> target;
        Token watch = 0; ///< on that
    };

    /// The last touch that has done something.
    struct Deed {
        Point place;
        double pressedAtMs = -1000;
        const void* target = nullptr; ///< none when it was a purchase: another one needs another tap
    };

    static Scene sceneAround(const DisplayObject* pressed);
    void press(const Touch& touch, Object& run);
    /// Whether it was a tap.
    bool lift(const Press& press, const Touch& touch, Diary& diary);

    std::map<int, Press> _pressed; ///< by finger
    Deed _last;
};

} // namespace game
