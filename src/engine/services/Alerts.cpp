/*
 * Keeps message boxes in a queue whose front entry is the one on screen. Adding and withdrawing
 * both end in `showFirst`, which builds a view only while there is none. Enter and the button both
 * lead to `press`, which removes the front entry through `withdraw` and then calls its handler.
 */
#include "engine/services/Alerts.h"

#include "engine/base/RunState.h"
#include "engine/display/Button.h"
#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/input/TouchEvent.h"
#include "engine/services/detail/AlertView.h"

#include <algorithm>

namespace eng {

void Alerts::made() {
    on(KeyEvent::KEY_DOWN, this, [this](KeyEvent& key) {
        // Without the check for repeats, holding Enter down would dismiss one waiting alert after
        // another.
        if (key.code == Key::Enter && !key.repeat)
            press();
    });
}

int Alerts::add(Alert alert, Callback<> onPress) {
    _queue.push_back({++_lastId, std::move(alert), std::move(onPress)});
    showFirst();
    return _queue.back().id;
}

void Alerts::withdraw(int id) {
    const auto found = std::ranges::find(_queue, id, &Waiting::id);
    if (found == _queue.end())
        return;
    if (found == _queue.begin()) {
        // `showFirst` does nothing while `_view` is set, so the old view must go before the next
        // entry can appear.
        discard(_view);
        input().captureKeys(nullptr);
    }
    _queue.erase(found);
    showFirst();
}

std::optional<Alert> Alerts::shown() const {
    return _queue.empty() ? std::nullopt : std::optional(_queue.front().alert);
}

void Alerts::press() {
    if (_queue.empty())
        return;
    // Moved out first, because `withdraw` erases the entry that holds it. The next alert is
    // already up when the handler runs.
    const Callback<> onPress = std::move(_queue.front().onPress);
    withdraw(_queue.front().id);
    onPress();
}

void Alerts::showFirst() {
    if (_view || _queue.empty())
        return;
    _view = make<AlertView>(_queue.front().alert);
    // The stage is the overlay's parent, and its listeners must hear nothing of this.
    _view->on(TouchEvent::TOUCH, this, [](Event& touch) { touch.stop(); });
    _view->on(Button::TRIGGERED, this, [this](Event& triggered) {
        triggered.stop();
        press();
    });
    stage().overlay()->add(_view);
    input().captureKeys(this);
}

Alerts& alerts() {
    return runState<Alerts>();
}

int alert(std::string title, std::string text, std::string button, std::function<void()> onPress, Object* owner) {
    return alerts().add({std::move(title), std::move(text), std::move(button)}, {std::move(onPress), owner});
}

} // namespace eng
