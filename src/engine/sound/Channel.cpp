/*
 * Tracks one playing of a sound by the clock alone, without asking the audio device. The origin
 * lies `startMs` before the creation, so the elapsed time is the clock minus the origin, up to the
 * length of all plays. The alarm ends it in `ring()`, or `stop()` does so earlier; both freeze the
 * elapsed time and take the channel out of the mixer.
 */
#include "engine/sound/Channel.h"

#include "engine/base/RunState.h"
#include "engine/formats/Value.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/detail/Volume.h"
#include "engine/time/Clock.h"

namespace eng {

Channel::Channel(int voice, double lengthMs, double startMs, int repeats, double volume)
    : _voice(voice), _lengthMs(lengthMs), _originMs(static_cast<double>(nowMs()) - startMs), _repeats(repeats),
      _volume(volume) {
    // With 1000 ms, two repeats and a start at 500, the alarm comes after 3000 − 500 = 2500 ms.
    setAlarm(totalMs() - startMs);
}

void Channel::dispose() {
    stop();
    Dispatcher::dispose();
}

void Channel::stop() {
    if (!playing())
        return;
    // From here on `playing()` is false, so a second call returns at once.
    _stoppedAtMs = elapsedMs();
    clearAlarm();
    // Does not create a mixer just to stop.
    if (Mixer* holder = runStateIfMade<Mixer>()) {
        keepForTurn();
        holder->silence(*this);
        holder->forget(*this);
    }
}

/// The device is a little behind the clock, so its voice is left to run out by itself.
void Channel::ring() {
    // The mixer may hold the last reference, and the channel is still needed for the event.
    const Ref<Channel> self = this;
    _stoppedAtMs = totalMs();
    mixer().forget(*this);
    emit(COMPLETE);
}

double Channel::elapsedMs() const {
    return _stoppedAtMs.value_or(std::min(static_cast<double>(nowMs()) - _originMs, totalMs()));
}

// A sound without length counts as played through, which avoids dividing by zero.
int Channel::repeatsLeft() const {
    const double finishedPlays = _lengthMs > 0 ? std::floor(elapsedMs() / _lengthMs) : _repeats;
    return static_cast<int>(std::max(_repeats - finishedPlays, 0.0));
}

// With 1000 ms and two repeats, 2500 gives 500. At the end, 3000 gives 1000 and not 0, because the
// repeats left do not go below zero.
double Channel::positionMs() const {
    return elapsedMs() - _lengthMs * (_repeats - repeatsLeft());
}

void Channel::setVolume(double volume) {
    _volume = checkedVolume(volume, _volume);
    if (Mixer* holder = runStateIfMade<Mixer>())
        holder->volumeChanged(*this);
}

bool Channel::setProp(std::string_view name, const Value& value) {
    if (name != "volume")
        return Dispatcher::setProp(name, value);
    setVolume(value.toNumber());
    return true;
}

Value Channel::getProp(std::string_view name) const {
    return name == "volume" ? _volume : Dispatcher::getProp(name);
}

} // namespace eng
