#pragma once

#include "widgets/map/TapWatch.h"

namespace game {

class FirstMapFace;
class MapLevel;

/// From a tap on a level of the main map to the start of that level.
class LevelTaps : public Object {
public:
    /// The map owns this.
    explicit LevelTaps(FirstMapFace& map) : _map(map) {}

    void listenTo(MapLevel& button);
    /// Opens its start dialog. The very first level has none, and starts at once.
    void showLevelInfo(int level);

private:
    void onTouch(MapLevel& button, TouchEvent& event);
    void onLevelClicked(int level);

    FirstMapFace& _map;
    TapWatch _tap;
};

} // namespace game
