/*
 * Runs the engine with a window on SDL's offscreen driver and checks what reaches that window, not
 * just what a capture holds. Each case sets the driver's name before run(), builds its stage in
 * the start callback and then acts on numbered frames from a FRAME listener. What one frame
 * changed is looked at in a later one, and app().exit() ends run(), so the expectations come after
 * it.
 */
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/render/Screen.h"
#include "engine/text/TextField.h"
#include "engine/time/App.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"
#include "kit/TemporaryFolder.h"

#include <GLES3/gl3.h>
#include <fstream>
#include <gmock/gmock.h>

using namespace eng;

namespace {

/// What the window was last given, at a fraction of its way across and down.
Color shownAt(double x, double y) {
    GLint place[4];
    glGetIntegerv(GL_VIEWPORT, place);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    GLubyte pixel[4];
    // GL counts rows from the bottom, hence 1 - y. An x of 1 or a y of 0 would fall just outside
    // the viewport, so callers stay short of both.
    glReadPixels(static_cast<GLint>(x * place[2]), static_cast<GLint>((1 - y) * place[3]), 1, 1, GL_RGBA,
                 GL_UNSIGNED_BYTE, pixel);
    return pixel[0] << 16 | pixel[1] << 8 | pixel[2];
}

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
                    // The quad was added a moment ago and no frame has passed, so the capture has
                    // to draw it by itself. The pixel is 10 in from the quad's corner, at its
                    // middle.
                    spots.push_back(stage().capture().pixel(1010, static_cast<int>(y) + 10) & WHITE);
                }
            } else if (frames == 4) {
                // Tells whether the frame before this one changed the window. The captures had
                // already drawn both quads, and that must not use up the change.
                isShown = screen().stats().changed;
                app().exit();
            }
        });
    });
    unsetenv("SDL_VIDEODRIVER");
    EXPECT_EQ(spots, (std::vector<Color>{0xFF0000, 0xFF0000}));
    EXPECT_TRUE(isShown);
}

TEST(WindowPictures, AWindowOfAnotherShapeShowsTheWallpaperBesideTheStage) {
    const kit::TemporaryFolder storage, installed;
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    std::ofstream(installed.path() + "/tile.png", std::ios::binary) << asText(encodePng(Bitmap(64, 32, 0xFF00FF00)));
    std::vector<std::vector<Color>> shown;
    run({.backend = Backend::Window,
         .simulated = false,
         .wallpaper = "tile.png",
         .dataDir = installed.path(),
         .storageDir = storage.path()},
        [&] {
            engine().start();
            stage().setSize(1000, 1000);
            const auto all = make<Quad>(1000, 1000, 0x0000FF);
            stage().add(all);
            // The quad is copied into the listener because the start callback, whose local it is,
            // has returned by the time the later frames come.
            app().on(App::FRAME, nullptr, [&, all, frames = 0]() mutable {
                // In order these are top, left, right and bottom. The square stage fills the
                // window's width, which leaves the wallpaper in strips above and below.
                if (++frames > 3)
                    shown.push_back({shownAt(0.5, 0.01), shownAt(0.01, 0.5), shownAt(0.99, 0.5), shownAt(0.5, 0.99)});
                // Cuts the quad's lowest tenth, which none of the probes touches, so the four
                // colours must stay the same while part of the window is redrawn.
                if (frames == 4)
                    all->setHeight(900); // only a part changes
                if (frames == 6)
                    app().exit();
            });
        });
    unsetenv("SDL_VIDEODRIVER");
    EXPECT_THAT(shown, testing::Each(std::vector<Color>{0x00FF00, 0x0000FF, 0x0000FF, 0x00FF00}));
}

TEST(WindowPictures, APartThatChangesIsShownInItsPlace) {
    const kit::TemporaryFolder storage;
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    std::vector<Color> shown;
    run({.backend = Backend::Window, .simulated = false, .storageDir = storage.path()}, [&] {
        engine().start();
        stage().add(make<Quad>(stage().width(), stage().height(), 0x0000FF));
        app().on(App::FRAME, nullptr, [&, frames = 0]() mutable {
            if (++frames == 3) {
                const auto spot = make<Quad>(100, 100, 0xFF0000);
                spot->setPosition(stage().width() * 0.75 - 50, stage().height() * 0.25 - 50);
                stage().add(spot);
            } else if (frames == 4) {
                // With the spot's centre at 0.75 across and 0.25 down, a picture mirrored sideways
                // would show red at the second probe and one upside down at the third.
                shown = {shownAt(0.75, 0.25), shownAt(0.25, 0.25), shownAt(0.75, 0.75)};
                app().exit();
            }
        });
    });
    unsetenv("SDL_VIDEODRIVER");
    EXPECT_EQ(shown, (std::vector<Color>{0xFF0000, 0x0000FF, 0x0000FF}));
}

TEST(WindowPictures, FlattenedTextIsAsSharpAsAnyOtherWhenTheWindowHasGrown) {
    const kit::TemporaryFolder storage;
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    std::vector<std::vector<Color>> shown;
    run({.backend = Backend::Window, .simulated = false, .storageDir = storage.path()}, [&] {
        engine().start();
        const auto sign = make<Sprite>();
        sign->add(make<TextField>(270, 270, "MIREL", "", 60, WHITE));
        stage().add(sign);
        app().on(App::FRAME, nullptr, [&, sign, frames = 0]() mutable {
            if (++frames == 3)
                sign->flatten();
            // This follows the flattening, so a picture kept at the earlier scale would now be
            // stretched and blurred.
            if (frames == 5)
                stage().setSize(270, 480); // each of its pixels takes more of the window's, as when that grows
            if (frames == 10 || frames == 15) {
                std::vector<Color>& line = shown.emplace_back();
                for (double x = 0; x < 1; x += 0.001)
                    line.push_back(shownAt(x, 0.28));
                // The second line, five frames later, is thus read from the live text and serves
                // as the measure for the first.
                sign->unflatten();
            }
            if (frames == 15)
                app().exit();
        });
    });
    unsetenv("SDL_VIDEODRIVER");
    ASSERT_EQ(shown.size(), 2u);
    // Two empty lines would be equal as well, so at least one sample has to hit a letter.
    EXPECT_THAT(shown[0], testing::Contains(testing::Ne(Color(0))));
    EXPECT_EQ(shown[0], shown[1]);
}

} // namespace
