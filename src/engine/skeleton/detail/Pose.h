#pragma once

#include "engine/skeleton/detail/Rig.h"

namespace eng {

/// How one armature stands. Setting it only notes the moment; the numbers are worked out when somebody reads them, and
/// an armature that nobody looks at never has any.
class Pose {
public:
    explicit Pose(std::shared_ptr<const Rig> rig) : _rig(std::move(rig)) {}

    const Rig& rig() const { return *_rig; }

    // Setting.
    /// Call it before the first moment of a movement: it will fade in from how the armature stands now.
    void begin(const Movement& movement);
    /// `time` counts in the present pass, `age` since the beginning.
    void moveTo(double time, double age) {
        _time = time;
        _age = age;
        _stale = true;
    }
    bool interpolate() const { return _interpolate; }
    void setInterpolate(bool interpolate);

    // Reading.
    /// From the bone's coordinates to the armature's.
    const Matrix& bone(int bone);
    const Matrix& slotBone(int slot) { return bone(_rig->data().slots[size_t(slot)].bone); }
    /// None when the slot shows none.
    const Rig::Picture* picture(int slot);
    double alpha(int slot) { return slotNumbers(slot)[SLOT_ALPHA]; }
    Color color(int slot);

private:
    const double* slotNumbers(int slot);
    void refresh();
    void fade(double share);

    std::shared_ptr<const Rig> _rig;
    const Movement* _movement = nullptr; ///< none: at rest
    double _time = 0;
    double _age = 0;
    bool _interpolate = true;
    bool _stale = true;
    std::vector<double> _numbers;
    std::vector<double> _fadingFrom;
    std::vector<Matrix> _bones;
};

} // namespace eng
