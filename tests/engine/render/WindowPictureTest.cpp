#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/render/Screen.h"
#include "engine/time/App.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"
#include "kit/TemporaryFolder.h"

#include <gtest/gtest.h>

using namespace eng;

namespace {

// A capture has the size of the stage, whatever that of the window.
TEST(WindowPictures, ACaptureIsUpToDateAndLeavesTheWindowItsChange) {
    const kit::TemporaryFolder storage;
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    std::vector<Color> spots;
    bool isShown = false;
    run({.backend = Backend::Window, .simulated = false, .storageDir = storage.path()}, [&] {
        engine().start();
        app().on(App::FRAME, nullptr, [&, frames = 0]() mutable {
            if (++frames == 3) {
                stage().capture();
                for (const double y : {100, 1800}) {
                    const auto spot = make<Quad>(20, 20, 0xFF0000);
                    spot->setPosition(1000, y);
                    stage().add(spot);
                    spots.push_back(stage().capture().pixel(1010, static_cast<int>(y) + 10) & WHITE);
                }
            } else if (frames == 4) {
                isShown = screen().stats().changed;
                app().exit();
            }
        });
    });
    unsetenv("SDL_VIDEODRIVER");
    EXPECT_EQ(spots, (std::vector<Color>{0xFF0000, 0xFF0000}));
    EXPECT_TRUE(isShown);
}

} // namespace
