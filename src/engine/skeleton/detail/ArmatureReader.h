#pragma once

#include "engine/formats/Value.h"
#include "engine/skeleton/detail/ArmatureData.h"

namespace eng {

/// One entry of a skeleton document's "armatures". Throws `FormatError` when it is malformed.
ArmatureData readArmature(const Value& entry, double frameRate);

} // namespace eng
