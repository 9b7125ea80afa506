/*
 * Streams one sound through an OpenAL source with four buffers in rotation. The constructor fills
 * and queues them and starts the source; each feed() takes back the played ones, decodes the next
 * piece into them and queues them again. Once decode() has nothing more, buffers stay out of the
 * queue, and the voice is over when the queue is empty.
 */
#include "engine/sound/detail/Voice.h"

#include <vector>

namespace eng {

namespace {

constexpr int BUFFERS_PER_SECOND = 10;

ALint stateOf(ALuint source, ALenum what) {
    ALint state = 0;
    alGetSourcei(source, what, &state);
    return state;
}

} // namespace

Voice::Voice(std::shared_ptr<const Bytes> file, double startMs, int repeats, double volume)
    : _file(std::move(file)), _decoder(*_file), _repeats(repeats),
      _atEnd(!_decoder.opened() || (startMs > 0 && !_decoder.seek(startMs))) {
    alGenSources(1, &_source);
    alGenBuffers(static_cast<ALsizei>(_buffers.size()), _buffers.data());
    setVolume(volume);
    // A file that did not open queues nothing, so the first feed() returns false and the voice is
    // dropped.
    if (_decoder.opened())
        for (const ALuint buffer : _buffers)
            queueNext(buffer);
    alSourcePlay(_source);
}

Voice::~Voice() {
    alDeleteSources(1, &_source);
    alDeleteBuffers(static_cast<ALsizei>(_buffers.size()), _buffers.data());
}

void Voice::setVolume(double volume) {
    alSourcef(_source, AL_GAIN, static_cast<float>(volume));
}

bool Voice::feed() {
    // Asked first: starting a source again replays whatever it has not given back.
    const bool ranDry = stateOf(_source, AL_SOURCE_STATE) != AL_PLAYING;
    for (ALint played = stateOf(_source, AL_BUFFERS_PROCESSED); played > 0; --played) {
        ALuint buffer = 0;
        alSourceUnqueueBuffers(_source, 1, &buffer);
        queueNext(buffer);
    }
    if (stateOf(_source, AL_BUFFERS_QUEUED) == 0)
        return false;
    // A source stops by itself when its queue runs out before it is fed, and new buffers alone do
    // not restart it.
    if (ranDry)
        alSourcePlay(_source);
    return true;
}

void Voice::queueNext(ALuint buffer) {
    // A tenth of a second, 4411 frames at 44100, so four buffers reach about 0.4 seconds ahead.
    // The added frame keeps the buffer from being empty at rates below 10.
    const int frames = _decoder.framesPerSecond() / BUFFERS_PER_SECOND + 1;
    std::vector<int16_t> samples(static_cast<size_t>(frames * _decoder.channels()));
    const size_t count = decode(samples);
    if (count == 0)
        return;
    alBufferData(buffer, _decoder.channels() == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                 static_cast<ALsizei>(count * sizeof(int16_t)), _decoder.framesPerSecond());
    alSourceQueueBuffers(_source, 1, &buffer);
}

/// Runs on into the next play, so that a loop has no gap.
size_t Voice::decode(std::span<int16_t> samples) {
    size_t filled = _atEnd ? 0 : _decoder.read(samples);
    // A loop, because a very short sound may fit into one buffer several times.
    while (filled < samples.size() && _repeats > 0) {
        const size_t count = _decoder.seek(0) ? _decoder.read(samples.subspan(filled)) : 0;
        // A play that yields no samples cancels the remaining repeats, or a huge count would keep
        // the thread spinning here.
        _repeats = count > 0 ? _repeats - 1 : 0;
        filled += count;
    }
    _atEnd = filled < samples.size();
    return filled;
}

} // namespace eng
