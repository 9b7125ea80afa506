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

void release(int x, int y) {
    happen({.button = {.type = SDL_MOUSEBUTTONUP, .button = SDL_BUTTON_LEFT, .x = x, .y = y}});
}

void moveMouse(int x, int y) {
    happen({.motion = {.type = SDL_MOUSEMOTION, .x = x, .y = y}});
}

void change(SDL_WindowEventID window) {
    happen({.window = {.type = SDL_WINDOWEVENT, .event = static_cast<Uint8>(window)}});
}

/// What a square that fills the window hears of a press and of what happens then, until it hears of the next press.
std::string heardOfPress(const std::function<void()>& happenThen) {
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
        happenThen();
        moveMouse(30, 30);
        after(20'000, [] { app().exit(); });
    });
    unsetenv("SDL_VIDEODRIVER");
    return heard;
}

TEST(WindowEvents, APressDoesNotOutlastTheWindowAsItWas) {
    const auto minimise = [] { // the release goes to whatever window has come forward
        change(SDL_WINDOWEVENT_MINIMIZED);
        change(SDL_WINDOWEVENT_RESTORED);
    };
    const auto resize = [] { // the pointer is over another place now
        change(SDL_WINDOWEVENT_SIZE_CHANGED);
        release(200, 200);
    };
    for (const std::function<void()>& event : {std::function<void()>(minimise), std::function<void()>(resize)})
        EXPECT_EQ(heardOfPress(event), "began lost hover began ");
}

} // namespace
