#pragma once

#include <string_view>

namespace eng {

/// Turns the share of the time that has passed (0 to 1) into the share of the way.
using Curve = double (*)(double);

/// "linear", and "easeIn", "easeOut", "easeInOut", "easeOutIn", each plain or with "Back", "Elastic" or "Bounce".
/// An unknown name is logged and gives the linear curve.
Curve curveNamed(std::string_view name);

} // namespace eng
