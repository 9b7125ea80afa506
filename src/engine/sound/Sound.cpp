/*
 * Measures a sound file once, when the object is made, and passes each play on to the mixer with
 * start, repeats and volume brought into range.
 */
#include "engine/sound/Sound.h"

#include "engine/formats/FormatError.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/detail/SoundDecoder.h"
#include "engine/sound/detail/Volume.h"

namespace eng {

namespace {

double lengthOf(ByteView file) {
    const SoundDecoder decoder(file);
    if (!decoder.opened())
        throw FormatError("The bytes are no mono or stereo MP3 or WAV");
    return decoder.lengthMs();
}

} // namespace

Sound::Sound(Bytes file, std::string name)
    : _file(std::make_shared<const Bytes>(std::move(file))), _name(std::move(name)), _lengthMs(lengthOf(*_file)) {}

Ref<Channel> Sound::play(double startMs, int repeats, double volume) {
    // A NaN start fails the comparison and becomes 0. In a sound of 2000 ms a start of 5000
    // becomes 2000, the end.
    return mixer().play(*this, startMs > 0 ? std::min(startMs, _lengthMs) : 0, std::max(repeats, 0),
                        checkedVolume(volume, 0));
}

} // namespace eng
