#include "engine/io/Files.h"

#include "engine/io/detail/Disk.h"
#include "kit/EngineTest.h"
#include "kit/Outside.h"

#include <csignal>
#include <filesystem>
#include <fstream>
#include <sys/resource.h>
#include <thread>

using namespace eng;
using namespace std::string_literals;
using testing::ElementsAre;

using FilesTest = kit::EngineTest;

TEST_F(FilesTest, WritesReadsAndLists) {
    EXPECT_GT(files().freeBytes(Root::Documents), 0);
    ASSERT_TRUE(files().write("packs/b/notes.txt", "\xEF\xBB\xBFone"));
    ASSERT_TRUE(files().append("packs/b/notes.txt", " two"));
    ASSERT_TRUE(files().write("packs/a", ""));
    ASSERT_TRUE(files().write("packs/.hidden", "x"));
    ASSERT_TRUE(files().write("packs/a", "other", Root::Documents));

    EXPECT_EQ(files().readText("packs/b/notes.txt"), "one two");
    EXPECT_EQ(files().size("packs/b/notes.txt"), 10);
    EXPECT_EQ(files().read("packs/a"), Bytes());
    EXPECT_THAT(files().list("packs/"), ElementsAre("a", "b"));
    EXPECT_THAT(files().list("."), ElementsAre("packs"));
    EXPECT_TRUE(files().isFolder("packs/b"));
    EXPECT_FALSE(files().read("packs/b"));
    EXPECT_EQ(files().size("missing"), 0);
    EXPECT_THAT(files().list("missing"), ElementsAre());
}

TEST_F(FilesTest, NoPathLeadsOutOfItsRoot) {
    restart({.backend = Backend::Null, .dataDir = folder() + "/root/data", .storageDir = folder() + "/root"});
    ASSERT_TRUE(files().write("data/x", "kept"));
    for (const std::string& path : {""s, ".."s, "../root/data/x"s, "data/../data/x"s, "/data/x"s, "data\\x"s,
                                    "data/x\0y"s, folder() + "/root/data/x"}) {
        SCOPED_TRACE(path);
        EXPECT_FALSE(files().exists(path) || files().read(path) || !files().list(path).empty());
        EXPECT_FALSE(files().write(path, "no") || files().append(path, "no") || files().makeFolder(path));
        EXPECT_FALSE(files().remove(path) || files().copy(path, "y") || files().move("data/x", path));
    }
    EXPECT_FALSE(files().remove("./"));
    EXPECT_FALSE(files().write("x", "no", Root::Install) || files().remove("x", Root::Install));
    EXPECT_TRUE(files().copy("x", "copy", Root::Install, Root::Documents));
    EXPECT_EQ(files().readText("copy", Root::Documents), "kept");
}

TEST_F(FilesTest, AWriteThatBreaksOffLeavesTheOldContent) {
    ASSERT_TRUE(files().write("save", "old"));
    ASSERT_TRUE(files().write("large", Bytes(5000)));
    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    const rlimit tight = {1000, usual.rlim_max};
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &tight);
    const bool written = files().write("save", Bytes(5000)) || files().copy("large", "save");
    setrlimit(RLIMIT_FSIZE, &usual);
    std::signal(SIGXFSZ, handler);

    EXPECT_FALSE(written);
    EXPECT_EQ(files().readText("save"), "old");
}

TEST_F(FilesTest, WritersOfOneFileNeverGetIntoEachOthersWay) {
    const std::string path = folder() + "/save";
    int written = 0;
    const auto write = [&](uint8_t mark) {
        int done = 0;
        for (int time = 0; time < 200; ++time)
            done += disk::replace(path, Bytes(100'000, mark), {});
        return done;
    };
    std::thread other([&] { written = write(1); });
    EXPECT_EQ(write(2), 200);
    other.join();
    EXPECT_EQ(written, 200);
    const Bytes content = *disk::read(path);
    EXPECT_EQ(content, Bytes(100'000, content[0]));
}

TEST_F(FilesTest, CopyAndMoveReplaceTheTargetAndNeverLoseTheSource) {
    kit::putFile("new/a", "1");
    kit::putFile("old/b", "2");
    EXPECT_TRUE(files().copy("new", "old"));
    EXPECT_THAT(files().list("old"), ElementsAre("a"));
    EXPECT_TRUE(files().move("old/a", "deep/er/a"));
    EXPECT_FALSE(files().exists("old/a"));

    EXPECT_FALSE(files().move("missing", "new"));
    EXPECT_FALSE(files().move("new/a", "new"));
    EXPECT_FALSE(files().copy("new", "new/inner"));
    EXPECT_TRUE(files().move("new", "./new"));
    EXPECT_EQ(files().readText("new/a"), "1");

    EXPECT_TRUE(files().remove("deep"));
    EXPECT_TRUE(files().remove("deep"));
    EXPECT_THAT(files().list("."), ElementsAre("new", "old"));
}

TEST_F(FilesTest, AreThePlayersAlone) {
    namespace fs = std::filesystem;
    fs::create_directories(folder() + "/data/AND");
    std::ofstream(folder() + "/data/AND/pack.zip") << "open to all";
    restart({.backend = Backend::Null, .dataDir = folder() + "/data"});
    ASSERT_TRUE(files().write("keltora/settings.dat", "id", Root::Documents) && files().append("log.txt", "line") &&
                files().makeFolder("a/b") && files().copy("AND", "art", Root::Install, Root::Storage));

    const auto others = fs::perms::group_all | fs::perms::others_all;
    EXPECT_EQ(fs::status(folder() + "/storage").permissions() & others, fs::perms::none);
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder() + "/storage"))
        EXPECT_EQ(entry.status().permissions() & others, fs::perms::none) << entry.path();
}

TEST_F(FilesTest, LaterWorkReportsInOrderUnlessItsOwnerIsGone) {
    std::vector<std::string> heard;
    const auto onWritten = [&](bool ok) { heard.push_back(ok ? "written" : "failed"); };
    const auto onRead = [&](std::optional<Bytes> bytes) { heard.push_back(bytes ? textOf(*bytes) : "none"); };
    const Ref<Object> owner = make<Object>();
    files().writeLater("a", toBytes("abc"), onWritten);
    files().writeLater("../a", {}, onWritten);
    files().writeLater("b", {}, onWritten, owner);
    files().readLater("a", onRead, [&](double loaded, double total) { heard.push_back(loaded == total ? "all" : ""); });
    files().readLater("missing", onRead);
    files().readLater("a", onRead, {}, owner);
    owner->dispose();
    EXPECT_THAT(heard, ElementsAre());

    step(0);
    EXPECT_THAT(heard, ElementsAre("written", "failed", "all", "abc", "none"));
    EXPECT_TRUE(files().exists("b"));
}
