/*
 * Works out how an armature stands from a movement and a moment in it. Setting the moment only
 * marks the pose stale, and the first reading after that runs `refresh()`. This starts from the
 * rest numbers, overwrites those that have a track, blends in the pose being faded from, and
 * multiplies the bone matrices from parent to child.
 */
#include "engine/skeleton/detail/Pose.h"

#include "engine/tween/SchedulerItem.h"

#include <algorithm>
#include <cmath>

namespace eng {
namespace {

/// `reached` is the frame with the tolerance by which a key frame counts as reached.
double valueAt(const Track& track, double frame, double reached, bool interpolate) {
    // Relies on the track having at least one key frame, in the order of their frames.
    const KeyFrame* key = track.keys.data();
    const KeyFrame* const last = key + track.keys.size() - 1;
    while (key != last && key[1].frame <= reached)
        ++key;
    // Before the first key frame its value holds, after the last one that one's. A key frame
    // reached only through the tolerance gives its exact value, not a negative progress. Past this
    // line the next key frame lies later than this one, so the division below is never by zero.
    if (key == last || frame <= key->frame || !key->curve || !interpolate)
        return key->value;
    const KeyFrame& next = key[1];
    // From 0 at frame 10 to 100 at frame 20, frame 15 gives 50 on a linear curve.
    return key->value + (next.value - key->value) * key->curve((frame - key->frame) / (next.frame - key->frame));
}

} // namespace

void Pose::begin(const Movement& movement) {
    _fadingFrom.clear();
    // The first movement has nothing to fade from: it is measured and centred right after its start.
    if (_movement && movement.fadeInTime > 0) {
        refresh();
        _fadingFrom = _numbers;
    }
    // Only the address is kept, so the movement must live as long as the pose uses it.
    _movement = &movement;
    moveTo(0, 0);
}

void Pose::setInterpolate(bool interpolate) {
    _interpolate = interpolate;
    _stale = true;
}

const Matrix& Pose::bone(int bone) {
    if (_stale)
        refresh();
    return _bones[size_t(bone)];
}

// Points at the slot's five numbers inside `_numbers`; read them before the pose is set again.
const double* Pose::slotNumbers(int slot) {
    if (_stale)
        refresh();
    return _numbers.data() + _rig->data().slotNumbers(slot);
}

// A number outside the list, such as −1, hides the slot, and so does a picture whose texture the
// atlas lacks.
const Rig::Picture* Pose::picture(int slot) {
    const double index = slotNumbers(slot)[SLOT_PICTURE];
    const std::vector<Rig::Picture>& pictures = _rig->pictures(slot);
    if (index < 0 || index >= double(pictures.size()))
        return nullptr;
    const Rig::Picture& picture = pictures[static_cast<size_t>(index)];
    return picture.texture ? &picture : nullptr;
}

Color Pose::color(int slot) {
    const double* numbers = slotNumbers(slot);
    // Curves may overshoot, and without the clamp a channel would spill into its neighbour's bits.
    // Adding 0.5 rounds: 127.5 becomes 128.
    const auto channel = [&](int which) { return static_cast<Color>(std::clamp(numbers[which], 0.0, 255.0) + 0.5); };
    return channel(SLOT_RED) << 16 | channel(SLOT_GREEN) << 8 | channel(SLOT_BLUE);
}

void Pose::refresh() {
    _stale = false;
    const ArmatureData& data = _rig->data();
    // Starting from rest brings back the numbers that an earlier movement changed and this one
    // does not.
    _numbers = data.rest;
    if (_movement) {
        const double frame = _time * data.frameRate;
        const double reached = (_time + TIME_EPSILON) * data.frameRate;
        for (const Track& track : _movement->tracks)
            _numbers[size_t(track.number)] = valueAt(track, frame, reached, _interpolate);
        // A movement that is shorter than its fade still ends on its own last pose.
        const double fadeTime = std::min(_movement->fadeInTime, _movement->frames / data.frameRate);
        // As the age is not negative, this also keeps `fadeTime` above zero for the division.
        if (!_fadingFrom.empty() && _age + TIME_EPSILON < fadeTime)
            fade(_age / fadeTime);
    }

    _bones.resize(data.bones.size());
    // Parents stand before their children, so the parent's matrix is already new when it is used.
    for (size_t bone = 0; bone < _bones.size(); ++bone) {
        const double* n = _numbers.data() + data.boneNumbers(int(bone));
        const Matrix own = Matrix::placement(n[BONE_X], n[BONE_Y], n[BONE_ROTATION], n[BONE_SCALE_X], n[BONE_SCALE_Y]);
        const int parent = data.bones[bone].parent;
        _bones[bone] = parent < 0 ? own : _bones[size_t(parent)] * own;
    }
}

/// Pictures change at once, and a bone turns the short way round.
void Pose::fade(double share) {
    const size_t firstOfSlots = size_t(_rig->data().slotNumbers(0));
    for (size_t number = 0; number < _numbers.size(); ++number) {
        // The first channel of a bone and of a slot have the same number, so the remainder alone
        // cannot tell x from a picture.
        const bool isOfBone = number < firstOfSlots;
        if (!isOfBone && number % CHANNELS == SLOT_PICTURE)
            continue;
        double way = _numbers[number] - _fadingFrom[number];
        // From 170° to −170° the plain difference is −340°; the remainder makes it 20°.
        if (isOfBone && number % CHANNELS == BONE_ROTATION)
            way = std::remainder(way, 2 * PI);
        // The numbers already hold the new pose, so the part not yet covered is taken back: from 0
        // to 10 at a share of 0.25 gives 10 − 10 * 0.75 = 2.5.
        _numbers[number] -= way * (1 - share);
    }
}

} // namespace eng
