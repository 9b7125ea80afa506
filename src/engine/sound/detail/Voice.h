#pragma once

#include "engine/sound/detail/SoundDecoder.h"

#include <AL/al.h>
#include <array>
#include <memory>

namespace eng {

/// What is heard of one channel: an OpenAL source that is fed a little ahead of the ear. It lives on the audio thread.
class Voice {
public:
    Voice(std::shared_ptr<const Bytes> file, double startMs, int repeats, double volume);
    Voice(const Voice&) = delete;
    ~Voice();

    void setVolume(double volume);
    /// Refills what has been played; false when all has been heard.
    bool feed();

private:
    void queueNext(ALuint buffer);
    size_t decode(std::span<int16_t> samples);

    std::shared_ptr<const Bytes> _file;
    SoundDecoder _decoder;
    int _repeats;
    bool _atEnd; ///< of the present play
    ALuint _source = 0;
    std::array<ALuint, 4> _buffers{};
};

} // namespace eng
