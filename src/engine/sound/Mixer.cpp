/*
 * Starts channels, holds them while they play and passes their changes to the audio output under a
 * voice number. In simulated time there is no output, and starts are logged instead. Channels
 * remove themselves through `forget()` when they end or are stopped.
 */
#include "engine/sound/Mixer.h"

#include "engine/base/RunState.h"
#include "engine/sound/Sound.h"
#include "engine/sound/detail/AudioOutput.h"
#include "engine/sound/detail/Volume.h"
#include "engine/time/Clock.h"
#include "engine/time/Config.h"

namespace eng {

Mixer::Mixer() : _output(simulated() ? nullptr : std::make_unique<AudioOutput>()) {}

Mixer::~Mixer() = default;

void Mixer::setVolume(double volume) {
    _volume = checkedVolume(volume, _volume);
    if (_output)
        _output->setMasterVolume(_volume);
}

Ref<Channel> Mixer::play(Sound& sound, double startMs, int repeats, double volume) {
    // Comes before the new channel is added, so that one cannot be chosen to give way.
    makeRoom();
    const Ref<Channel> channel = make<Channel>(++_lastVoice, sound.lengthMs(), startMs, repeats, volume);
    _channels.push_back(channel);
    if (_output)
        _output->play(_lastVoice, sound._file, startMs, repeats, volume);
    else
        _log.push_back({&sound, static_cast<double>(nowMs()), volume, repeats});
    return channel;
}

/// An effect gives way before the music does.
void Mixer::makeRoom() {
    if (_channels.size() < MAX_CHANNELS)
        return;
    // Also true of a channel whose repeats are used up. The search starts at the oldest; if all
    // still have repeats, the oldest of all is stopped. `stop()` calls back into `forget()`, so
    // nothing is erased here.
    const auto inLastPlay = [](const Ref<Channel>& channel) { return channel->repeatsLeft() == 0; };
    const auto found = std::find_if(_channels.begin(), _channels.end(), inLastPlay);
    (found != _channels.end() ? *found : _channels.front())->stop();
}

void Mixer::volumeChanged(const Channel& channel) {
    if (_output)
        _output->setVolume(channel._voice, channel.volume());
}

void Mixer::silence(const Channel& channel) {
    if (_output)
        _output->stop(channel._voice);
}

void Mixer::forget(const Channel& channel) {
    // Does nothing for a channel that is no longer held.
    std::erase_if(_channels, [&](const Ref<Channel>& held) { return held.get() == &channel; });
}

Mixer& mixer() {
    return runState<Mixer>();
}

} // namespace eng
