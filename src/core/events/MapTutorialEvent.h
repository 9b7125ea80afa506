#pragma once

#include "core/events/DataEvent.h"

namespace game {

/// What the targets of a map tutorial tell it. Each is dispatched on the target itself.
struct MapTutorialEvent : DataEvent<MapTutorialEvent> {
    static constexpr const char* STEP_END = "stepEnd";
    static constexpr const char* POPUP_SHOW_COMPLETE = "popupShowComplete";
    static constexpr const char* WAIT_BUILD_ANIMATIONS = "waitBuildAnimations";

    using DataEvent::DataEvent;
    std::string_view className() const override { return "MapTutorialEvent"; }
};

} // namespace game
