#pragma once

#include "core/Prelude.h"
#include "engine/display/Image.h"

namespace game {

struct ScreenShot {
    /// An opaque picture of the object alone, where it lies in its parent; it is the caller who blurs it. A side of 0
    /// is that of the stage. The texture is the caller's to dispose.
    static Ref<Image> getBlurScreenShot(DisplayObject& object, double width = 0, double height = 0, double scale = 1);
};

} // namespace game
