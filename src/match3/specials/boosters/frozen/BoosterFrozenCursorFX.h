#pragma once

#include "core/Prelude.h"
#include "engine/display/DisplayObject.h"

namespace game {

/// Sheds snowflakes from behind the frozen arrow's cursor. They spin, rise and melt away by themselves.
class BoosterFrozenCursorFX {
public:
    void init(DisplayObject* cursor) { _cursor = cursor; }
    /// One flake, near where the cursor is now. None without a cursor.
    void generate();
    void destroy() { _cursor = nullptr; }

private:
    Weak<DisplayObject> _cursor;
};

} // namespace game
