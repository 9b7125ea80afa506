#include "engine/render/detail/EventPump.h"

#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/render/detail/Window.h"
#include "engine/time/App.h"
#include "engine/time/Engine.h"

#include <SDL.h>
#include <algorithm>

namespace eng {

namespace {

/// How often to look at what lies under a mouse that does not move.
constexpr int FRAMES_BETWEEN_LOOKS = 10;

/// Stage pixels for a notch of the wheel, and what a page key moves of the stage's height.
constexpr double NOTCH = 240;
constexpr double PAGE = 0.75;

constexpr std::pair<SDL_Keycode, Key> NAMED_KEYS[] = {
    {SDLK_ESCAPE, Key::Back}, {SDLK_AC_BACK, Key::Back}, {SDLK_F1, Key::Menu}, {SDLK_KP_ENTER, Key::Enter},
    {SDLK_LEFT, Key::Left},   {SDLK_RIGHT, Key::Right},  {SDLK_UP, Key::Up},   {SDLK_DOWN, Key::Down},
    {SDLK_HOME, Key::Home},   {SDLK_END, Key::End},
};

/// Key::None for one that neither prints nor has a name.
Key keyOf(SDL_Keycode code) {
    for (const auto& [named, key] : NAMED_KEYS)
        if (named == code)
            return key;
    return code & SDLK_SCANCODE_MASK ? Key::None : static_cast<Key>(code);
}

bool fillsScreen(const SDL_Keysym& key) {
    return key.sym == SDLK_F11 || ((key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER) && key.mod & KMOD_ALT);
}

/// A press on the wallpaper must not reach what waits beside the stage.
bool liesOnStage(Point place) {
    return Rect{0, 0, stage().width(), stage().height()}.contains(place);
}

} // namespace

void EventPump::pump() {
    for (SDL_Event event; SDL_PollEvent(&event);)
        handle(event);
    passKeyPress("");
    updateCursor();
    _window.keepAwake(app().keepsAwake());
}

void EventPump::handle(const SDL_Event& event) {
    passKeyPress(event.type == SDL_TEXTINPUT ? event.text.text : "");
    switch (event.type) {
    case SDL_QUIT: return app().exit();
    case SDL_WINDOWEVENT: return handleWindow(event);
    case SDL_MOUSEMOTION:
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: return handleMouse(event);
    case SDL_FINGERMOTION:
    case SDL_FINGERDOWN:
    case SDL_FINGERUP: return handleFinger(event);
    case SDL_MOUSEWHEEL: return handleWheel(event);
    case SDL_KEYDOWN: return handleKeyDown(event);
    case SDL_KEYUP:
        if (const Key key = keyOf(event.key.keysym.sym); key != Key::None)
            input().keyUp(key);
    }
}

void EventPump::handleKeyDown(const SDL_Event& event) {
    const SDL_Keysym& key = event.key.keysym;
    const bool isRepeated = event.key.repeat != 0;
    if (fillsScreen(key))
        return isRepeated ? void() : _window.toggleFullScreen();
    if (key.sym == SDLK_PAGEUP || key.sym == SDLK_PAGEDOWN)
        return scroll({0, stage().height() * (key.sym == SDLK_PAGEUP ? PAGE : -PAGE)});
    _keyPress = KeyPress{keyOf(key.sym), isRepeated};
}

void EventPump::passKeyPress(const char* text) {
    const KeyPress press = std::exchange(_keyPress, std::nullopt).value_or(KeyPress{Key::None, false});
    if (press.code != Key::None || *text)
        input().keyDown(press.code, text, press.repeat);
}

void EventPump::handleWindow(const SDL_Event& event) {
    _window.noteDamage();
    switch (event.window.event) {
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN:
        // The releases go to another window.
        _mouseDown = false;
        _fingers.clear();
        return app().setBackground(true);
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_SHOWN: return app().setBackground(false);
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        // A finger at rest is somewhere else on the stage now, which would pass for a drag.
        return input().cancelTouches();
    case SDL_WINDOWEVENT_LEAVE: return _mouse.reset();
    }
}

void EventPump::handleMouse(const SDL_Event& event) {
    const bool moved = event.type == SDL_MOUSEMOTION;
    const Point place = toStage({static_cast<double>(moved ? event.motion.x : event.button.x),
                                 static_cast<double>(moved ? event.motion.y : event.button.y)});
    _mouse = place;
    _framesUntilLook = 0;
    if (moved)
        return _mouseDown ? input().move(Input::MOUSE, place.x, place.y) : input().hover(place.x, place.y);
    if (event.button.button != SDL_BUTTON_LEFT)
        return;
    if (event.type == SDL_MOUSEBUTTONUP) {
        if (std::exchange(_mouseDown, false))
            input().up(Input::MOUSE, place.x, place.y);
    } else if (liesOnStage(place)) {
        _mouseDown = true;
        input().setPinching(SDL_GetModState() & KMOD_CTRL);
        input().down(Input::MOUSE, place.x, place.y);
    }
}

void EventPump::handleWheel(const SDL_Event& event) {
    const Point turned = Point{-event.wheel.preciseX, event.wheel.preciseY} * NOTCH;
    scroll(SDL_GetModState() & KMOD_SHIFT ? Point{turned.y, turned.x} : turned);
}

/// From beside the stage it moves what is in the middle.
void EventPump::scroll(Point way) {
    const Point middle = Point{stage().width(), stage().height()} * 0.5;
    input().scroll(_mouse && liesOnStage(*_mouse) ? *_mouse : middle, way);
}

void EventPump::handleFinger(const SDL_Event& event) {
    const Point size = _window.size();
    const Point place = toStage({event.tfinger.x * size.x, event.tfinger.y * size.y});
    const auto slotOf = [this](std::optional<std::int64_t> finger) {
        return static_cast<int>(std::find(_fingers.begin(), _fingers.end(), finger) - _fingers.begin());
    };
    if (event.type == SDL_FINGERDOWN) {
        if (!liesOnStage(place))
            return;
        const int slot = slotOf(std::nullopt);
        _fingers.resize(std::max<size_t>(_fingers.size(), slot + 1));
        _fingers[slot] = event.tfinger.fingerId;
        return input().down(Input::FINGER + slot, place.x, place.y);
    }
    const int slot = slotOf(event.tfinger.fingerId);
    if (slot == std::ssize(_fingers))
        return;
    if (event.type == SDL_FINGERMOTION)
        return input().move(Input::FINGER + slot, place.x, place.y);
    _fingers[slot].reset();
    input().up(Input::FINGER + slot, place.x, place.y);
}

void EventPump::updateCursor() {
    if (--_framesUntilLook < 0) {
        _framesUntilLook = FRAMES_BETWEEN_LOOKS;
        const DisplayObject* object = _mouse ? stage().targetAt(*_mouse, !engine().running()) : nullptr;
        while (object && !object->handCursor())
            object = object->parent();
        _overHandCursor = object != nullptr;
    }
    _window.showHandCursor(_overHandCursor || stage().cursor() == "hand");
}

Point EventPump::toStage(Point inWindow) const {
    const Point stageSize{stage().width(), stage().height()};
    const Rect place = letterbox(stageSize, _window.size());
    return {(inWindow.x - place.x) * stageSize.x / place.width, (inWindow.y - place.y) * stageSize.y / place.height};
}

} // namespace eng
