#pragma once

#include <string>

namespace game {

/// The statistics of the first-purchase offer, for its button on the map and its dialog.
struct FirstPayPromo {
    /// `action` is a word of KeltoStat. On one of the promotion's days, the event names that day.
    static void track(const std::string& action);
};

} // namespace game
