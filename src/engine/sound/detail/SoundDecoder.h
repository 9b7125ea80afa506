#pragma once

#include "engine/base/Bytes.h"

#include <cstdint>
#include <sndfile.h>
#include <span>

namespace eng {

/// Reads the samples of an MP3 or WAV file in memory, piece by piece. The file must outlive it.
class SoundDecoder {
public:
    explicit SoundDecoder(ByteView file);
    SoundDecoder(const SoundDecoder&) = delete;
    ~SoundDecoder();

    /// False for all but a mono or stereo MP3 or WAV; nothing else may be asked then.
    bool opened() const;
    int channels() const { return _facts.channels; }
    int framesPerSecond() const { return _facts.samplerate; }
    double lengthMs() const { return 1000.0 * static_cast<double>(_facts.frames) / _facts.samplerate; }

    /// False at and beyond the end.
    bool seek(double positionMs);
    /// Fills with whole frames, the channels side by side. Returns the number of samples; fewer than fit at the end.
    size_t read(std::span<int16_t> samples);

private:
    sf_count_t seekFile(sf_count_t offset, int from);
    sf_count_t readFile(void* target, sf_count_t count);

    ByteView _file;
    sf_count_t _position = 0;
    SF_INFO _facts{};
    SNDFILE* _handle = nullptr;
};

} // namespace eng
