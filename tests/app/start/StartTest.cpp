/*
 * Plays the start of the app from launch to hand-over: first runs, updates, failing servers, full
 * disks, damaged files and killed processes. Most tests use the Start fixture, whose publish()
 * writes a small version list and its packs into the folder that the fake server serves. launch()
 * then begins the run, and handsOver() steps until the game gets a screen or an alert appears.
 * Later starts follow a restart() on the same storage, so the 77 coins of veteran() prove that the
 * save came through. The last test does the same over real HTTP.
 */
#include "app/update/VersionList.h"
#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/text/LangManager.h"
#include "core/util/Texts.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/ZipWriter.h"
#include "engine/io/Files.h"
#include "engine/net/Http.h"
#include "engine/services/Alerts.h"
#include "engine/services/Services.h"
#include "kit/GameTest.h"
#include "kit/Gestures.h"
#include "kit/Outside.h"
#include "kit/ServerProcess.h"
#include "player/User.h"
#include "shell/Display.h"
#include "shell/Language.h"
#include "state/AppState.h"
#include "state/CurrentNetwork.h"
#include "state/SharedManager.h"
#include "ui/root/Root3d.h"

#include <filesystem>
#include <fstream>

namespace game {
namespace {

using namespace testing;
using eng::Value;
using kit::Fault;
using kit::Service;
namespace fs = std::filesystem;

constexpr const char* LIST = "version_AND_HD.xml";

/// Somebody who is past the comic and the first level.
Value veteran() {
    return Value::object({{"isSplashShowed", true}, {"mirel_level", 1005}, {"coins", 77}});
}

/// The installation is the real one. The server offers only a few small packs, so that a start is quick.
class Start : public kit::GameTest {
protected:
    Start() {
        servers.settings().dataFolder = folder() + "/served";
        publish("1", {{"One", "a"}, {"Two", "a"}, {"Three", "a"}});
    }

    /// Art packs by name, each holding only that text.
    void publish(const std::string& stamp, const std::map<std::string, std::string>& packs) {
        // The list names each pack with the MD5 of its zip. A pack published again with the same
        // text keeps its checksum and counts as unchanged. One that is left out drops from the
        // list, though its zip stays in the served folder.
        const fs::path served = servers.settings().dataFolder;
        fs::create_directories(served / "art");
        std::ofstream list(served / LIST);
        list << R"(<data><version build="4" v=")" << stamp << "\">";
        for (const auto& [name, text] : packs) {
            ZipWriter zip;
            zip.add("text", text);
            const Bytes pack = zip.finish();
            std::ofstream(served / "art" / (name + ".zip")) << asText(pack);
            list << R"(<file s="200" name="art/AND_HD/)" << name << R"(.zip" v=")" << md5(pack) << "\"/>";
        }
        list << "</version></data>";
    }

    // Without a user the run takes up whatever save the storage holds, which is what later starts
    // rely on.
    void launch(const Value& user = {}) {
        kit::launchGame(servers, {.user = user, .download = true});
        kit::useBlankMap();
    }

    /// Whether it got to the hand-over; otherwise it has said what it waits for.
    static bool handsOver() {
        // An alert ends the wait as well as a hand-over, so only a start that does neither fails
        // here. Which of the two it was is left to the caller.
        EXPECT_TRUE(stepUntil([] { return !screenState().isNoScreen() || alerts().shown(); }, 60'000)) << "it hangs";
        return !screenState().isNoScreen();
    }

    // Presses away the alert that a start stops at and lets it go on. Of use only once the cause
    // is mended, as the same alert could come back otherwise.
    static bool handsOverAfterAlerts() {
        for (int alert = 0; alert < 3 && !handsOver(); ++alert)
            alerts().press();
        return !screenState().isNoScreen();
    }

    void playOnce() {
        launch(veteran());
        ASSERT_TRUE(kit::stepToFirstScreen());
        restart();
        // Drops the calls of the first run, so that a test sees only what the next start asks for.
        servers.forgetCalls();
    }

    void restartOn(const std::string& storage) {
        restart(kit::withPacks({.backend = Backend::Null, .storageDir = storage}));
    }
};

TEST_F(Start, TheFirstOneFetchesAllPacksAndTheSecondNeedsNoNetwork) {
    // Swaps the small packs of the fixture for the full set, which can then be compared with the
    // installation.
    servers.settings().dataFolder = kit::packsFolder();
    launch(veteran());
    EXPECT_TRUE(kit::findNode("Splash"));
    ASSERT_TRUE(kit::stepToFirstScreen());
    step(1000);
    EXPECT_EQ(screenState().screen, MIRELWORLD_SCREEN);
    EXPECT_FALSE(kit::findNode("Splash") || kit::findNode("MenuPanel"));
    EXPECT_TRUE(Root3d::instance().touchable());
    EXPECT_FALSE(appState().isLoading || app().keepsAwake());
    EXPECT_TRUE(appState().isInstall);
    EXPECT_EQ(files().list("art"), files().list("art", Root::Install));
    EXPECT_EQ(files().read(LIST), files().read(LIST, Root::Install));
    EXPECT_THAT(servers.names(Service::Packs), Not(Contains("PreloaderMob.zip"))) << "it was shipped";
    EXPECT_THAT(servers.names(Service::ErrorReports), IsEmpty());
    for (const HttpCall& call : http().log())
        EXPECT_THAT(call.url, StartsWith(kit::Servers::ADDRESS));
    const double installedAt = appState().firstStartApp;

    restart();
    // One day in milliseconds. The moved clock shows that firstStartApp is kept and not taken
    // anew.
    setWallClock(wallMs() + 86'400'000);
    servers.failAll(Fault::Down);
    launch();
    ASSERT_TRUE(handsOver());
    // With all servers down, a start this quick cannot have waited long for any of them.
    EXPECT_LT(nowMs(), 3000);
    EXPECT_FALSE(appState().isInstall);
    EXPECT_EQ(appState().firstStartApp, installedAt);
    EXPECT_EQ(player().coins(), 77);
}

// "One" keeps its text and is not fetched, "Two" has new text, "Four" is new, and "Three" is no
// longer listed and must leave the art folder.
TEST_F(Start, AnUpdateChangesAddsAndRemovesPacks) {
    playOnce();
    publish("2", {{"One", "a"}, {"Two", "b"}, {"Four", "a"}});
    launch();
    ASSERT_TRUE(handsOver());
    EXPECT_THAT(servers.names(Service::Packs), UnorderedElementsAre("Two.zip", "Four.zip"));
    EXPECT_THAT(files().list("art"), UnorderedElementsAre("One.zip", "Two.zip", "Four.zip"));
    EXPECT_EQ(player().coins(), 77);
}

class StartWithAServerDown : public Start, public WithParamInterface<std::tuple<Service, Fault>> {};

// A first start gets through without the save backend, or with a ping that answers anything at
// all, even rubbish. Any other case has to stop at an alert and go on after mendAll(). The later
// start has an update waiting, yet it must get through whichever service fails.
TEST_P(StartWithAServerDown, TheFirstSaysWhatItWaitsForAndALaterOneGoesOn) {
    const auto [service, fault] = GetParam();
    servers.fail(service, fault);
    launch(veteran());
    const bool pingAnswers = fault == Fault::ServerError || fault == Fault::Rubbish;
    EXPECT_EQ(handsOver(), service == Service::SaveBackend || (service == Service::Ping && pingAnswers));
    servers.mendAll();
    ASSERT_TRUE(handsOverAfterAlerts());

    restart();
    publish("2", {{"One", "b"}});
    servers.fail(service, fault);
    launch();
    EXPECT_TRUE(handsOver());
    EXPECT_EQ(player().coins(), 77);
}

// Five services with three faults each give 15 cases.
INSTANTIATE_TEST_SUITE_P(Each, StartWithAServerDown,
                         Combine(Values(Service::Configuration, Service::Ping, Service::VersionList, Service::Packs,
                                        Service::SaveBackend),
                                 Values(Fault::Down, Fault::Silence, Fault::Rubbish)));

TEST_F(Start, AFullDiskStopsTheFirstUntilThereIsRoomAndNoLaterOne) {
    files().setFreeBytes(0);
    launch(veteran());
    ASSERT_FALSE(handsOver());
    EXPECT_THAT(alerts().shown()->title, StartsWith("Not enough disk space"));
    // 1 GiB. The literal is widened to int64_t before the shift, to match a count of bytes.
    files().setFreeBytes(int64_t{1} << 30);
    ASSERT_TRUE(handsOverAfterAlerts());

    restart();
    files().setFreeBytes(0);
    launch();
    EXPECT_TRUE(handsOver());
    EXPECT_EQ(player().coins(), 77);
}

// Five files are read while whole, then all of them are damaged at once in each of four ways. Each
// round starts from the whole contents again, so the damage does not add up. The level and the
// sound asked for at the end show that usable content was found without a server.
TEST_F(Start, NoDamagedFileHoldsUpALaterOneWithoutAServer) {
    playOnce();
    servers.failAll(Fault::Down);
    std::map<std::string, Bytes> sound;
    for (const char* path : {"config.json", LIST, "config/config.zip", "sounds/sounds1.zip", "art/One.zip"})
        sound[path] = *files().read(path);
    // An empty file, the first half, zeros of the full length, and one flipped bit in the middle.
    // The last two keep the size, so a check of the size alone would pass them.
    const std::function<Bytes(Bytes)> kinds[] = {
        [](const Bytes&) { return Bytes(); },
        [](const Bytes& file) { return Bytes(file.begin(), file.begin() + std::ssize(file) / 2); },
        [](const Bytes& file) { return Bytes(file.size()); },
        [](Bytes file) {
            file[file.size() / 2] ^= 1;
            return file;
        },
    };
    for (const auto& damage : kinds) {
        for (const auto& [path, content] : sound)
            kit::putFile(path, damage(content));
        launch();
        EXPECT_TRUE(handsOver());
        EXPECT_EQ(player().coins(), 77);
        EXPECT_TRUE(TesselAssets::instance().getConfig("levels_android").has("1001"));
        EXPECT_TRUE(TesselAssets::instance().getSound("click"));
        restart();
    }
}

/// What a killed process leaves is the storage between two turns: every file but the log is replaced in one step.
class KilledStart : public Start {
protected:
    /// Copies of the storage, one for each state that it passes through until the first screen.
    std::vector<std::string> storagesOfAStart() {
        std::vector<std::string> copies;
        std::string seen;
        launch();
        const auto watch = [&] {
            // exchange() stores the new state and returns the one before, so a copy is made only
            // when something changed. The copies are numbered from "killed0" on.
            if (const std::string now = state(); std::exchange(seen, now) != now)
                fs::copy(config().storageDir, copies.emplace_back(concat(folder(), "/killed", copies.size())),
                         fs::copy_options::recursive);
            return !screenState().isNoScreen() && !appState().isLoading;
        };
        EXPECT_TRUE(stepUntil(watch, 60'000));
        return copies;
    }

    // Paths and sizes together stand for the state, so a file that appears, vanishes or changes
    // size counts as a change. Logs are left out, since they would add states that mean nothing
    // here.
    static std::string state() {
        std::string files;
        for (const auto& file : fs::recursive_directory_iterator(config().storageDir))
            if (file.is_regular_file() && !containsText(file.path().filename().string(), "log"))
                files += concat(file.path().string(), file.file_size());
        return files;
    }
};

// The servers still answer, so a start from any of the copies can fetch what is missing. At least
// six copies are required, or the walk through the states would prove little.
TEST_F(KilledStart, OfTheFirstRunIsTakenUpAgain) {
    const std::vector<std::string> storages = storagesOfAStart();
    EXPECT_GE(storages.size(), 6u);
    for (const std::string& storage : storages) {
        SCOPED_TRACE(storage);
        restartOn(storage);
        launch();
        EXPECT_TRUE(handsOver());
        EXPECT_THAT(files().list("art"), IsSupersetOf({"One.zip", "Two.zip", "Three.zip"}));
    }
}

// Here the servers are down after the kill, so each copy has to hold a playable game by itself,
// wherever the update was interrupted.
TEST_F(KilledStart, OfAnUpdateStillPlaysOffline) {
    playOnce();
    publish("2", {{"One", "b"}, {"Four", "a"}});
    const std::vector<std::string> storages = storagesOfAStart();
    servers.failAll(Fault::Down);
    for (const std::string& storage : storages) {
        SCOPED_TRACE(storage);
        restartOn(storage);
        launch();
        EXPECT_TRUE(handsOver());
        EXPECT_EQ(player().coins(), 77);
    }
}

TEST_F(Start, WithoutTheLoadingArtTheSplashStillGoes) {
    // The pack is there and sound as a zip, but holds only a text and none of the art for the
    // loading screen.
    publish("1", {{"PreloaderMob", "empty"}});
    playOnce();
    launch();
    ASSERT_TRUE(kit::stepToFirstScreen());
    EXPECT_FALSE(kit::findNode("Splash"));
    EXPECT_TRUE(Root3d::instance().touchable());
}

TEST_F(Start, ANetworkOfTheLaunchThatCannotBeHadGivesWayToNone) {
    for (const char* argument : {"--network=fbm", "--network=okm", "--network=mmm"}) {
        restart(kit::withPacks({.backend = Backend::Null, .arguments = {argument}}));
        launch();
        ASSERT_TRUE(handsOver()) << argument;
        EXPECT_TRUE(CurrentNetwork::isNO());
    }
}

TEST_F(Start, SpeaksTheStoredLanguageOrTheDevicesOrEnglish) {
    // With nothing stored the device decides: "de" is taken as it is, while "ko" gives way to
    // "en". In the last case the stored "jp" wins over the device and is turned into "ja". The
    // result is also written back to the settings.
    const std::tuple<Value, const char*, const char*> CASES[] = {
        {{}, "de", "de"}, {{}, "ko", "en"}, {"jp", "de", "ja"}};
    for (const auto& [stored, device, expected] : CASES) {
        SharedManager::setSetting(SharedManager::KEY_COOKIES, SharedManager::LANG, stored);
        services().setFact("language", device);
        launch();
        ASSERT_TRUE(stepUntil([] { return appState().langReady; }, 10'000));
        EXPECT_EQ(LangManager::currentLanguageName(), expected);
        EXPECT_TRUE(LangManager::hasText("exit_title"));
        EXPECT_EQ(SharedManager::getSetting(SharedManager::KEY_COOKIES, SharedManager::LANG), expected);
        restart();
    }
}

TEST_F(Start, AShortcutNeedsNoServerAndTellsNoneOfItsSave) {
    for (const char* host : {kit::Servers::ADDRESS, ""}) {
        // The comparison makes the two folder names differ, so the second round does not find the
        // storage of the first.
        restartOn(concat(folder(), "/throwaway", *host != 0));
        servers.connect();
        // Qualified because the launch() of the fixture hides this one, and the fixture's has no
        // way to pass a shortcut.
        game::launch({.assetHost = host, .shortcut = Shortcut{.level = 1042}});
        kit::useBlankMap();
        std::optional<int> started;
        // Stands in for the game screen and notes the level it is asked to open. The shortcut's
        // 1042 must arrive here and in the player alike.
        screenTable().game = [&](int level, auto, auto) -> ScreenRef<GameScreenFace> {
            started = level;
            return {};
        };
        EXPECT_TRUE(stepUntil([&] { return started.has_value(); }, 10'000));
        EXPECT_EQ(started, 1042);
        EXPECT_EQ(player().mirel_level(), 1042);
        EXPECT_THAT(servers.names(Service::SaveBackend), IsEmpty());
        for (const HttpCall& call : http().log())
            EXPECT_THAT(call.url, Not(HasSubstr("example"))) << "nothing leaves the machine";
    }
}

// Runs in real time against a separate server process, without the fixture and its stepping. The
// frame handler therefore has to end run() itself. It also leaves at an alert, so a failed start
// ends with handedOver still false instead of waiting on.
TEST(RealStart, TheFirstOneOverRealHttp) {
    const kit::ServerProcess server;
    const kit::TemporaryFolder storage;
    bool handedOver = false;
    run(kit::withPacks({.backend = Backend::Null, .simulated = false, .storageDir = storage.path()}), [&] {
        launch({.assetHost = server.address()});
        kit::useBlankMap();
        app().on(App::FRAME, nullptr, [&] {
            handedOver = !screenState().isNoScreen();
            if (handedOver || alerts().shown())
                app().exit();
        });
    });
    EXPECT_TRUE(handedOver);
    // Equal sizes show that the list and a pack arrived in full.
    for (const char* file : {LIST, "art/Boosters.zip"})
        EXPECT_EQ(fs::file_size(fs::path(storage.path()) / file), fs::file_size(fs::path(kit::packsFolder()) / file));
}

} // namespace
} // namespace game
