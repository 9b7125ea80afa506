#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string>

namespace game {

/// Keeps the one BuildHint of a run.
class BuildHintManager {
public:
    BuildHintManager() = delete;

    static constexpr double TIME_TO_SHOW_HINT = 600; ///< ms

    static void initHint();
    /// Fades it in above that point, after a while. Until hide(), it keeps its content and its place.
    static void show(double x, double y, const std::string& building, int state, const Value& needs,
                     bool hideResources = false);
    static void hide();
};

} // namespace game
