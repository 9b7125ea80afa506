/*
 * Decodes an MP3 or WAV file held in memory through libsndfile, which reaches the bytes by
 * callbacks into this object. The constructor checks the first bytes and opens the file, and
 * opened() then judges what the library found. After that, seek() and read() move through the
 * sound, while `_position` is the library's place in the bytes, not in the samples.
 */
#include "engine/sound/detail/SoundDecoder.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <mutex>

namespace eng {

namespace {

constexpr int MOST_FRAMES_PER_SECOND = 192000;
constexpr int FILE_KINDS[] = {SF_FORMAT_WAV, SF_FORMAT_WAVEX, SF_FORMAT_MPEG};

/// The library reads some thirty formats; the readers of the others are not even tried.
bool looksLikeSound(ByteView file) {
    // An MPEG frame starts with eleven set bits: 0xFF, then the top three of the next byte, as in
    // 0xFB.
    const bool mpegFrame = file.size() > 1 && file[0] == 0xFF && (file[1] & 0xE0) == 0xE0;
    return mpegFrame || asText(file).starts_with("ID3") || asText(file).starts_with("RIFF");
}

int16_t toSample(float level) {
    // Clamped before the cast, since a float out of range has no defined conversion: 1.5 gives
    // 32767 and -2 gives -32767. NaN fails the comparison and gives -32767 too.
    return static_cast<int16_t>(level > -1 ? std::min(level, 1.0f) * INT16_MAX : -INT16_MAX);
}

} // namespace

SoundDecoder::SoundDecoder(ByteView file) : _file(file) {
    if (!looksLikeSound(file))
        return;
    using Self = SoundDecoder*;
    SF_VIRTUAL_IO memory = {
        .get_filelen = [](void* self) -> sf_count_t { return std::ssize(Self(self)->_file); },
        .seek = [](sf_count_t offset, int from, void* self) { return Self(self)->seekFile(offset, from); },
        .read = [](void* target, sf_count_t count, void* self) { return Self(self)->readFile(target, count); },
        .tell = [](void* self) { return Self(self)->_position; },
    };
    // Opening writes to the library's globals.
    static std::mutex opening;
    const std::lock_guard lock(opening);
    // The library keeps `this` for its callbacks, so the object must stay at its address; copying
    // is deleted.
    _handle = sf_open_virtual(&memory, SFM_READ, &_facts, this);
}

SoundDecoder::~SoundDecoder() {
    if (_handle)
        sf_close(_handle);
}

bool SoundDecoder::opened() const {
    // The first bytes are only a hint, so the format that the library found is checked as well. An
    // unknown length counts as not opened, because lengthMs() and seek() rely on it.
    return _handle && std::count(std::begin(FILE_KINDS), std::end(FILE_KINDS), _facts.format & SF_FORMAT_TYPEMASK) &&
           channels() >= 1 && channels() <= 2 && framesPerSecond() > 0 && framesPerSecond() <= MOST_FRAMES_PER_SECOND &&
           _facts.frames >= 0 && _facts.frames != SF_COUNT_MAX;
}

bool SoundDecoder::seek(double positionMs) {
    // Milliseconds become a frame number: 1500 ms at 44100 frames a second is frame 66150.
    return positionMs < lengthMs() &&
           sf_seek(_handle, static_cast<sf_count_t>(positionMs * framesPerSecond() / 1000), SEEK_SET) >= 0;
}

size_t SoundDecoder::read(std::span<int16_t> samples) {
    // Read as levels: the library's own 16 bits wrap round where a loud MP3 overshoots.
    std::array<float, 2048> levels;
    size_t filled = 0;
    while (true) {
        // Only whole frames are asked for, at most 1024 of stereo at a time. When the target is
        // full this gives 0, which ends the loop.
        const auto frames = static_cast<sf_count_t>(std::min(levels.size(), samples.size() - filled)) / channels();
        const sf_count_t count = frames > 0 ? sf_readf_float(_handle, levels.data(), frames) * channels() : 0;
        if (count <= 0)
            return filled;
        std::transform(levels.data(), levels.data() + count, samples.data() + filled, toSample);
        filled += static_cast<size_t>(count);
    }
}

sf_count_t SoundDecoder::seekFile(sf_count_t offset, int from) {
    const sf_count_t origin = from == SEEK_SET ? 0 : from == SEEK_CUR ? _position : std::ssize(_file);
    // Tested without adding, so that the sum cannot overflow. A place beyond the end is allowed;
    // readFile() then returns 0.
    if (offset < -origin || offset > SF_COUNT_MAX - origin)
        return -1;
    return _position = origin + offset;
}

sf_count_t SoundDecoder::readFile(void* target, sf_count_t count) {
    count = std::min<sf_count_t>(count, std::ssize(_file) - _position);
    if (count <= 0)
        return 0;
    std::memcpy(target, _file.data() + _position, static_cast<size_t>(count));
    _position += count;
    return count;
}

} // namespace eng
