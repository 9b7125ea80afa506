#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Object.h"
#include "engine/sound/Channel.h"

#include <memory>
#include <string>

namespace eng {

/// An MP3 or WAV file, mono or stereo, that can play any number of times at once. Making one reads only the file's
/// head: it is decoded while it is heard, on the mixer's thread.
class Sound : public Object {
public:
    /// Throws `FormatError` when it cannot be decoded. The name is for the mixer's log.
    explicit Sound(Bytes file, std::string name = {});

    /// `repeats` counts the plays after the first; they begin at 0.
    Ref<Channel> play(double startMs = 0, int repeats = 0, double volume = 1);

    double lengthMs() const { return _lengthMs; }
    const std::string& name() const { return _name; }

private:
    friend class Mixer;

    std::shared_ptr<const Bytes> _file; ///< shared with the mixer's thread
    std::string _name;
    double _lengthMs;
};

} // namespace eng
