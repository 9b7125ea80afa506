/*
 * Interpolates between evenly spaced values. The constructor makes sure that the curve is known
 * and that there is a value, on which the rest relies. at finds the step for a time and how far
 * into it the time is; eased bends that part, while smooth also looks at the neighbouring values.
 */
#include "packer/Track.h"

#include <cmath>
#include <map>
#include <stdexcept>

namespace packer {

Track::Track(const std::string& curve, std::vector<double> values) : _values(std::move(values)) {
    static const std::map<std::string, Curve> CURVES = {{"linear", Curve::Linear},   {"easeIn", Curve::EaseIn},
                                                        {"easeOut", Curve::EaseOut}, {"easeInOut", Curve::EaseInOut},
                                                        {"smooth", Curve::Smooth},   {"hold", Curve::Hold}};
    if (!CURVES.contains(curve))
        throw std::runtime_error("there is no curve " + curve);
    if (_values.empty())
        throw std::runtime_error("a curve without values");
    _curve = CURVES.at(curve);
}

double Track::at(double time) const {
    // Hold gives each value an equal share of the time: of 4 values, 0.5 picks index 2.
    if (_curve == Curve::Hold || _values.size() == 1)
        return _values.at(std::size_t(time * double(_values.size())));
    // n values have n - 1 steps between them: with 5 values, 0.6 gives 2.4, which is step 2 and
    // part 0.4.
    const double steps = time * double(_values.size() - 1);
    const auto step = std::size_t(steps);
    const double part = steps - double(step), from = _values.at(step), to = _values.at(step + 1);
    return _curve == Curve::Smooth ? smooth(step, part) : from + (to - from) * eased(part);
}

double Track::eased(double part) const {
    switch (_curve) {
    case Curve::EaseIn: return std::pow(part, 3);
    case Curve::EaseOut: return 1 - std::pow(1 - part, 3);
    // The halves meet at 0.5, where both give 0.5.
    case Curve::EaseInOut: return part < 0.5 ? 4 * std::pow(part, 3) : 1 - 4 * std::pow(1 - part, 3);
    default: return part;
    }
}

// A Catmull-Rom spline. Values that end as they begin are a loop, which is smooth at its seam too.
double Track::smooth(std::size_t step, double part) const {
    const bool loop = _values.front() == _values.back();
    const double a = _values[step], b = _values[step + 1];
    // In a loop the last value repeats the first, so the neighbour beyond the seam is one further
    // in. Without a loop the end value stands in.
    const double before = step > 0 ? _values[step - 1] : loop ? _values[_values.size() - 2] : a;
    const double after = step + 2 < _values.size() ? _values[step + 2] : loop ? _values[1] : b;
    const double square = 2 * before - 5 * a + 4 * b - after, cube = 3 * (a - b) + after - before;
    return a + part * (b - before + part * (square + part * cube)) / 2;
}

} // namespace packer
