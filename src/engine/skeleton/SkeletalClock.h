#pragma once

#include "engine/base/Object.h"

#include <vector>

namespace eng {

class Armature;

/// Moves the armatures on it once in every engine frame, on the stage or not, and holds them until they are removed or
/// disposed. One that is added while the clock moves waits for the next frame.
class SkeletalClock {
public:
    SkeletalClock();
    ~SkeletalClock();

    /// Adding twice counts once.
    void add(Armature* armature);
    void remove(Armature* armature);
    bool contains(const Armature* armature) const;
    size_t count() const { return _armatures.size() - _gaps; }

    /// The loop calls it with the frame time, tests with any. A negative time, which stands for "as much as has
    /// passed", moves nothing: the loop sees to that.
    void advance(double seconds);

private:
    void closeGaps();

    std::vector<Ref<Armature>> _armatures; ///< none where one was removed
    size_t _gaps = 0;
    int _advancing = 0;
};

SkeletalClock& skeletalClock();

} // namespace eng
