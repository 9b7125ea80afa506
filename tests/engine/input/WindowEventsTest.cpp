#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/input/TouchEvent.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"
#include "kit/TemporaryFolder.h"

#include <SDL2/SDL_events.h>
#include <gtest/gtest.h>

using namespace eng;

namespace {

void happen(SDL_Event event) {
    SDL_PushEvent(&event);
}

void press(int x, int y) {
    happen({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = x, .y = y}});
}

void moveMouse(int x, int y) {
    happen({.motion = {.type = SDL_MOUSEMOTION, .x = x, .y = y}});
}

void change(SDL_WindowEventID window) {
    happen({.window = {.type = SDL_WINDOWEVENT, .event = static_cast<Uint8>(window)}});
}

// The release goes to whatever window has come forward.
TEST(WindowEvents, AButtonThatIsDownWhenTheWindowIsMinimisedIsUpAfterwards) {
    const kit::TemporaryFolder storage;
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    std::string heard;
    run({.backend = Backend::Window, .simulated = false, .storageDir = storage.path()}, [&] {
        const auto square = make<Quad>(stage().width(), stage().height());
        square->on(TouchEvent::TOUCH, square, [&, square = square.get()](TouchEvent& event) {
            constexpr const char* PHASES[] = {"hover ", "began ", "moved ", "still ", "ended "};
            const Touch* touch = event.touch(square);
            heard += touch ? PHASES[static_cast<int>(touch->phase)] : "lost ";
            if (heard.ends_with("hover "))
                press(30, 30);
            if (heard.ends_with("hover began "))
                app().exit();
        });
        stage().add(square);
        engine().start();
        press(20, 20);
        change(SDL_WINDOWEVENT_MINIMIZED);
        change(SDL_WINDOWEVENT_RESTORED);
        moveMouse(30, 30);
        after(20'000, [] { app().exit(); });
    });
    unsetenv("SDL_VIDEODRIVER");
    EXPECT_EQ(heard, "began lost hover began ");
}

} // namespace
