/*
 * Runs an object through its scales one tween at a time, each tween's end starting the next step.
 */
#include "match3/board/fruit/looks/ScaleObjectAnimation.h"

#include "engine/tween/Scheduler.h"

namespace game {

ScaleObjectAnimation::ScaleObjectAnimation(DisplayObject* object, std::vector<double> scales,
                                           std::vector<double> durations)
    : _object(object), _scales(std::move(scales)), _durations(std::move(durations)) {}

void ScaleObjectAnimation::playStep(size_t step) {
    // The shorter list sets the length: scales {1.2, 1} with durations {0.1} make one step. A lost
    // object also ends the run.
    if (!_object || step >= _scales.size() || step >= _durations.size() || _durations[step] == 0) {
        _object.reset();
        return dispose();
    }
    holdSelf(true);
    tween(_object, _durations[step])
        ->to("scale", _scales[step])
        ->onDone([this, step] { playStep(step + 1); })
        ->owner(this);
}

} // namespace game
