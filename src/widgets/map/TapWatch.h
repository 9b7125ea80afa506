#pragma once

#include "core/Prelude.h"
#include "engine/input/TouchEvent.h"

#include <cmath>
#include <optional>

namespace game {

/// Tells a tap on something that stands on a map, or in a list, from a drag or a pinch that began there.
class TapWatch {
public:
    static constexpr double MAX_DRAG_DIST = 30; ///< along either axis

    /// Takes each event's touch on the object, or none. True when that ends a tap.
    bool follow(const Touch* touch) {
        const std::optional<Point> start = std::exchange(_start, std::nullopt);
        if (!touch || !touch->isAlone)
            return false;
        const bool isNear =
            start && std::abs(touch->x - start->x) <= MAX_DRAG_DIST && std::abs(touch->y - start->y) <= MAX_DRAG_DIST;
        if (touch->phase == TouchPhase::Began)
            _start = Point{touch->x, touch->y};
        else if (touch->phase == TouchPhase::Moved && isNear)
            _start = start;
        return touch->phase == TouchPhase::Ended && start;
    }

private:
    std::optional<Point> _start;
};

} // namespace game
