#pragma once

#include <string>
#include <vector>

namespace packer {

/// One property of a moving group: values that are spread evenly over a sequence, and the curve between them.
class Track {
public:
    /// Stays at one value.
    explicit Track(double value) : Track("hold", {value}) {}
    /// The curves are "linear", "easeIn", "easeOut", "easeInOut", "smooth" and "hold". Throws on any other.
    Track(const std::string& curve, std::vector<double> values);

    /// The value at `time`, which runs from 0 to just below 1.
    double at(double time) const;

private:
    enum class Curve { Linear, EaseIn, EaseOut, EaseInOut, Smooth, Hold };

    double eased(double part) const;
    double smooth(std::size_t step, double part) const;

    Curve _curve;
    std::vector<double> _values;
};

} // namespace packer
