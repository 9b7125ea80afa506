/*
 * Tests the asset updater against a simulated server, clock, disk and alert window. The fixture is
 * itself the updater's listener and notes the texts, progress and events that it is sent. Most
 * tests follow one path: publish() routes a ping, a list and its packs, begin() starts the
 * updater, stepping the clock lets the replies arrive, and then the stored files and the request
 * log are checked. nextRun() plays a restart of the game: stored files stay, while the routes and
 * the log start empty, so a run without a publish() is a run without a network.
 */
#include "app/update/FileSaver.h"
#include "app/update/UpdateManagerMobile.h"
#include "core/util/Printable.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Unicode.h"
#include "engine/formats/Zip.h"
#include "engine/formats/ZipWriter.h"
#include "engine/io/Files.h"
#include "engine/net/Http.h"
#include "engine/services/Alerts.h"
#include "kit/EngineTest.h"
#include "kit/Outside.h"
#include "state/AppState.h"
#include "state/ServerSettings.h"

#include <filesystem>
#include <fstream>

namespace game {
namespace {

using namespace testing;
using eng::Ref;

constexpr const char* LIST = "version_AND_HD.xml";
constexpr const char* PING = "http://ping.test/";
constexpr const char* HOST = "http://update.test";
constexpr int64_t MB = 1024 * 1024;

/// A pack's path on the server, and the text that it holds.
using Packs = std::map<std::string, std::string>;

// listOf() and publish() each build the pack anew, so equal text must give equal bytes; otherwise
// the digest in the list would not fit the pack that is served.
Bytes packHolding(const std::string& text) {
    ZipWriter zip;
    zip.add("content", text);
    return zip.finish();
}

// `build` is pasted in right behind the stamp's quote, so it must start with a space, or be "" for
// a list without a build. For example listOf("1", {}) gives <data><version v="1"
// build="4"></version></data>. Packs is a sorted map, so the entries come in the order of their
// paths.
std::string listOf(const std::string& stamp, const Packs& packs, const std::string& build = R"( build="4")") {
    std::string xml = concat(R"(<data><version v=")", stamp, "\"", build, ">");
    for (const auto& [name, text] : packs) {
        const Bytes pack = packHolding(text);
        // Digest and size are those of the finished archive, not of the text inside it.
        xml += concat(R"(<file name=")", name, R"(" v=")", md5(pack), R"(" s=")", pack.size(), "\"/>");
    }
    return xml + "</version></data>";
}

/// "" for one that is missing.
std::string stored(const std::string& path) {
    const std::optional<Bytes> pack = files().read(path);
    return pack ? *Zip(*pack).text("content") : "";
}

std::string alertTitle() {
    return alerts().shown() ? alerts().shown()->title : "";
}

/// What may become of a file.
std::vector<Bytes> damagedForms(const Bytes& file) {
    // Gives an empty file, the first half, a fresh buffer of equal length and a copy with one bit
    // turned over. The last two keep the length, so a check by size alone would miss them. The
    // file must not be empty, because its middle byte is changed.
    Bytes flipped = file;
    flipped[file.size() / 2] ^= 1;
    return {{}, Bytes(file.begin(), file.begin() + std::ssize(file) / 2), Bytes(file.size()), flipped};
}

// Names run from PackA onwards, so a count of 3 ends at PackC and one of 20 at PackT; beyond 26
// the letters run out.
Packs manyPacks(int count, const std::string& text) {
    Packs packs;
    for (int i = 0; i < count; ++i)
        packs[concat("art/AND_HD/Pack", std::string(1, static_cast<char>('A' + i)), ".zip")] = text;
    return packs;
}

class Updater : public kit::EngineTest, public UpdateManagerMobile::Listener {
protected:
    // The folder given as dataDir plays the installed game; addInstalled() and ship() fill it
    // before begin().
    Updater() { restart({.backend = Backend::Null, .dataDir = folder() + "/installed"}); }

    void setText(const std::string& text) override { texts.push_back(text); }
    void updateComplete() override { completeAtMs = nowMs(); }

    // Writes straight to the disk, not through files(), since this is the installed folder and not
    // the storage that the updater fills.
    void addInstalled(const std::string& path, ByteView content) {
        const std::filesystem::path file = folder() + "/installed/" + path;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << asText(content);
    }
    void ship(const std::string& path, ByteView content) { addInstalled("AND/" + path, content); }

    // packMs delays the packs alone; ping and list answer at once. A later route for the same
    // address replaces the earlier one, so a test can publish first and then break a single reply.
    // The updater adds queries such as "?7", which is why routes are matched by the start of an
    // address.
    void publish(const std::string& stamp, const Packs& packs, double packMs = 0,
                 const std::string& build = R"( build="4")") {
        kit::serve(PING, "ok");
        kit::serve(concat(HOST, "/", LIST), listOf(stamp, packs, build));
        for (const auto& [name, text] : packs)
            http().route(concat(HOST, "/", name), HttpReply{.afterMs = packMs, .body = packHolding(text)});
    }

    // Settings and handlers have to be in place before init(), because the shipped packs are
    // already copied, and ASSETS_SYNCED sent, by the time it returns.
    void begin() {
        serverSettings().PING_HOST = PING;
        serverSettings().updateServerURL = HOST;
        appState().onLoadPartProgress = [this](auto, double fraction, auto) { progress.push_back(fraction); };
        updater = make<UpdateManagerMobile>(*this);
        updater->on(UpdateManagerMobile::ASSETS_SYNCED, nullptr, [this] { synced = true; });
        updater->on(UpdateManagerMobile::ASSETS_LOADER_COMPLETE, nullptr, [this] { ++ends; });
        updater->init();
    }

    // True at once if the run has already ended, so a second run needs nextRun() first to set
    // `ends` back.
    bool endsWithin(double ms) {
        return stepUntil([this] { return ends > 0; }, ms);
    }

    void nextRun() {
        // The old manager is let go before the engine restarts beneath it. Only `ends` is set
        // back; synced, texts, progress and completeAtMs keep what earlier runs left.
        updater = nullptr;
        ends = 0;
        restart();
    }

    /// An earlier run has fetched these.
    void install(const Packs& packs) {
        // Leaves the packs stored together with a list of stamp "1", so a later publish() needs
        // another stamp to count as an update. The assertion leaves only this function when it
        // fails, not the test that called it.
        publish("1", packs);
        begin();
        ASSERT_TRUE(endsWithin(5000));
        nextRun();
    }

    static int asked(const std::string& prefix) {
        return static_cast<int>(
            std::ranges::count_if(http().log(), [&](const HttpCall& call) { return call.url.starts_with(prefix); }));
    }
    // The list lies on the same host as the packs, so its requests are taken off again: one list
    // and five packs give 6 - 1 = 5. Pings go to another host and do not count.
    static int downloads() { return asked(HOST) - asked(concat(HOST, "/", LIST)); }

    Ref<UpdateManagerMobile> updater;
    std::vector<std::string> texts;
    std::vector<double> progress;
    // -1 until updateComplete() comes.
    int64_t completeAtMs = -1;
    bool synced = false;
    int ends = 0;
};

TEST_F(Updater, CopiesShippedPacksOfItsQualityWhereStorageHasNone) {
    ship("HD/Map.zip", packHolding("hd"));
    ship("SD/Small.zip", packHolding("sd"));
    ship("config/config.zip", packHolding("shipped"));
    ship("sounds/sounds1.zip", packHolding("shipped"));
    ship(LIST, listOf("1", {{"config/config.zip", "shipped"}}, ""));
    // This one is stored before the start, so the shipped pack of the same name must not overwrite
    // it.
    kit::putFile("sounds/sounds1.zip", packHolding("downloaded"));

    begin();
    EXPECT_TRUE(synced);
    EXPECT_THAT(files().list("art"), ElementsAre("Map.zip"));
    EXPECT_EQ(stored("config/config.zip"), "shipped");
    EXPECT_EQ(stored("sounds/sounds1.zip"), "downloaded");

    EXPECT_FALSE(endsWithin(20'000)) << "the shipped list allows no start without a network";
    EXPECT_EQ(alertTitle(), "No connection");
}

TEST_F(Updater, DownloadsFiveAtATimeAndStoresTheListLast) {
    publish("7", manyPacks(12, "a"), 700);
    // The list's address carries a "rev" that follows the clock, so the clock is fixed to make the
    // expected address the same on each run.
    setWallClock(1'700'000'000'000);
    begin();
    step(100);
    EXPECT_EQ(http().log()[1].url, concat(HOST, "/", LIST, "?rev=236011111100300100"));
    EXPECT_EQ(http().log()[2].url, concat(HOST, "/art/AND_HD/PackA.zip?7"));
    EXPECT_EQ(downloads(), 5);
    // At 1500 ms the third round is under way: five packs asked for at 0, five at 700 and two at
    // 1400. All 12 are requested but the last two have not arrived, so the list must not be stored
    // yet; its presence would claim a finished update.
    step(1400);
    EXPECT_EQ(downloads(), 12);
    EXPECT_FALSE(files().exists(LIST));

    ASSERT_TRUE(endsWithin(5000));
    EXPECT_EQ(files().list("art").size(), 12u);
    EXPECT_EQ(files().readText(LIST), listOf("7", manyPacks(12, "a")));
    // Three rounds of 700 ms make 2100, and the updater waits 600 more, so updateComplete() comes
    // at 2700 and the final event at 2750.
    EXPECT_EQ(completeAtMs, 3 * 700 + 600);
    EXPECT_EQ(nowMs(), completeAtMs + 50);
    EXPECT_TRUE(std::ranges::is_sorted(progress));
    EXPECT_THAT(progress, AllOf(Contains(DoubleEq(5.0 / 12)), Contains(1)));
    EXPECT_THAT(texts, AllOf(Contains("Connection"), Contains("Downloading updates")));
}

TEST_F(Updater, ChangesAddsAndRemovesPacks) {
    install({{"art/AND_HD/Same.zip", "a"},
             {"art/AND_HD/Changed.zip", "a"},
             {"art/AND_HD/Gone.zip", "a"},
             {"sounds/gone.zip", "a"}});
    kit::putFile("art/folder/file", "x");
    kit::putFile("config/folder/file", "x");

    // Same.zip keeps its digest and is not fetched, which leaves two downloads, the changed pack
    // and the new one. What the list no longer names goes from art and config, but stays in
    // sounds.
    publish("2", {{"art/AND_HD/Same.zip", "a"}, {"art/AND_HD/Changed.zip", "b"}, {"config/new.zip", "c"}});
    begin();
    ASSERT_TRUE(endsWithin(5000));
    EXPECT_EQ(downloads(), 2);
    EXPECT_THAT(files().list("art"), ElementsAre("Changed.zip", "Same.zip"));
    EXPECT_THAT(files().list("config"), ElementsAre("new.zip"));
    EXPECT_THAT(files().list("sounds"), ElementsAre("gone.zip"));
    // The quality folder is dropped on the way to storage: art/AND_HD/Changed.zip on the server
    // becomes art/Changed.zip.
    EXPECT_EQ(stored("art/Changed.zip"), "b");
}

TEST_F(Updater, AnEqualStampTouchesNothingAndANewOneAloneOnlyTidies) {
    install({{"art/AND_HD/Map.zip", "a"}});
    kit::putFile("art/Stray.zip", "x");
    // The stamp is that of the stored list, so the different packs behind it are not even looked
    // at and the stray file stays.
    publish("1", {{"art/AND_HD/Other.zip", "b"}});
    begin();
    ASSERT_TRUE(endsWithin(100));
    EXPECT_THAT(files().list("art"), ElementsAre("Map.zip", "Stray.zip"));

    nextRun();
    // With a new stamp but the same digest nothing is fetched, yet the stray file goes and the new
    // list is stored.
    publish("2", {{"art/AND_HD/Map.zip", "a"}});
    begin();
    ASSERT_TRUE(endsWithin(100));
    EXPECT_EQ(downloads(), 0);
    EXPECT_THAT(files().list("art"), ElementsAre("Map.zip"));
    EXPECT_THAT(*files().readText(LIST), HasSubstr(R"(v="2")"));
}

TEST_F(Updater, AReplyThatIsNoListChangesNothing) {
    install({{"art/AND_HD/Map.zip", "a"}});
    const std::optional<std::string> list = files().readText(LIST);
    // Besides text that is no list there are a list without packs, one with a path that begins
    // with a dot and one whose path ends in "..". All five must leave the stored packs and list as
    // they were and still let the game start.
    for (const std::string& reply : {std::string("not xml"), std::string("<html><body/></html>"), listOf("2", {}),
                                     listOf("2", {{".stores/as", "b"}}), listOf("2", {{"art/AND_HD/..", "b"}})}) {
        SCOPED_TRACE(reply);
        kit::serve(PING, "ok");
        // Routed for the whole host, so the list's address gets this reply whatever its query is.
        kit::serve(HOST, reply);
        begin();
        EXPECT_TRUE(endsWithin(100));
        EXPECT_EQ(stored("art/Map.zip"), "a");
        EXPECT_EQ(files().readText(LIST), list);
        nextRun();
    }
}

TEST_F(Updater, AFirstStartAsksForANetworkWithoutSpinning) {
    // A list that breaks off counts as none, and no earlier run has finished, so the game cannot
    // start without a network.
    kit::putFile(LIST, "<data><vers");
    begin();
    step(10'000);
    EXPECT_EQ(alertTitle(), "No connection");
    EXPECT_EQ(texts.back(), "Waiting for connection");

    http().clearLog();
    alerts().press();
    step(3000);
    EXPECT_EQ(alertTitle(), "");
    // Four checks in 3000 ms fit one at the press and one after each full second, at 0, 1000, 2000
    // and 3000. More would mean that the updater asks without a pause.
    EXPECT_EQ(asked(PING), 4);
    step(1000);
    EXPECT_EQ(alertTitle(), "No connection");

    publish("1", {{"config/config.zip", "a"}});
    alerts().press();
    EXPECT_TRUE(endsWithin(3000));
}

TEST_F(Updater, ADamagedOrWrongDownloadIsTriedAgainASecondLater) {
    int version = 0;
    for (const Bytes& wrong : {toBytes("no archive"), packHolding("another")}) {
        // The stamp must differ in each round, or the second would find its list already stored
        // and fetch nothing.
        const std::string text = concat("version ", ++version);
        publish(text, {{"config/config.zip", text}});
        kit::serve(concat(HOST, "/config/config.zip"), asText(wrong));
        begin();
        step(2500);
        // Tries at 0, 1000 and 2000 ms. The second wrong reply is a sound archive, so only its
        // digest gives it away.
        EXPECT_EQ(downloads(), 3);
        EXPECT_NE(files().read("config/config.zip"), wrong);

        publish(text, {{"config/config.zip", text}});
        EXPECT_TRUE(endsWithin(2000));
        EXPECT_EQ(stored("config/config.zip"), text);
        nextRun();
    }
}

TEST_F(Updater, DigestsMayComeInCapitalLetters) {
    publish("1", {{"config/config.zip", "a"}});
    std::string list = listOf("1", {{"config/config.zip", "a"}});
    const std::string digest = md5(packHolding("a"));
    // Must come after publish(), whose own route for the list would otherwise win.
    kit::serve(concat(HOST, "/", LIST), list.replace(list.find(digest), digest.size(), upper(digest)));
    begin();
    EXPECT_TRUE(endsWithin(5000));
}

TEST_F(Updater, APackThatIsNoLongerTheOneThatWasStoredIsFetchedAgain) {
    addInstalled("config/config.zip", packHolding("old"));
    addInstalled(LIST, listOf("0", {{"config/config.zip", "old"}}));
    const Packs packs = {{"art/AND_HD/Map.zip", "a"}, {"config/config.zip", "new"}, {"sounds/sounds1.zip", "a"}};
    install(packs);
    // The stamp stays "1", so a fetch here comes from looking at the stored packs and not from a
    // new list.
    const auto startAgain = [&] {
        nextRun();
        publish("1", packs);
        begin();
        ASSERT_TRUE(endsWithin(5000));
        EXPECT_EQ(stored("art/Map.zip"), "a");
        EXPECT_EQ(stored("config/config.zip"), "new");
    };
    for (const Bytes& content : {Bytes(), packHolding("another version")}) {
        kit::putFile("art/Map.zip", content);
        startAgain();
        EXPECT_EQ(downloads(), 1);
    }
    for (const char* path : {"art/Map.zip", "config/config.zip"})
        files().remove(path);
    startAgain();
    EXPECT_EQ(downloads(), 2) << "the installed configuration is older";
}

TEST_F(Updater, AnUpdateThatBrokeOffFetchesOnlyTheRest) {
    install(manyPacks(3, "first"));
    const Packs packs = manyPacks(3, "the second");
    publish("2", packs);
    // Packs A and C still arrive, so the next run has only PackB left to fetch.
    kit::serve(concat(HOST, "/art/AND_HD/PackB.zip"), "", 404);
    begin();
    ASSERT_TRUE(endsWithin(10'000));
    nextRun();
    publish("2", packs);
    begin();
    ASSERT_TRUE(endsWithin(5000));
    EXPECT_EQ(downloads(), 1);
    EXPECT_EQ(stored("art/PackB.zip"), "the second");
}

TEST_F(Updater, ADamagedListOrOneOfAnotherBuildHoldsUpNoStart) {
    const Packs packs = manyPacks(3, "a");
    install(packs);
    const Bytes list = *files().read(LIST);
    std::vector<Bytes> bad = damagedForms(list);
    // A list that is whole but belongs to build 5 is to be treated like the damaged ones.
    bad.push_back(toBytes(listOf("9", packs, R"( build="5")")));
    for (const Bytes& content : bad) {
        SCOPED_TRACE(asText(content));
        kit::putFile(LIST, content);
        // No route is set here. Unlike a first start with a broken list, an earlier run has
        // finished, and its packs are enough to play.
        begin();
        EXPECT_TRUE(endsWithin(5000)) << "without a network";
        nextRun();
        publish("1", packs);
        begin();
        EXPECT_TRUE(endsWithin(100));
        EXPECT_EQ(downloads(), 0);
        nextRun();
        // The run with a network has put the list back byte for byte, so the next round starts
        // from a good state.
        EXPECT_EQ(files().read(LIST), list);
    }
}

TEST_F(Updater, AServerThatIsABuildAheadHoldsUpNoStart) {
    install(manyPacks(3, "a"));
    const auto publishNext = [this] { publish("2", manyPacks(3, "next"), 0, R"( build="5")"); };
    publishNext();
    begin();
    ASSERT_TRUE(endsWithin(5000));
    nextRun();
    begin();
    EXPECT_TRUE(endsWithin(5000)) << "without a network";
    nextRun();
    publishNext();
    // The extra line break is a mark: if the updater stored the list again, it would be gone.
    const std::string list = *files().readText(LIST) + "\n";
    kit::putFile(LIST, list);
    begin();
    EXPECT_TRUE(endsWithin(100));
    nextRun();
    EXPECT_EQ(files().readText(LIST), list) << "there was nothing to update";
}

TEST_F(Updater, PacksThatNeverComeCountAsNoNetwork) {
    const auto publishBroken = [this] {
        publish("2", {{"config/config.zip", "b"}});
        kit::serve(concat(HOST, "/config/config.zip"), "", 404);
    };
    publishBroken();
    begin();
    EXPECT_FALSE(endsWithin(10'000));
    EXPECT_EQ(alertTitle(), "No connection");

    nextRun();
    install({{"config/config.zip", "a"}});
    publishBroken();
    begin();
    EXPECT_TRUE(endsWithin(10'000));
    EXPECT_THAT(*files().readText(LIST), HasSubstr(R"(v="1")"));
}

TEST_F(Updater, WhileDownloadsRunOnlyTheThirdFailedCheckEndsThem) {
    install(manyPacks(20, "a"));
    publish("2", manyPacks(20, "b"), 2900);
    begin();
    step(500);
    http().route(PING, HttpReply{.error = HttpError::NO_CONNECTION});
    EXPECT_FALSE(endsWithin(9000));
    ASSERT_TRUE(endsWithin(2000));

    step(10'000);
    // Each round takes 2900 ms, so three rounds of five, PackA to PackO, are stored at 8700. PackP
    // belongs to the fourth, which would need until 11600, but the checks end the run before that.
    EXPECT_EQ(stored("art/PackO.zip"), "b");
    EXPECT_EQ(stored("art/PackP.zip"), "a") << "it was under way, and must not change under the running game";
    EXPECT_THAT(*files().readText(LIST), HasSubstr(R"(v="1")"));
    EXPECT_EQ(ends, 1);
}

TEST_F(Updater, DownloadsThatFindTheConnectionAgainTakeTheAlertAway) {
    const auto down = [](const std::string& prefix) {
        http().route(prefix, HttpReply{.error = HttpError::NO_CONNECTION});
    };
    publish("1", manyPacks(12, "a"), 700);
    begin();
    step(900);
    down(PING);
    // The five packs of the first round are stored by now; every address is cut so that the rest
    // cannot arrive.
    for (const auto& [name, text] : manyPacks(12, "a"))
        down(concat(HOST, "/", name));
    step(12'000);
    EXPECT_EQ(alertTitle(), "No connection");

    publish("1", manyPacks(12, "a"));
    // Nobody presses the alert here; the retried downloads must close it themselves.
    EXPECT_TRUE(endsWithin(5000));
    EXPECT_EQ(alertTitle(), "");
}

TEST_F(Updater, WaitsForRoomWithOneAlertAtATime) {
    ship("sounds/big.zip", Bytes(2 * MB));
    publish("1", manyPacks(7, "a"), 100);
    // Less than the 2 MB of the shipped pack, so the copying itself stops, before ASSETS_SYNCED.
    files().setFreeBytes(MB);
    begin();
    EXPECT_EQ(alertTitle(), "Not enough disk space!");
    EXPECT_FALSE(synced);

    files().setFreeBytes(40 * MB);
    alerts().press();
    step(800);
    EXPECT_TRUE(synced);
    // 30 MB is too little to go on and 31 MB is enough. Five of the seven packs have been asked
    // for, and a minute of waiting must neither ask for more nor pile up alerts: one press leaves
    // none open.
    files().setFreeBytes(30 * MB);
    step(60'000);
    EXPECT_EQ(alertTitle(), "Not enough disk space");
    EXPECT_EQ(downloads(), 5);

    files().setFreeBytes(31 * MB);
    alerts().press();
    EXPECT_EQ(alertTitle(), "");
    EXPECT_TRUE(endsWithin(2000));
}

TEST_F(Updater, TheSaverGivesUpOnAFullDisk) {
    kit::putFile("file", "old");
    files().setFreeBytes(0);
    const auto saver = make<FileSaver>("file", toBytes("new"));
    bool failed = false;
    saver->on(FileSaver::IO_ERROR, nullptr, [&] { failed = true; });
    saver->start();
    step(10);
    EXPECT_TRUE(failed);
    // A failed save must leave the earlier content whole.
    EXPECT_EQ(files().readText("file"), "old");
}

} // namespace
} // namespace game
