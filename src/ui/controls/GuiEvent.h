#pragma once

#include "core/events/DataEvent.h"

namespace game {

/// Notices for the whole interface. They travel on the display's dispatcher.
struct GuiEvent : DataEvent<GuiEvent> {
    /// Who may be sent a request has changed: the rows of friends look again.
    static constexpr const char* UI_UPDATE_FRIENDS = "UI_UPDATE_FRIENDS";
    /// A level's tutorial was played to its end.
    static constexpr const char* TUTORIAL_COMPLETE = "tutorial_complete";

    using DataEvent::DataEvent;
    std::string_view className() const override { return "GuiEvent"; }
};

} // namespace game
