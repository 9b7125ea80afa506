#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"
#include "engine/base/Error.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"
#include "kit/TemporaryFolder.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <optional>

namespace kit {

/// The fixture of a test that needs the engine. A run in simulated time begins before the members of a derived fixture
/// are made and ends after they are gone, so they and the body simply use the engine and call `eng::step`:
///
///     using Fuse = kit::EngineTest;
///     TEST_F(Fuse, BurnsDown) { auto fuse = make<game::Fuse>(); step(500); EXPECT_TRUE(fuse->burnt()); }
///
/// The engine is started and the storage is an empty folder of the test's own. An exception that escapes from a
/// callback fails the test, unless the test takes it. See also Gestures.h and Pictures.h.
class EngineTest : public testing::Test {
protected:
    /// What is left open in the configuration: the storage is temporary, the time simulated.
    explicit EngineTest(eng::Config config = {.backend = eng::Backend::Null});
    ~EngineTest() override;

    /// Ends the run and begins another on the same storage, as a player who starts the game again. Let go of all
    /// objects first.
    void restart();
    void restart(eng::Config config);
    /// Holds the storage; a test may put files of its own beside that.
    const std::string& folder() const { return _folder.path(); }

    /// The messages of the exceptions that escaped since the last call. Taking them makes them expected.
    std::vector<std::string> takeUncaught();
    /// What the engine logged since the last call, unless the test has set a sink of its own.
    std::vector<std::string> takeLog();

private:
    void begin();

    TemporaryFolder _folder;
    eng::Config _config;
    std::vector<eng::Uncaught> _uncaught;
    std::vector<std::string> _log;
    std::optional<eng::Run> _run;
};

/// The same on the offscreen back end, for tests that look at pixels.
class PictureTest : public EngineTest {
protected:
    explicit PictureTest(double stageW = 1080, double stageH = 1920, double scale = 1)
        : EngineTest({.backend = eng::Backend::Offscreen, .stageW = stageW, .stageH = stageH, .scale = scale}) {}
};

} // namespace kit
