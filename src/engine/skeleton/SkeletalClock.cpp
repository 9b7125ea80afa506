/*
 * Passes the frame time to its armatures. Each one stores its clock and its place in the list, so
 * finding it needs no search. remove leaves a null at that place, and closeGaps takes the nulls
 * out when no advance is running, so handlers may add and remove armatures meanwhile.
 */
#include "engine/skeleton/SkeletalClock.h"

#include "engine/base/Log.h"
#include "engine/base/RunState.h"
#include "engine/skeleton/Armature.h"
#include "engine/time/detail/Hooks.h"

#include <cmath>

namespace eng {

SkeletalClock::SkeletalClock() = default;

SkeletalClock::~SkeletalClock() {
    for (const Ref<Armature>& armature : _armatures) {
        if (armature)
            armature->_clock = nullptr;
    }
}

void SkeletalClock::add(Armature* armature) {
    if (!armature)
        return logWarning("There is no armature to add to the skeletal clock");
    if (contains(armature))
        return;
    // An armature is on one clock at a time.
    if (armature->_clock)
        armature->_clock->remove(armature);
    armature->_clock = this;
    armature->_placeOnClock = _armatures.size();
    _armatures.push_back(armature);
}

void SkeletalClock::remove(Armature* armature) {
    if (!contains(armature))
        return;
    // Needed before the reset below, as an armature can be removed from within its own advance.
    armature->keepForTurn();
    armature->_clock = nullptr;
    _armatures[armature->_placeOnClock].reset();
    ++_gaps;
}

bool SkeletalClock::contains(const Armature* armature) const {
    return armature && armature->_clock == this;
}

void SkeletalClock::advance(double seconds) {
    if (!std::isfinite(seconds))
        return logWarning("The skeletal clock moves only by a finite time");
    if (seconds <= 0)
        return;
    ++_advancing;
    // The end is fixed beforehand, so an armature added by a handler waits for the next call.
    for (size_t place = 0, end = _armatures.size(); place < end; ++place) {
        if (Armature* armature = _armatures[place])
            armature->advance(seconds);
    }
    // Only the outermost advance closes gaps; a nested one would shift places that the outer loop
    // still has to visit.
    if (--_advancing == 0 && _gaps > 0)
        closeGaps();
}

void SkeletalClock::closeGaps() {
    std::erase(_armatures, nullptr);
    // With place 1 removed, the armature at 2 moves to 1 and must know it.
    for (size_t place = 0; place < _armatures.size(); ++place)
        _armatures[place]->_placeOnClock = place;
    _gaps = 0;
}

SkeletalClock& skeletalClock() {
    if (!runStateIfMade<SkeletalClock>())
        frameHooks().advanceSkeletons = [](double seconds) { runState<SkeletalClock>().advance(seconds); };
    return runState<SkeletalClock>();
}

} // namespace eng
