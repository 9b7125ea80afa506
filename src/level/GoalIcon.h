#pragma once

#include "core/Prelude.h"
#include "engine/display/DisplayObject.h"
#include "rules/Shape.h"

namespace game {

/// The picture that stands for a goal; with a shape, `type` is the combination's colour.
Ref<DisplayObject> goalIcon(int type, Shape shape);

} // namespace game
