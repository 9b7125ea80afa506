#pragma once

#include "core/Prelude.h"
#include "engine/input/TouchEvent.h"

namespace game {

class MapCamera;

/// What fingers do to the main map as a whole: one drags it or holds a mine, two zoom it. There is no inertia. What
/// stands on the map hears a touch before this does.
class MapGestures : public Object {
public:
    static constexpr double DRAG_STEP = 10; ///< a longer one makes the touch a drag
    static constexpr double HOVER_MS = 300;

    /// Both outlive it.
    MapGestures(DisplayObject& map, MapCamera& camera) : _map(map), _camera(camera) {}

    void onTouch(TouchEvent& event);

    bool mapIsMoved = false;

private:
    void press(const Touch& touch);
    void drag(const Touch& touch);
    void release();
    void pinch(const Touch& one, const Touch& other);
    void endHover();
    void endPinch();

    DisplayObject& _map;
    MapCamera& _camera;
    int _hoverTimer = 0;
    bool _isHovering = false;
    bool _touch2move = false;
};

} // namespace game
