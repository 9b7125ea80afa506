/*
 * Finds easing functions by name. One base shape is written out for each family, and templates
 * mirror and join it into the other forms at compile time. A table pairs these forms with a name
 * suffix, and the lookup splits a name into form and suffix.
 */
#include "engine/tween/Curves.h"

#include "engine/base/Geometry.h"
#include "engine/base/Log.h"

#include <cmath>
#include <string>

namespace eng {
namespace {

double linear(double p) {
    return p;
}

double cubicIn(double p) {
    return p * p * p;
}

double backIn(double p) {
    constexpr double OVERSHOOT = 1.70158;
    return p * p * (p + OVERSHOOT * (p - 1));
}

double elasticOut(double p) {
    constexpr double PERIOD = 0.3;
    // The ends are returned exactly: at p = 1 the formula would give about 1.0005.
    if (p == 0 || p == 1)
        return p;
    return std::exp2(-10 * p) * std::sin((p - PERIOD / 4) * 2 * PI / PERIOD) + 1;
}

double bounceOut(double p) {
    struct Hop {
        double end;    ///< in 2.75ths of the time
        double middle; ///< likewise
        double top;
    };
    constexpr double TIME = 2.75;
    constexpr Hop HOPS[] = {{1, 0, 0}, {2, 1.5, 0.75}, {2.5, 2.25, 0.9375}, {TIME, 2.625, 0.984375}};
    for (const Hop& hop : HOPS) {
        // Each hop is a parabola around its middle. For p = 0.5 the second hop applies: q is about
        // -0.045, and 7.5625 * q * q + 0.75 gives about 0.766.
        const double q = p - hop.middle / TIME;
        if (p < hop.end / TIME)
            return TIME * TIME * q * q + hop.top;
    }
    return 1;
}

/// Makes the "Out" form of an "In" form, and the other way round.
template <Curve curve>
double mirrored(double p) {
    return 1 - curve(1 - p);
}

template <Curve first, Curve second>
double joined(double p) {
    // Each half runs a whole curve at double speed and half height: cubicIn first, at p = 0.25,
    // gives 0.125 / 2 = 0.0625.
    return p <= 0.5 ? first(2 * p) / 2 : 0.5 + second(2 * p - 1) / 2;
}

struct Family {
    std::string_view suffix;
    Curve forms[4]; ///< as in FORMS
};

constexpr std::string_view FORMS[] = {"easeIn", "easeOut", "easeInOut", "easeOutIn"};

template <Curve in, Curve out>
constexpr Family family(std::string_view suffix) {
    return {suffix, {in, out, joined<in, out>, joined<out, in>}};
}

constexpr Family FAMILIES[] = {
    family<cubicIn, mirrored<cubicIn>>(""),
    family<backIn, mirrored<backIn>>("Back"),
    family<mirrored<elasticOut>, elasticOut>("Elastic"),
    family<mirrored<bounceOut>, bounceOut>("Bounce"),
};

} // namespace

Curve curveNamed(std::string_view name) {
    if (name == "linear")
        return linear;
    for (const Family& family : FAMILIES) {
        // A fitting suffix is not enough: the rest must equal a form, or the search goes on to the
        // next family.
        if (!name.ends_with(family.suffix))
            continue;
        for (std::size_t form = 0; form < std::size(FORMS); ++form)
            if (name.substr(0, name.size() - family.suffix.size()) == FORMS[form])
                return family.forms[form];
    }
    logWarning("Unknown curve \"" + std::string(name) + "\"");
    return linear;
}

} // namespace eng
