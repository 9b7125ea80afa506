#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <functional>
#include <optional>
#include <string>

namespace eng {
class KeyEvent;
}

namespace game {

/// A sheet of paper over the dimmed screen: a title, a line or the stars, and two buttons. It takes all touches; Enter
/// presses the right button and Escape the cross. Any answer disposes it first.
class Card : public Sprite {
public:
    using Action = std::function<void()>;

    struct Choice {
        std::string picture;
        Action action;
    };
    struct Content {
        std::string title;
        bool bad = false; ///< a red ribbon
        std::string text;
        std::optional<int> stars;
        Choice left;
        Choice right;
        Action close; ///< without it there is no cross
    };

    explicit Card(Content content) : _content(std::move(content)) {}

private:
    void made() override;
    void addStars(Sprite& sheet, int stars);
    void addButtons(Sprite& sheet);
    void onKey(KeyEvent& event);
    void answer(Action action);

    Content _content;
};

} // namespace game
