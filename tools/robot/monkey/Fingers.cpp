#include "robot/monkey/Fingers.h"

#include "core/text/LangManager.h"
#include "engine/display/Button.h"
#include "engine/time/Clock.h"
#include "robot/journey/Sight.h"
#include "shell/Display.h"
#include "showroom/Inspection.h"
#include "state/ScreenState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"

#include <algorithm>

namespace game {
namespace {

constexpr double TAP_REACH = 45; ///< pixels; the game lets a finger slip by 30 along either axis
constexpr double DOUBLE_TAP_MS = 250;
constexpr double DOUBLE_TAP_REACH = 20;
constexpr int BEFORE_ALL_OTHERS = 1000;

/// A plain button stays firm, also on a map, and so does the one that leads through a portal.
Scrolling groundOf(const Touch& touch) {
    const std::string portal = LangManager::get("qw_btn");
    for (const DisplayObject* link : touch.chain)
        if (link->scrolling() != Scrolling::None || link->has(eng::Button::TRIGGERED) || link->name() == portal)
            return link->scrolling();
    return Scrolling::None;
}

bool isCoveredByHud(Point place) {
    const std::vector<DisplayObject*> holes = Sight::holes(dynamic_cast<DisplayObject*>(Display::screenMap()));
    return std::ranges::any_of(
        holes, [place](const DisplayObject* button) { return button->boundsIn(nullptr).contains(place); });
}

} // namespace

std::vector<Wares::Offer> Fingers::follow(const TouchEvent& event, Object& run, Diary& diary) {
    std::vector<Wares::Offer> wanted;
    for (const Touch& touch : event.allTouches()) {
        if (touch.phase == TouchPhase::Began)
            press(touch, run);
        const auto found = _pressed.find(touch.id);
        if (found == _pressed.end())
            continue;
        Press& press = found->second;
        press.way = std::max(press.way, (Point{touch.x, touch.y} - press.place).length());
        if (touch.phase != TouchPhase::Ended)
            continue;
        if (lift(press, touch, diary) && press.offer)
            wanted.push_back(*press.offer);
        _pressed.erase(found);
    }
    return wanted;
}

Fingers::Scene Fingers::sceneAround(const DisplayObject* pressed) {
    const TesselBaseDialog* dialog = DialogManager::currentDialog();
    return {dialog, dialog && dialog->disposing(), screenState().changingScreen,
            pressed && Inspection::isSeen(*pressed) && Sight::isTouchable(*pressed)};
}

void Fingers::press(const Touch& touch, Object& run) {
    const Point place{touch.x, touch.y};
    const auto now = static_cast<double>(nowMs());
    Press press{.place = place, .atMs = now, .ground = groundOf(touch), .target = touch.target};
    press.isCovered = press.ground == Scrolling::Both && isCoveredByHud(place);
    press.isSecondHalf = now - _last.pressedAtMs < DOUBLE_TAP_MS && (place - _last.place).length() < DOUBLE_TAP_REACH &&
                         touch.target != _last.target;
    press.offer = Wares::offerAt(*touch.target);
    if (press.offer)
        press.offer->finger = touch.id;

    const auto onTouch = [this, id = touch.id](TouchEvent& event) {
        for (const Touch& lifted : event.allTouches())
            if (lifted.id == id && lifted.phase == TouchPhase::Ended && _pressed.contains(id))
                _pressed[id].before = sceneAround(_pressed[id].target);
    };
    press.watch = touch.target->on(TouchEvent::TOUCH, &run, onTouch, BEFORE_ALL_OTHERS);
    _pressed.insert_or_assign(touch.id, std::move(press));
}

bool Fingers::lift(const Press& press, const Touch& touch, Diary& diary) {
    if (press.target)
        press.target->off(press.watch);
    const bool isOnMap = press.ground == Scrolling::Both;
    // A finger that rests there means it.
    const bool isSecondHalf = press.isSecondHalf && static_cast<double>(nowMs()) - press.atMs < DOUBLE_TAP_MS;
    const bool isTap = touch.isOn(press.target) && !isSecondHalf &&
                       (press.ground == Scrolling::None || press.way < TAP_REACH) &&
                       (!isOnMap || (touch.isAlone && !press.isCovered));
    const bool hasAnswered = press.before && *press.before != sceneAround(press.target);
    if (hasAnswered && !isTap && press.ground != Scrolling::None)
        diary.find(Diary::Kind::Ledger, Sight::nameOf(*touch.target),
                   " answers, and was not tapped: the finger has gone ", press.way, " px",
                   touch.isAlone ? "" : ", was not alone", press.isCovered ? ", was on the HUD" : "",
                   isSecondHalf ? ", has tapped something else there" : "");
    const bool buys = isTap && press.offer;
    if (hasAnswered || buys)
        _last = {press.place, press.atMs, buys ? nullptr : press.target.get()};
    return isTap;
}

} // namespace game
