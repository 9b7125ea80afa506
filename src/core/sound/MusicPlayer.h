#pragma once

#include "core/Prelude.h"
#include "core/sound/SoundManager.h"
#include "engine/base/Object.h"

#include <functional>
#include <string>

namespace eng {
class Channel;
class Tween;
} // namespace eng

namespace game {

/// The music of SoundManager: one track, and fades that take their share of FADE_TIME. While it is switched off it
/// only remembers which track is wanted.
class MusicPlayer : public Object {
public:
    explicit MusicPlayer(SoundManager::Source source) : _source(std::move(source)) {}

    void play(const std::string& name);
    void fadeIn();
    /// Stops at the end of the fade, and then plays the next track, if one is named.
    void fadeOut(std::string next = {});
    void stop();

    // The player's switch. Setting it leaves what plays as it is; flipping it fades out, or starts the last track.
    bool enabled() const { return _enabled; }
    void setEnabled(bool enabled) { _enabled = enabled; }
    void flip();

private:
    void startTrack();
    void fadeTo(double volume, std::function<void()> onDone);
    void stopFade();
    void setVolume(double volume);
    void endFadeOut();

    SoundManager::Source _source;
    Ref<Channel> _channel;
    Ref<Tween> _fade;
    std::string _track;     ///< empty once the music has stopped
    std::string _lastTrack; ///< the last one that was asked for, even if it never got to start
    std::string _nextTrack; ///< follows the running fade-out
    double _volume = 0;
    bool _fadingOut = false;
    bool _enabled = false;
};

} // namespace game
