/*
 * Runs one music channel through volume fades. A request for another track goes to fadeOut, whose
 * end calls endFadeOut; that stops the channel and calls play again with the name kept in
 * _nextTrack. While music is off, startTrack opens no channel.
 */
#include "core/sound/MusicPlayer.h"

#include "core/log/Log.h"
#include "engine/sound/Channel.h"
#include "engine/sound/Sound.h"
#include "engine/tween/Scheduler.h"

#include <cmath>

namespace game {
namespace {

constexpr int REPEATS = 999;

} // namespace

void MusicPlayer::play(const std::string& name) {
    Log::i("[SoundManager] Play Music", name);
    _lastTrack = name;
    if (!_channel) {
        _track = name;
        fadeIn();
    } else if (name != _track) {
        fadeOut(name);
    } else if (_fadingOut) {
        fadeIn();
    }
}

void MusicPlayer::fadeIn() {
    if (_channel && _track != _lastTrack) // a dialog has interrupted the change to that one
        return fadeOut(_lastTrack);
    // Returning to the present track also drops whatever was queued behind its fade-out.
    _nextTrack.clear();
    if (!_channel)
        startTrack();
    // The fade that follows switching the music off must run to its end, whoever asks.
    if (!_channel || !_enabled)
        return;
    _fadingOut = false;
    fadeTo(SoundManager::MUSIC_VOLUME, [] {});
}

void MusicPlayer::fadeOut(std::string next) {
    _nextTrack = std::move(next);
    if (!_channel)
        return endFadeOut();
    _fadingOut = true;
    fadeTo(0, [this] { endFadeOut(); });
}

void MusicPlayer::stop() {
    // The fade ends first because its setter uses _channel unchecked. _lastTrack is kept, so flip
    // and fadeIn can start that track again.
    stopFade();
    if (_channel)
        _channel->stop();
    _channel.reset();
    _track.clear();
    _fadingOut = false;
}

void MusicPlayer::flip() {
    _enabled = !_enabled;
    if (!_enabled)
        fadeOut();
    else if (!_lastTrack.empty())
        play(_lastTrack);
}

void MusicPlayer::startTrack() {
    // A dialog that faded the music out expects it back when it closes.
    if (_track.empty())
        _track = _lastTrack;
    if (!_enabled || _track.empty())
        return;
    const Ref<Sound> sound = _source(_track);
    if (!sound)
        return Log::e("[SoundManager] Error Play Sound No Stream", _track);
    _volume = 0;
    _channel = sound->play(0, REPEATS, _volume);
}

void MusicPlayer::fadeTo(double volume, std::function<void()> onDone) {
    stopFade();
    // Nothing to fade, as when a track is faded out while still silent: the callback runs at once,
    // inside this call.
    if (volume == _volume)
        return onDone();
    // The time follows the distance left: from 0.2 up to 0.8 it is 2 * 0.6 / 0.8 = 1.5 seconds.
    _fade = tween(nullptr, SoundManager::FADE_TIME * std::abs(volume - _volume) / SoundManager::MUSIC_VOLUME);
    _fade->to([this] { return _volume; }, [this](double value) { setVolume(value); }, volume);
    _fade->onDone(std::move(onDone))->owner(this);
}

void MusicPlayer::stopFade() {
    if (_fade)
        _fade->stop();
    _fade.reset();
}

void MusicPlayer::setVolume(double volume) {
    _volume = volume;
    _channel->setVolume(volume);
}

void MusicPlayer::endFadeOut() {
    stop();
    if (!_nextTrack.empty())
        play(std::exchange(_nextTrack, {}));
}

} // namespace game
