/*
 * Plays the movements of a rig. The clock calls advance, which counts time, and showPose hands
 * that time to the Pose that the slot pictures and the bone handles share. endPasses carries time
 * over the end of a pass and raises the events. A handler may stop, restart or dispose the
 * armature, so _changes tells the code after an event whether to go on.
 */
#include "engine/skeleton/Armature.h"

#include "engine/base/Log.h"
#include "engine/skeleton/SkeletalClock.h"
#include "engine/skeleton/detail/Pose.h"
#include "engine/skeleton/detail/SlotPictures.h"
#include "engine/tween/SchedulerItem.h"

#include <algorithm>

namespace eng {

Armature::Armature(std::shared_ptr<const Rig> rig)
    : _pose(std::make_shared<Pose>(std::move(rig))), _display(make<Sprite>()) {
    if (const int slots = _pose->rig().data().slotCount(); slots > 0)
        _display->add(make<SlotPictures>(_pose, 0, slots));
}

void Armature::dispose() {
    // The clock may hold the last other reference and gives it up in remove.
    const Ref<Armature> alive = this;
    stop();
    if (_clock)
        _clock->remove(this);
    Dispatcher::dispose();
}

const std::string& Armature::name() const {
    return _pose->rig().data().name;
}

void Armature::play() {
    const std::vector<Movement>& movements = _pose->rig().movements();
    // After the end, the name is passed as a copy, because playMovement overwrites _movementName
    // while it uses its argument.
    if (_state == State::Unstarted)
        playMovement(movements.empty() ? std::string_view() : movements.front().name);
    else if (_state == State::Ended)
        playMovement(std::string(_movementName), _times);
    else
        _state = State::Playing;
}

void Armature::playMovement(std::string_view name, int times) {
    const Rig& rig = _pose->rig();
    const int index = indexByName(rig.movements(), name);
    _movement = index < 0 ? nullptr : &rig.movements()[size_t(index)];
    _movementName = name;
    if (_movement)
        _pose->begin(*_movement);
    else
        logWarning("The armature \"" + this->name() + "\" has no movement \"" + _movementName + "\"");

    // 12 frames at 24 a second give 0.5 seconds. An unknown movement counts as one frame, so it
    // still ends and raises its events.
    _duration = (_movement ? _movement->frames : 1) / rig.data().frameRate;
    // A negative number leaves the choice to the data: endless for a looping movement, otherwise
    // one pass.
    _times = times >= 0 ? times : _movement && _movement->loop ? ENDLESS : 1;
    _time = _age = 0;
    _passes = 0;
    _state = State::Playing;
    ++_changes;
    showPose();
    // Raised last, so the handler finds the new state complete and may start another movement.
    emit(START);
}

void Armature::stop() {
    if (_state == State::Playing)
        _state = State::Stopped;
    ++_changes;
}

bool Armature::hasMovement(std::string_view name) const {
    return indexByName(_pose->rig().movements(), name) >= 0;
}

bool Armature::interpolate() const {
    return _pose->interpolate();
}

void Armature::setInterpolate(bool interpolate) {
    _pose->setInterpolate(interpolate);
    showPose();
}

void Armature::advance(double seconds) {
    if (_state != State::Playing)
        return;
    _time += seconds;
    _age += seconds;
    // The tolerance ends a pass that rounding would leave just short of its duration.
    if (_time + TIME_EPSILON >= _duration)
        endPasses();
    else
        showPose();
}

void Armature::endPasses() {
    const Ref<Armature> alive = this;
    // The time of further passes is kept here, so that it is dropped when a handler stops or restarts the armature.
    for (double left = _time; left + TIME_EPSILON >= _duration;) {
        // With a duration of 0.5 and a time of 1.2, left becomes 0.7 and then 0.2: two passes
        // complete and the next one stands at 0.2. In between, _time is 0, since 0.7 is itself
        // longer than a pass.
        left = std::max(0.0, left - _duration);
        const bool isLast = _times != ENDLESS && ++_passes == _times;
        if (isLast)
            _state = State::Ended;
        _time = isLast ? _duration : left + TIME_EPSILON < _duration ? left : 0;
        showPose();
        // The last pass raises COMPLETE but no START, and a handler's change ends the loop at
        // once.
        if (!raise(COMPLETE) || isLast || !raise(START))
            return;
    }
}

void Armature::showPose() {
    // Without a movement the pose stays, but the handles still take it over.
    if (_movement)
        _pose->moveTo(_time, _age);
    for (const Ref<Bone>& bone : _bones)
        bone->follow();
}

bool Armature::raise(const char* type) {
    // The state alone would not show a restart, as it is Playing again afterwards.
    const unsigned changes = _changes;
    emit(type);
    return _changes == changes;
}

Bone* Armature::bone(std::string_view name) {
    const ArmatureData& data = _pose->rig().data();
    const int bone = indexByName(data.bones, name);
    if (bone < 0)
        return nullptr;
    // A bone gets the number of its first slot, so asking for either by name leads to the same
    // handle.
    const auto slot = std::ranges::find(data.slots, bone, &SlotData::bone);
    return handle(bone, slot == data.slots.end() ? Bone::NO_SLOT : static_cast<int>(slot - data.slots.begin()));
}

Bone* Armature::slot(std::string_view name) {
    const ArmatureData& data = _pose->rig().data();
    const int slot = indexByName(data.slots, name);
    return slot < 0 ? nullptr : handle(data.slots[size_t(slot)].bone, slot);
}

Bone* Armature::handle(int bone, int slot) {
    // One handle for each pair of bone and slot, so what was hung on it is found again.
    for (const Ref<Bone>& known : _bones) {
        if (known->_bone == bone && known->_slot == slot)
            return known;
    }
    return _bones.emplace_back(make<Bone>(_pose, _display, bone, slot));
}

} // namespace eng
