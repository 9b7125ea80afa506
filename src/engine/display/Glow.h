#pragma once

#include "engine/base/Geometry.h"
#include "engine/display/Blur.h"
#include "engine/graphics/Color.h"

namespace eng {

/// A coloured halo behind the object: the alpha of its outline, blurred, × strength, capped at 1, × alpha.
class Glow : public Blur {
public:
    explicit Glow(Color color = 0, double alpha = 1, double blurX = 1, double blurY = 1, double strength = 1);

    bool setProp(std::string_view name, const Value& value) override;
    Value getProp(std::string_view name) const override;

    Color color() const { return _color; }
    double alpha() const { return _alpha; }
    double strength() const { return _strength; }
    void setColor(Color color);
    void setAlpha(double alpha) { change(_alpha, alpha); }
    void setStrength(double strength) { change(_strength, strength); }

    /// How far the halo is moved away from the object.
    virtual Point offset() const { return {}; }

private:
    Color _color;
    double _alpha = 1;
    double _strength = 1;
};

} // namespace eng
