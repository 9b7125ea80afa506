/*
 * Plays effects and music on a mixer whose clock the tests step by hand, then compares the names
 * started and the channel volume with worked-out values. The fixture feeds SoundManager generated
 * silence instead of real files and keeps its preferences in a Value that the tests can read.
 * Music rises to 0.8 in two seconds and falls at the same pace, 0.4 a second, which is where the
 * expected volumes come from.
 */
#include "core/sound/SoundManager.h"

#include "core/config/IStorageService.h"
#include "core/log/Log.h"
#include "engine/formats/Numbers.h"
#include "engine/sound/Channel.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Sound.h"
#include "engine/time/Run.h"
#include "kit/EngineTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre, testing::HasSubstr;
using namespace std::string_literals;

/// A second of silence: 8 bits, mono, 8000 samples.
Bytes silence() {
    // The s suffix keeps the zero bytes within the header; a plain literal would end at the first
    // one. Unsigned 8-bit samples rest at 0x80, so filling with zeros would not give silence.
    const auto head = "RIFF\x64\x1F\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x40\x1F\0\0\x40\x1F\0\0\1\0\x08\0data\x40\x1F\0\0"s;
    return toBytes(head + std::string(8000, '\x80'));
}

// Copies of an object Value share their contents, so what save() writes here shows up in
// Sounds::stored, from which this store was built.
struct Preferences : IStorageService {
    explicit Preferences(Value fields) : fields(std::move(fields)) {}
    void save(const std::string& key, const Value& value) override { fields.set(key, value); }
    Value load(const std::string& key) override { return fields[key]; }
    Value fields;
};

class Sounds : public kit::EngineTest {
protected:
    // The store has to be in place before loadPreferences() reads from it. The name "missing"
    // yields no sound, which lets tests ask for a track that does not exist.
    Sounds() {
        SoundManager::setSource(
            [](const std::string& name) { return name == "missing" ? nullptr : make<Sound>(silence(), name); });
        SoundManager::setPreferenceStore(std::make_unique<Preferences>(stored));
        SoundManager::loadPreferences();
    }

    static std::vector<std::string> started() {
        std::vector<std::string> names;
        for (const Mixer::Started& entry : mixer().log())
            names.push_back(entry.sound->name());
        return names;
    }

    /// The track and its volume after that time, or "silent".
    static std::string musicAfter(double seconds) {
        step(seconds * 1000);
        if (mixer().channels().empty())
            return "silent";
        // The name comes from the last start and the volume from the first channel, so the two
        // belong together only while a single channel plays.
        EXPECT_EQ(mixer().channelCount(), 1u);
        return started().back() + " " + fixed(mixer().channels()[0]->volume(), 1);
    }

    Value stored = Value::object();
};

TEST_F(Sounds, EqualEffectsOfOneMomentPlayOnce) {
    for (int ms = 0; ms < 11; ++ms) {
        SoundManager::playSound(MSound::CLICK);
        SoundManager::playSound("missing");
        step(1);
    }
    // Eleven requests one millisecond apart have started one click by now; the second start falls
    // within the next ten milliseconds.
    EXPECT_THAT(started(), ElementsAre("click"));
    step(10);
    EXPECT_THAT(started(), ElementsAre("click", "click"));
    EXPECT_THAT(Log::getLoggerData().log, HasSubstr("[ERROR] Sound not found: missing"));

    // The move is requested just before sound goes off. It must not start then, nor come out late
    // once sound is on again.
    SoundManager::playSound(MSound::MOVE);
    SoundManager::turnSoundOnOff();
    EXPECT_EQ(stored["sound"], "no");
    step(10);
    SoundManager::turnSoundOnOff();
    step(100);
    EXPECT_EQ(started().size(), 2u);
}

TEST_F(Sounds, FadesTakeTheirShareOfTwoSeconds) {
    SoundManager::musicPlay("map");
    EXPECT_EQ(musicAfter(1), "map 0.4");
    SoundManager::musicPlay("boss");
    SoundManager::musicPlay("level");
    // The old track has to fade out before the new one starts: map falls from 0.4 to 0.2 in half a
    // second and needs another half to reach zero. That leaves level one second to climb to 0.4 at
    // the next check. Boss was replaced while waiting and never starts.
    EXPECT_EQ(musicAfter(0.5), "map 0.2");
    EXPECT_EQ(musicAfter(1.5), "level 0.4");
    EXPECT_EQ(musicAfter(1), "level 0.8");

    SoundManager::musicPlay("map");
    EXPECT_EQ(musicAfter(1), "level 0.4");
    // Asking for the track that is still fading out turns the fade round from its present volume,
    // 0.4 to 0.6 in half a second, without a restart. The list of starts below proves it, as it
    // holds level once and no second map.
    SoundManager::musicPlay("level");
    EXPECT_EQ(musicAfter(0.5), "level 0.6");
    EXPECT_EQ(musicAfter(10), "level 0.8");
    EXPECT_THAT(started(), ElementsAre("map", "level"));
}

TEST_F(Sounds, TheMusicComesBackAfterADialog) {
    SoundManager::musicFadeIn();
    SoundManager::musicPlay("missing");
    EXPECT_EQ(musicAfter(1), "silent");
    SoundManager::musicPlay("level");
    step(2000);
    SoundManager::musicFadeOut();
    EXPECT_EQ(musicAfter(5), "silent");
    SoundManager::musicFadeIn();
    EXPECT_EQ(musicAfter(2), "level 0.8");
    SoundManager::musicDispose();
    EXPECT_EQ(musicAfter(0), "silent");
}

TEST_F(Sounds, ADialogThatInterruptsAChangeOfMusicGivesBackTheNewTrack) {
    // After 0.5 seconds the old track is still fading when the dialog closes; after 5 seconds it
    // has long gone silent. Both ways must lead to the track requested last.
    for (const double openSeconds : {0.5, 5.0}) {
        SoundManager::musicPlay("level");
        step(5000);
        SoundManager::musicPlay("map");
        step(500);
        SoundManager::musicFadeOut();
        step(openSeconds * 1000);
        SoundManager::musicFadeIn();
        EXPECT_EQ(musicAfter(5), "map 0.8") << openSeconds;
    }
}

TEST_F(Sounds, MusicThatIsSwitchedOffStaysOffAndRemembersTheTrack) {
    SoundManager::musicPlay("map");
    step(2000);
    SoundManager::turnMusicOnOff();
    step(500);
    SoundManager::musicPlay("map");
    SoundManager::musicFadeIn();
    EXPECT_EQ(musicAfter(2), "silent");

    // Reloading the preferences must keep music off, since the switch was saved. The track asked
    // for meanwhile is remembered and fades in from zero when music is turned on.
    SoundManager::loadPreferences();
    SoundManager::musicPlay("level");
    EXPECT_EQ(musicAfter(2), "silent");
    SoundManager::turnMusicOnOff();
    EXPECT_EQ(stored["music"], "yes");
    EXPECT_EQ(musicAfter(1), "level 0.4");
}

TEST_F(Sounds, APauseSilencesWhileFadesRunOn) {
    SoundManager::musicPlay("map");
    SoundManager::pause();
    // Pauses are not counted: one play() undoes both. The pause acts on the volume of the mixer,
    // so the channel's own fade still reaches 0.8 unheard.
    SoundManager::pause();
    EXPECT_EQ(musicAfter(2), "map 0.8");
    EXPECT_EQ(mixer().volume(), 0);
    SoundManager::play();
    EXPECT_EQ(mixer().volume(), 1);
}

} // namespace
} // namespace game
