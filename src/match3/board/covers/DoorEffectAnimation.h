#pragma once

#include "ui/animation/SequenseAnimation.h"

#include <vector>

namespace game {

/// A glowing door line with its star marks. It loops for as long as it exists.
class DoorEffectAnimation : public SequenseAnimation {
public:
    /// `size`: its length in cells.
    explicit DoorEffectAnimation(int color, double size = 1);

    /// Puts the middle of the line there and turns it; the marks stay.
    void placeLine(Point center, double radians);
    /// A star mark, above the line.
    void addPoint(Point place);
    /// In the order of adding.
    const std::vector<Point>& points() const { return _points; }

protected:
    void addToStageHandler() override;

private:
    int _color;
    double _size;
    std::vector<Point> _points;
};

} // namespace game
