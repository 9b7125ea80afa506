#pragma once

#include "core/events/DataEvent.h"

namespace game {

/// What controls tell their listeners. None of them bubbles.
struct UIControlEvent : DataEvent<UIControlEvent> {
    // Of buttons and toggles; they carry the control's `data`.
    static constexpr const char* BUTTON_CLICKED = "buttonClicked";
    static constexpr const char* BUTTON_DOWN = "buttonDown";
    static constexpr const char* CHANGE = "change";

    // Of lists.
    static constexpr const char* SCROLL_START = "scrollStart";
    static constexpr const char* SCROLL_COMPLETE = "scrollComplete";

    /// A remote picture has arrived.
    static constexpr const char* ON_COMPLETE = "onComplete";

    using DataEvent::DataEvent;
    std::string_view className() const override { return "UIControlEvent"; }
};

} // namespace game
