#pragma once

#include "engine/base/Dispatcher.h"
#include "engine/time/Alarm.h"

#include <optional>

namespace eng {

/// One playing of a Sound, as `Sound::play` gives it. It runs on the engine's clock, heard or not, and plays on when
/// nobody holds it.
class Channel : public Dispatcher, private Alarm {
public:
    /// After the last play; not after `stop()`.
    static constexpr std::string_view COMPLETE = "complete";

    Channel(int voice, double lengthMs, double startMs, int repeats, double volume);
    void dispose() override;

    bool playing() const { return !_stoppedAtMs; }
    void stop();
    /// Inside the present play; it stays where the channel stopped.
    double positionMs() const;
    int repeatsLeft() const;

    /// 0 to 1. Tweens know it as "volume".
    double volume() const { return _volume; }
    void setVolume(double volume);
    bool setProp(std::string_view name, const Value& value) override;
    Value getProp(std::string_view name) const override;

private:
    friend class Mixer;

    void ring() override;
    double totalMs() const { return _lengthMs * (_repeats + 1.0); }
    /// From the beginning of the first play, through all repeats.
    double elapsedMs() const;

    int _voice; ///< its number at the audio device
    double _lengthMs;
    double _originMs; ///< when the first play was, or would have been, at 0
    int _repeats;
    double _volume;
    std::optional<double> _stoppedAtMs; ///< as `elapsedMs()`
};

} // namespace eng
