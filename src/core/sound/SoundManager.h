#pragma once

#include "core/Prelude.h"
#include "core/sound/MSound.h"
#include "engine/base/Object.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace eng {
class Sound;
}

namespace game {

class IStorageService;

/// The one player of sound: effects by name (MSound), and one music track with fades between tracks. Both are off
/// until `loadPreferences()` has run.
class SoundManager {
public:
    static constexpr double SOUND_VOLUME = 0.8;
    static constexpr double MUSIC_VOLUME = 0.8;
    static constexpr double FADE_TIME = 2; ///< seconds from silence to full volume
    /// Finds a sound by its name; none when the packs lack it.
    using Source = std::function<Ref<Sound>(const std::string& name)>;

    // Start-up. Without a source no sound is found; without a store the switches last for the run.
    static void setSource(Source source);
    static void setPreferenceStore(std::unique_ptr<IStorageService> store);
    static void loadPreferences();

    // Effects.
    /// Plays within 10 ms. An effect that is asked for again in that time still plays once.
    static void playSound(std::string_view name);
    static void startPlaySound(std::string_view name);

    // Music.
    /// Fades the present track out and this one in.
    static void musicPlay(std::string_view name);
    /// Brings the present track up to full volume, or else starts the last one again.
    static void musicFadeIn();
    static void musicFadeOut(std::string_view next = {});
    /// Stops at once.
    static void musicDispose(); ///< nothing here calls it

    // The player's switches.
    static bool isSoundEnabled();
    static bool isMusicEnabled();
    static void turnSoundOnOff();
    static void turnMusicOnOff();

    // Silence for the background and for videos; everything runs on unheard.
    static void pause(bool paused = true);
    static void play() { pause(false); }
};

} // namespace game
