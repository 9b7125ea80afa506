/*
 * Plays generated sounds of constant level and checks when channels complete, where they stop,
 * which of them give way and how loud they are. Most tests run in the fixture's simulated time and
 * ask the mixer and its channels. The last one runs the engine in real time with the audio library
 * writing to a file, and counts the samples that have the expected level.
 */
#include "engine/sound/Sound.h"

#include "engine/formats/FormatError.h"
#include "engine/formats/Value.h"
#include "engine/io/Files.h"
#include "engine/sound/Mixer.h"
#include "kit/EngineTest.h"
#include "kit/Folders.h"

#include <cstring>
#include <filesystem>
#include <fstream>

using namespace eng;

namespace {

constexpr uint32_t FRAMES_PER_SECOND = 8000;

/// A mono WAV file that holds one level throughout.
Bytes wavOf(uint32_t lengthMs, int16_t level = 0) {
    const uint32_t size = FRAMES_PER_SECOND * lengthMs / 1000 * 2;
    Bytes file;
    const auto put = [&](ByteView mark, std::initializer_list<uint32_t> words) {
        file.insert(file.end(), mark.begin(), mark.end());
        for (const uint32_t word : words)
            for (int shift = 0; shift < 32; shift += 8)
                file.push_back(static_cast<uint8_t>(word >> shift));
    };
    put("RIFF", {36 + size});
    // Two of these words pack a pair of 16-bit fields, the lower half first in the file: format 1
    // (PCM) with 1 channel, and 2 bytes a frame with 16 bits a sample.
    put("WAVEfmt ", {16, 1 << 16 | 1, FRAMES_PER_SECOND, FRAMES_PER_SECOND * 2, 16 << 16 | 2});
    put("data", {size});
    // Each word holds two samples, 0x40004000 for a level of 16384. The size is 16 bytes a
    // millisecond, so whole words fill it exactly.
    for (uint32_t written = 0; written < size; written += 4)
        put("", {static_cast<uint16_t>(level) * 0x10001u});
    return file;
}

using SoundTest = kit::EngineTest;

TEST_F(SoundTest, RepeatsCompleteOnTimeWhenNobodyHoldsTheChannel) {
    std::vector<int64_t> ends;
    const Ref<Sound> sound = make<Sound>(wavOf(1000));
    // Repeats are added to the first pass and start from the beginning: 3 * 1000 = 3000 and 600 +
    // 1000 = 1600. A start beyond the end completes at time 0, but only after `play` has returned,
    // so the handler still hears it.
    for (const auto& [startMs, repeats] : {std::pair(0, 2), {400, 1}, {5000, 0}})
        sound->play(startMs, repeats)->on(Channel::COMPLETE, nullptr, [&] { ends.push_back(nowMs()); });
    EXPECT_THAT(ends, testing::IsEmpty());
    mixer().setVolume(0);
    step(5000);
    EXPECT_THAT(ends, testing::ElementsAre(0, 1600, 3000));
    EXPECT_EQ(mixer().log().size(), 3u);
    EXPECT_EQ(mixer().channelCount(), 0u);
}

TEST_F(SoundTest, AStoppedChannelKeepsItsPositionAndNeverCompletes) {
    // The volume of 7 is limited to 1. Starting at 400, 850 ms lead to 1250, which is 250 into the
    // second pass.
    const Ref<Channel> channel = make<Sound>(wavOf(1000))->play(400, INT32_MAX, 7);
    channel->on(Channel::COMPLETE, nullptr, [] { ADD_FAILURE(); });
    EXPECT_EQ(channel->volume(), 1);
    step(850);
    channel->stop();
    channel->stop();
    step(3000);
    EXPECT_FALSE(channel->playing());
    EXPECT_EQ(channel->positionMs(), 250);
}

TEST_F(SoundTest, TheOldestEffectGivesWayBeforeTheMusic) {
    const Ref<Sound> sound = make<Sound>(wavOf(1000));
    std::vector<Ref<Channel>> channels = {sound->play(0, 99)};
    // With `<=` one channel more is started than the mixer allows. The first is older but repeats,
    // so the second gives way.
    while (channels.size() <= Mixer::MAX_CHANNELS)
        channels.push_back(sound->play());
    EXPECT_TRUE(channels[0]->playing());
    EXPECT_FALSE(channels[1]->playing());
    EXPECT_EQ(mixer().channelCount(), Mixer::MAX_CHANNELS);
}

TEST_F(SoundTest, TheFormatIsToldByContent) {
    restart({.backend = Backend::Null, .dataDir = kit::sourceFolder() + "/tests/engine/fuzz/corpus/sound"});
    EXPECT_NEAR(make<Sound>(*files().read("beep.mp3", Root::Install))->lengthMs(), 250, 1);
    for (const char* junk : {"", "RIFF....WAVE", "ID3", "OggS"})
        EXPECT_THROW(make<Sound>(toBytes(junk)), FormatError) << junk;
}

/// Plays for real, into a file in place of a device.
TEST(AudioDevice, GetsAllPlaysAtTheirVolume) {
    static const kit::TemporaryFolder folder; // the settings are read once, also when the test is repeated
    std::filesystem::remove(folder.path() + "/heard.wav");
    std::ofstream(folder.path() + "/audio.conf")
        << "drivers = wave\nchannels = mono\nsample-type = float32\n"
        << "frequency = 8000\n[wave]\nfile = " << folder.path() << "/heard.wav\n";
    // Must come before the engine opens the device. ALSOFT_DRIVERS is cleared because it would
    // override the driver named in the file.
    setenv("ALSOFT_CONF", (folder.path() + "/audio.conf").c_str(), 1);
    unsetenv("ALSOFT_DRIVERS");

    // Seconds that were heard at a quarter of the file's level, which is a half.
    const auto secondsHeard = [] {
        const Bytes file = files().read("heard.wav").value_or(Bytes());
        double count = 0;
        for (size_t place = 0; place + sizeof(float) <= file.size(); place += sizeof(float)) {
            float level;
            std::memcpy(&level, &file[place], sizeof level);
            count += std::abs(level - 0.125) < 0.01;
        }
        return count / FRAMES_PER_SECOND;
    };
    double heard = 0;
    const std::function<void()> listen = [&] {
        const double before = std::exchange(heard, secondsHeard());
        // The count also stands still before the first sound is written, so it must have passed
        // 0.7 before an unchanged value means the end.
        if ((heard > 0.7 && heard == before) || nowMs() > 20000)
            app().exit();
        after(400, listen);
    };
    run({.backend = Backend::Null, .simulated = false, .storageDir = folder.path()}, [&] {
        mixer().setVolume(0.5);
        const Ref<Sound> sound = make<Sound>(wavOf(300, 16384));
        // Heard from 100 ms on, three passes last 200 + 300 + 300 = 800 ms, at 0.5 * 0.5 * 0.5 =
        // 0.125. The stopped channel would add to that level and spoil the count.
        sound->play(100, 2, 0)->setProp("volume", 0.5);
        sound->play(0, 99)->stop();
        listen();
    });
    EXPECT_NEAR(heard, 0.8, 0.05);
}

} // namespace
