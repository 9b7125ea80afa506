#include "engine/io/Store.h"

#include "engine/io/Files.h"
#include "engine/io/StorageWatch.h"
#include "kit/EngineTest.h"
#include "kit/Outside.h"

#include <csignal>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

using namespace eng;

namespace {

namespace fs = std::filesystem;

class StoreTest : public kit::EngineTest {
protected:
    static Value saved() { return Store::open("save")->data(); }

    static bool flushWith(const Value& a) {
        saved().set("a", a);
        return Store::open("save")->flush();
    }

    /// Runs `work` in a copy of this process, which is killed at its end at the latest.
    static pid_t inAnotherProcess(const std::function<void()>& work) {
        const pid_t child = fork();
        if (child == 0) {
            guarded(work);
            raise(SIGKILL);
        }
        return child;
    }
};

TEST_F(StoreTest, NamesAndPlacesTellStoresApart) {
    EXPECT_EQ(Store::open("user/1"), Store::open("user//1"));
    EXPECT_FALSE(Store::open("../user"));
    EXPECT_FALSE(Store::open(""));
    Store::open("user/1")->data().set("coins", 5);
    Store::open("user/1", Store::Place::Plain)->data().set("coins", 6);
    Store::open("user")->data().set("coins", 7);
    restart();
    EXPECT_EQ(Store::open("user/1")->data()["coins"], 5);
    EXPECT_EQ(Store::open("user/1", Store::Place::Plain)->data()["coins"], 6);
    EXPECT_EQ(Store::open("user")->data()["coins"], 7);
}

TEST_F(StoreTest, IsFlushedAfterTheListenersOfDeactivate) {
    const std::string path = Store::open("save")->path();
    saved().set("a", 1);
    app().on(App::DEACTIVATE, nullptr, [] { saved().set("b", 2); });
    step(1000);
    EXPECT_FALSE(files().exists(path));
    app().setBackground(true);
    step(0);
    EXPECT_EQ(files().readText(path), R"({"a":1,"b":2})");
}

TEST_F(StoreTest, AFailedFlushIsMadeUpAndClearingLeavesNoBackup) {
    ASSERT_TRUE(flushWith(1));
    files().setFreeBytes(0);
    EXPECT_TRUE(flushWith(1));
    EXPECT_FALSE(flushWith(2));
    files().setFreeBytes(1000);
    EXPECT_TRUE(flushWith(2));
    EXPECT_EQ(files().readText(Store::open("save")->path()), R"({"a":2})");

    const Value live = saved();
    EXPECT_TRUE(Store::open("save")->clear());
    EXPECT_TRUE(live.empty());
    restart();
    EXPECT_EQ(saved(), Value::object());
}

TEST_F(StoreTest, ADamagedFileIsKeptAndTheOneBeforeItIsRead) {
    waitpid(inAnotherProcess([] { flushWith(1), flushWith(2); }), nullptr, 0);
    EXPECT_EQ(saved()["a"], 2);

    const std::string path = Store::open("save")->path();
    kit::putFile(path, R"({"a")");
    restart();
    EXPECT_EQ(saved()["a"], 1);

    ASSERT_TRUE(flushWith(3));
    kit::putFile(path, "[]");
    kit::putFile(path + ".bak", "");
    restart();
    EXPECT_EQ(saved(), Value::object());
    EXPECT_EQ(files().readText(path + ".damaged1"), R"({"a")");
    EXPECT_EQ(files().readText(path + ".damaged2"), "[]");

    takeLog();
    restart();
    saved();
    EXPECT_THAT(takeLog(), testing::ElementsAre(testing::HasSubstr(path + ".damaged2 was"),
                                                testing::HasSubstr(path + ".bak.damaged1 was")));
}

TEST_F(StoreTest, AMoveOnAFullDiskLeavesNoBackupOfWhatWasThereBefore) {
    ASSERT_TRUE(flushWith(1) && flushWith(2));
    const Ref<Store> other = Store::open("other");
    other->data().set("b", 5);
    ASSERT_TRUE(other->flush());
    files().setFreeBytes(0);
    EXPECT_TRUE(other->moveTo(*Store::open("save")));
    EXPECT_EQ(saved()["b"], 5);

    files().setFreeBytes(1000);
    kit::putFile(Store::open("save")->path(), "damaged");
    restart();
    EXPECT_EQ(saved(), Value::object());
}

TEST_F(StoreTest, AMoveThatIsKilledLeavesTheFieldsInOnePlace) {
    ASSERT_TRUE(flushWith(1) && flushWith(2));
    std::vector<fs::path> killed;
    storageWatch().onChange = [&] {
        killed.emplace_back(folder() + "/killed" + std::to_string(killed.size()));
        fs::copy(folder() + "/storage", killed.back(), fs::copy_options::recursive);
    };
    EXPECT_TRUE(Store::open("save")->moveTo(*Store::open("other")));
    storageWatch().onChange = nullptr;
    for (const fs::path& storage : killed) {
        restart({.backend = Backend::Null, .storageDir = storage});
        EXPECT_NE(saved().has("a"), Store::open("other")->data().has("a")) << storage;
    }
}

TEST_F(StoreTest, KilledAtAnyMomentItHoldsTheLastFlushOrTheNext) {
    const auto contentOf = [](int number) {
        return Value::list({number, std::string(20000, static_cast<char>('a' + number % 26))});
    };
    for (int round = 0; round < 300; ++round) {
        int channel[2];
        ASSERT_EQ(pipe(channel), 0);
        const pid_t writer = inAnotherProcess([&] {
            for (int number = saved()["a"][0].toInt() + 1; flushWith(contentOf(number)); ++number)
                if (write(channel[1], &number, sizeof number) < 0)
                    return;
        });
        ASSERT_GT(writer, 0);
        close(channel[1]);
        int finished = 0;
        const bool began = read(channel[0], &finished, sizeof finished) > 0;
        usleep(static_cast<useconds_t>(round * 7));
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        while (read(channel[0], &finished, sizeof finished) > 0) {
        }
        close(channel[0]);

        ASSERT_TRUE(began);
        const Value found = saved()["a"];
        ASSERT_TRUE(found == contentOf(finished) || found == contentOf(finished + 1))
            << "round " << round << ": " << found[0].toInt() << " after " << finished;
        ASSERT_THAT(takeLog(), testing::IsEmpty());
        restart();
    }
}

} // namespace
