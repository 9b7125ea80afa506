#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "engine/io/detail/Disk.h"
#include "kit/EngineTest.h"

#include <csignal>
#include <filesystem>
#include <fstream>
#include <sys/wait.h>
#include <unistd.h>

using namespace eng;

namespace {

/// Games in real time, each a process of its own, on one storage.
class Games : public testing::Test {
protected:
    /// Returns when the game has put coins into its store, unwritten; or has ended before that.
    pid_t launch(int coins, Backend backend = Backend::Null) const {
        int ready[2];
        EXPECT_EQ(pipe(ready), 0);
        const pid_t game = fork();
        if (game == 0) {
            alarm(120); // none outlives a test that fails
            _exit(run({.backend = backend, .simulated = false, .storageDir = storage.path()}, [&] {
                Store::open("save")->data().set("coins", coins);
                close(ready[1]);
            }));
        }
        close(ready[1]);
        char nothing;
        EXPECT_EQ(read(ready[0], &nothing, 1), 0);
        close(ready[0]);
        return game;
    }

    /// The exit code, or -1 for a process that was killed.
    static int endOf(pid_t process, int signal = 0) {
        kill(process, signal);
        int status = 0;
        waitpid(process, &status, 0);
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }

    int savedCoins() const {
        const eng::Run look({.backend = Backend::Null, .storageDir = storage.path()});
        return Store::open("save")->data()["coins"].toInt();
    }

    const kit::TemporaryFolder storage;
};

TEST_F(Games, ASecondOneEndsAndTouchesNothingUntilTheFirstIsGone) {
    const std::string draft = disk::draftOf(storage.path() + "/pack.zip");
    const pid_t first = launch(1);
    std::ofstream(draft) << "half";
    EXPECT_EQ(endOf(launch(2), SIGTERM), 1);
    EXPECT_EQ(savedCoins(), 0);
    EXPECT_TRUE(std::filesystem::exists(draft));

    endOf(first, SIGKILL);
    EXPECT_EQ(endOf(launch(3), SIGTERM), 0);
    EXPECT_EQ(savedCoins(), 3);
    EXPECT_FALSE(std::filesystem::exists(draft)) << "what a killed game left half written";
}

TEST_F(Games, EndAtOnceWhereNothingCouldBeSaved) {
    std::ofstream(storage.path() + "/file") << "no folder";
    const std::string below = storage.path() + "/file/storage";
    EXPECT_EQ(run({.backend = Backend::Null, .simulated = false, .storageDir = below}, [] { app().exit(); }), 1);
}

TEST_F(Games, SaveWhenTheTerminalIsClosed) {
    signal(SIGHUP, SIG_DFL); // the tests may run under nohup
    const pid_t game = launch(5);
    kill(game, SIGPIPE);
    EXPECT_EQ(endOf(game, SIGHUP), 0);
    EXPECT_EQ(savedCoins(), 5);
}

TEST_F(Games, SaveWhenTheDisplayIsLost) {
    int told[2];
    ASSERT_EQ(pipe(told), 0);
    const pid_t display = fork();
    if (display == 0) {
        execlp("Xvfb", "Xvfb", "-displayfd", std::to_string(told[1]).c_str(), "-screen", "0", "320x240x24", nullptr);
        _exit(1);
    }
    close(told[1]);
    std::string name = ":";
    for (char digit; read(told[0], &digit, 1) == 1 && digit != '\n';)
        name += digit;
    close(told[0]);
    setenv("DISPLAY", name.c_str(), 1);
    setenv("SDL_VIDEODRIVER", "x11", 1);
    const pid_t game = launch(7, Backend::Window);
    endOf(display, SIGTERM);
    EXPECT_EQ(endOf(game), 1);
    EXPECT_EQ(savedCoins(), 7);
}

} // namespace
