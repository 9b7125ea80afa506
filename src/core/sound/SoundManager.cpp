/*
 * Plays effects by name and passes music calls on to a MusicPlayer, with both kept in one shared
 * Sounds state. playSound only collects names; a timer then hands them to startPlaySound, which
 * checks the switch, finds the sound and plays it. The store has to be set before loadPreferences,
 * which otherwise turns both switches on.
 */
#include "core/sound/SoundManager.h"

#include "core/config/IStorageService.h"
#include "core/log/Autolog.h"
#include "core/log/HelpFunctions.h"
#include "core/log/Log.h"
#include "core/sound/MusicPlayer.h"
#include "engine/base/RunState.h"
#include "engine/sound/Channel.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Sound.h"
#include "engine/time/Clock.h"

#include <map>
#include <set>

namespace game {
namespace {

constexpr double GATHERING_MS = 10;
constexpr const char* SOUND_KEY = "sound";
constexpr const char* MUSIC_KEY = "music";

struct Sounds : Object {
    Ref<Sound> find(const std::string& name) const { return source ? source(name) : nullptr; }

    // Only a stored "no" means off; any other text, or having no store, means on.
    bool storedSwitch(const char* key) const { return !store || store->load(key).asText() != "no"; }
    void storeSwitch(const char* key, bool on) const {
        if (store)
            store->save(key, on ? "yes" : "no");
    }

    SoundManager::Source source;
    std::unique_ptr<IStorageService> store;
    // The lambda reads source at each call, so the player can be made before setSource has run.
    Ref<MusicPlayer> music = make<MusicPlayer>([this](const std::string& name) { return find(name); });
    std::map<std::string, Ref<Sound>> effects;
    std::set<std::string, std::less<>> waiting; ///< for the end of the gathering time
    bool effectsOn = false;
    bool paused = false;
};

Sounds& sounds() {
    return runState<Sounds>();
}

void playWaiting() {
    // The set is emptied before anything plays, so the next playSound finds it empty and starts a
    // new timer. Names play in sorted order, not in the order of the requests.
    for (const std::string& name : std::exchange(sounds().waiting, {}))
        SoundManager::startPlaySound(name);
}

void reportEmptyName() {
    const std::string stack = HelpFunctions::getStackTrace();
    Log::e("Empty sound name:", stack);
    Autolog::sendLogToServer(stack.empty() ? "empty_sound_name" : "empty_sound_name_dbg");
}

} // namespace

void SoundManager::setSource(Source source) {
    sounds().source = std::move(source);
}

void SoundManager::setPreferenceStore(std::unique_ptr<IStorageService> store) {
    sounds().store = std::move(store);
}

void SoundManager::loadPreferences() {
    sounds().effectsOn = sounds().storedSwitch(SOUND_KEY);
    // This starts nothing: a track asked for while music was off waits for the next play or
    // fade-in.
    sounds().music->setEnabled(sounds().storedSwitch(MUSIC_KEY));
}

void SoundManager::playSound(std::string_view name) {
    Sounds& state = sounds();
    // An empty set means that no timer is pending, so the first name of a batch starts one.
    if (state.waiting.empty())
        after(GATHERING_MS, playWaiting, &state);
    if (!state.waiting.contains(name))
        state.waiting.emplace(name);
}

void SoundManager::startPlaySound(std::string_view name) {
    // For gathered names the switch is read after the wait, so turning effects off in between
    // silences them too.
    if (!isSoundEnabled())
        return;
    if (name.empty())
        return reportEmptyName();
    // A failed search leaves a null entry, so the next request for that name searches again.
    Ref<Sound>& sound = sounds().effects[std::string(name)];
    if (!sound)
        sound = sounds().find(std::string(name));
    if (!sound)
        return Log::e("Sound not found:", name);
    sound->play(0, 0, SOUND_VOLUME);
    Log::add("SoundManager::startPlaySound -", name);
}

void SoundManager::musicPlay(std::string_view name) {
    sounds().music->play(std::string(name));
}

void SoundManager::musicFadeIn() {
    sounds().music->fadeIn();
}

void SoundManager::musicFadeOut(std::string_view next) {
    sounds().music->fadeOut(std::string(next));
}

void SoundManager::musicDispose() {
    sounds().music->stop();
}

bool SoundManager::isSoundEnabled() {
    return sounds().effectsOn;
}

bool SoundManager::isMusicEnabled() {
    return sounds().music->enabled();
}

void SoundManager::turnSoundOnOff() {
    sounds().effectsOn = !isSoundEnabled();
    sounds().storeSwitch(SOUND_KEY, isSoundEnabled());
}

void SoundManager::turnMusicOnOff() {
    sounds().music->flip();
    sounds().storeSwitch(MUSIC_KEY, isMusicEnabled());
}

void SoundManager::pause(bool paused) {
    // The mixer is touched only on a change. The volumes of the channels are left alone, so a
    // music fade goes on during the pause.
    if (std::exchange(sounds().paused, paused) != paused)
        mixer().setVolume(paused ? 0 : 1);
}

} // namespace game
