#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <functional>
#include <optional>

namespace game {

/// Moves and zooms the main map under the screen, and keeps it inside its limits. A place here is where the map's
/// pivot lies on the screen, in whole pixels; the pivot is the map's origin, except during a pinch.
class MapCamera : public Object {
public:
    static constexpr int SMOOTH_FACTOR = 5;
    static constexpr double REST_MS = 500;

    struct Move {
        bool now = false;                 ///< else it glides
        bool preserveHelperPoint = false; ///< the place that it leaves is not remembered
        int shift = 0;                    ///< a glide covers this part of the way left each frame; 0 is SMOOTH_FACTOR
    };

    /// What the map adds to a move.
    struct Reports {
        std::function<void()> onMoveOrdered;
        std::function<void()> onArrived;
        std::function<void(Point middle)> onRest; ///< REST_MS after the last order, with the point under the middle
    };

    /// Takes the zoom that the player left the map with into `screenState().mapScale`.
    static void restoreScale();

    /// The map owns the camera.
    MapCamera(Sprite& map, Reports reports);

    // Its limits. Until there is an extent the map stays at the origin.
    void setExtent(const Rect& extent) { _extent = extent; }
    void updateScrollLimits();
    bool isAtTop() const { return _target.y == _max.y; }

    // Moving.
    void mapGo(Point target, Move how);
    /// To the place that the last move remembered.
    void goBack(bool now);
    /// Where it is, or is gliding to.
    Point target() const { return _target; }
    bool isDragging() const { return _isDragging; }

    // Zooming.
    double scale() const { return _map.scale(); }
    /// Not stored; the place is brought inside the new limits by the next move.
    void setScale(double scale);
    /// To the least, which is stored.
    void setMinScale();
    /// One step of two fingers about a point of the stage. One that would leave the limits is dropped.
    void pinch(double ratio, Point middle);
    /// Stores the zoom, and gives the map its origin back as pivot.
    void touchEnded();

    bool isLoaded = false;  ///< every move is refused until it is set
    bool mapFreeze = false; ///< and while this is

private:
    Point pivot() const { return {_map.pivotX(), _map.pivotY()}; }
    void glide();
    void stopGliding();
    void rest() const;
    void storeScale() const;

    Sprite& _map;
    Reports _reports;
    std::optional<Rect> _extent;
    Point _min;
    Point _max;
    Point _target;
    Point _helperPoint;
    int _shiftFactor = SMOOTH_FACTOR;
    int _restTimer = 0;
    bool _isDragging = false;
    bool _isPinching = false;
};

} // namespace game
