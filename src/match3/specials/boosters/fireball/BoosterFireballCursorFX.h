#pragma once

#include "core/Prelude.h"
#include "engine/display/DisplayObject.h"

namespace game {

/// A trail of small flames that rise from behind the fireball's cursor. Every aim has one, and none starts it.
class BoosterFireballCursorFX : public Object {
public:
    void attachTo(DisplayObject* object) { _followed = object; }

    // The flames that are in the air burn out, whatever becomes of the trail.
    void start();
    void stop();
    void destroy();

private:
    void emitFlame();

    Weak<DisplayObject> _followed;
    int _timer = 0;
};

} // namespace game
