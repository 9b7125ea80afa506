/*
 * Turns elapsed time into a frame number and swaps the image's texture when that number changes.
 * `advance` adds the step to the time in the pass and shows the frame due, or hands over to
 * `endPasses`, which raises COMPLETE for each pass that ended. A handler that pauses, stops or
 * disposes the clip changes `_changes`, which ends those reports.
 */
#include "engine/animation/FrameClip.h"

#include <algorithm>
#include <cmath>

namespace eng {

namespace {

/// A pass must last longer than the tolerance at its end, or it would end for ever.
constexpr double MAX_FPS = 0.1 / TIME_EPSILON;

} // namespace

FrameClip::FrameClip(std::vector<Ref<Texture>> textures, double fps)
    : Image(textures.empty() ? nullptr : textures.front()), _textures(std::move(textures)) {
    // One empty texture keeps `frames()` at 1 or more, as the clamp in `setFrame` needs.
    if (_textures.empty())
        _textures.emplace_back();
    setFps(fps);
}

void FrameClip::dispose() {
    ++_changes;
    leaveScheduler();
    Image::dispose();
}

void FrameClip::play() {
    if (_ended)
        setFrame(0);
    _playing = true;
}

void FrameClip::pause() {
    _playing = false;
    ++_changes;
}

void FrameClip::stop() {
    pause();
    setFrame(0);
}

void FrameClip::setFrame(int frame) {
    show(std::clamp(frame, 0, frames() - 1));
    _time = _frame / _fps;
    _ended = false;
}

void FrameClip::setFps(double fps) {
    // Keeps the place in the pass: 0.5 s at 10 fps becomes 0.25 s at 20 fps.
    const double framesShown = _time * _fps;
    _fps = fps > 0 ? std::min(fps, MAX_FPS) : 1;
    _time = framesShown / _fps;
}

void FrameClip::advance(double seconds) {
    if (!_playing || !(seconds > 0))
        return;
    _time += seconds;
    if (_time + TIME_EPSILON >= duration())
        endPasses();
    else
        showPresentFrame();
}

void FrameClip::endPasses() {
    const Ref<FrameClip> alive = this;
    const unsigned changes = _changes;
    // Four looping frames at 10 fps last 0.4 s, so a step of 1 s from the start reports twice and
    // leaves 0.2 s, which is frame 2.
    while (_changes == changes && _time + TIME_EPSILON >= duration()) {
        const double over = std::max(0.0, _time - duration());
        if (_loop) {
            _time = over;
            showPresentFrame();
        } else {
            pause();
            setFrame(frames() - 1);
            // Set last, because `setFrame` clears it.
            _ended = true;
        }
        const Overshoot overshoot(over);
        emit(COMPLETE);
    }
    // The passes that a handler has cut off are not made up for later.
    if (_time + TIME_EPSILON >= duration())
        setFrame(_frame);
}

void FrameClip::showPresentFrame() {
    show(static_cast<int>(std::fmod((_time + TIME_EPSILON) * _fps, frames())));
}

void FrameClip::show(int frame) {
    if (std::exchange(_frame, frame) != frame)
        setTexture(_textures[size_t(frame)]);
}

} // namespace eng
