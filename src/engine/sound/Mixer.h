#pragma once

#include "engine/base/Object.h"

#include <memory>
#include <vector>

namespace eng {

class AudioOutput;
class Channel;
class Sound;

/// Holds the channels that play, and lets the audio device sound them. There are at most 32: the oldest one without
/// repeats makes room. Without a device, and in simulated time, they run silently.
class Mixer {
public:
    static constexpr size_t MAX_CHANNELS = 32;

    struct Started {
        Ref<Sound> sound;
        double timeMs;
        double volume;
        int repeats;
    };

    Mixer();
    ~Mixer();

    /// 0 to 1, over all channels; at 0 they run on unheard.
    double volume() const { return _volume; }
    void setVolume(double volume);

    // For tests.
    size_t channelCount() const { return _channels.size(); }
    const std::vector<Ref<Channel>>& channels() const { return _channels; }
    /// What was started, in simulated time.
    const std::vector<Started>& log() const { return _log; }
    void clearLog() { _log.clear(); }

private:
    friend class Channel;
    friend class Sound;

    Ref<Channel> play(Sound& sound, double startMs, int repeats, double volume);
    void makeRoom();
    void volumeChanged(const Channel& channel);
    void silence(const Channel& channel);
    void forget(const Channel& channel);

    double _volume = 1;
    int _lastVoice = 0;
    std::vector<Ref<Channel>> _channels; ///< the oldest first
    std::vector<Started> _log;
    std::unique_ptr<AudioOutput> _output; ///< none in simulated time
};

Mixer& mixer();

} // namespace eng
