#pragma once

#include "core/Prelude.h"
#include "engine/display/DisplayObject.h"

#include <optional>
#include <span>

namespace game {

/// One step of the map tutorial. Each function may be absent.
struct TourStop {
    static constexpr int MINE = 1; ///< where the tour leads

    const char* token = nullptr;              ///< Mirel's sentence. Without one the screen is the player's
    std::optional<Rect> (*place)() = nullptr; ///< what she points at, on the stage; none while it is not there
    const char* until = nullptr;              ///< on displayDispatcher(). Without one, a tap anywhere
    const char* backOn = nullptr;             ///< leads to the stop before, as the end of its dialog does

    bool (*applies)() = nullptr; ///< otherwise it is skipped
    void (*prepare)() = nullptr;
    void (*look)() = nullptr; ///< moves the map there
    bool endsWithDialog = false;
};

std::span<const TourStop> tourStops();

/// The open dialog, if there is one, is not among those that the tour opens.
bool isForeignDialogOpen();

} // namespace game
