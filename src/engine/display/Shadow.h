#pragma once

#include "engine/display/Glow.h"

namespace eng {

/// A glow that is moved by `distance` at `angle` (radians, clockwise from the right).
class Shadow : public Glow {
public:
    explicit Shadow(double distance = 4, double angle = PI / 4, Color color = 0, double alpha = 1, double blurX = 1,
                    double blurY = 1, double strength = 1);

    bool setProp(std::string_view name, const Value& value) override;
    Value getProp(std::string_view name) const override;

    double distance() const { return _distance; }
    double angle() const { return _angle; }
    void setDistance(double distance) { change(_distance, distance); }
    void setAngle(double angle) { change(_angle, angle); }
    Point offset() const override;

private:
    double _distance = 0;
    double _angle = 0;
};

} // namespace eng
