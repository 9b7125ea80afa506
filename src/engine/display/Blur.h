#pragma once

#include "engine/display/Filter.h"

namespace eng {

/// Smears the picture. The widths count pixels of the computed picture, at least 1.
class Blur : public Filter {
public:
    explicit Blur(double blurX = 1, double blurY = 1) : Blur(Kind::Blur, blurX, blurY) {}

    bool setProp(std::string_view name, const Value& value) override;
    Value getProp(std::string_view name) const override;

    double blurX() const { return _blurX; }
    double blurY() const { return _blurY; }
    void setBlurX(double blur) { change(_blurX, blur); }
    void setBlurY(double blur) { change(_blurY, blur); }

protected:
    Blur(Kind kind, double blurX, double blurY);

private:
    double _blurX = 1;
    double _blurY = 1;
};

} // namespace eng
