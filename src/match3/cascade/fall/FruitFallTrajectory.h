#pragma once

#include "core/Prelude.h"
#include "engine/base/Geometry.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace game {

class Fruit;

/// One unbroken, accelerating motion of one piece through the cells of a fall.
class FruitFallTrajectory {
public:
    FruitFallTrajectory(Fruit* fruit, int startStep) : _fruit(fruit), _startStep(startStep) {}
    void addWayPoint(Point position) { _wayPoints.push_back(position); }

    /// Moves the piece to where it is at that time. True when it passed a way point. The first call only sets it off.
    bool updateFruitPosition(std::int64_t timeMs);

    Fruit* fruit() const { return _fruit; }
    int startStep() const { return _startStep; }
    /// The step after its last move.
    int lastStep() const { return _startStep + static_cast<int>(_wayPoints.size()); }
    bool isComplete() const { return _passed == _wayPoints.size(); }
    /// Pixels a millisecond.
    double speed() const { return _speed; }
    Point end() const { return _wayPoints.back(); }

private:
    void setOff();

    Fruit* _fruit;
    int _startStep;
    std::vector<Point> _wayPoints;
    std::size_t _passed = 0;
    Point _position;
    double _speed = 0;
    std::optional<std::int64_t> _lastTimeMs;
};

} // namespace game
