#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Dispatcher.h"

#include <deque>
#include <functional>
#include <optional>
#include <string>

namespace eng {

class Sprite;

struct Alert {
    std::string title;
    std::string text;
    std::string button;
};

/// The system's message boxes. They lie on the overlay in the built-in font, so they work before anything is loaded and
/// while the engine is stopped. The one that is shown takes all touches and keys; Enter presses
/// its button. The others wait in order.
class Alerts : public Dispatcher {
public:
    /// Gives its id.
    int add(Alert alert, Callback<> onPress);
    /// Takes one back that is no longer true. Its handler is not called; an unknown id is ignored.
    void withdraw(int id);

    /// None when no alert is up.
    std::optional<Alert> shown() const;
    /// As the player does: the alert goes, its handler is called, the next one comes.
    void press();

private:
    struct Waiting {
        int id;
        Alert alert;
        Callback<> onPress;
    };

    void made() override;
    void showFirst();

    std::deque<Waiting> _queue; ///< the first is shown
    Ref<Sprite> _view;
    int _lastId = 0;
};

Alerts& alerts();

/// The alert is shown even when its owner is gone by then; only `onPress` is dropped. Gives the id for `withdraw`.
int alert(std::string title, std::string text, std::string button, std::function<void()> onPress = {},
          Object* owner = nullptr);

} // namespace eng
