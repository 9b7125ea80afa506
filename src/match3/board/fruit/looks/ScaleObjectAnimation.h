#pragma once

#include "core/Prelude.h"
#include "engine/display/DisplayObject.h"

#include <vector>

namespace game {

/// Takes an object through a list of scales. It starts when it is made and lives by itself.
class ScaleObjectAnimation : public Object {
public:
    /// One duration in seconds for each scale; a duration of 0 ends the run.
    ScaleObjectAnimation(DisplayObject* object, std::vector<double> scales, std::vector<double> durations);

private:
    void made() override { playStep(0); }
    void playStep(size_t step);

    Ref<DisplayObject> _object;
    std::vector<double> _scales;
    std::vector<double> _durations;
};

} // namespace game
