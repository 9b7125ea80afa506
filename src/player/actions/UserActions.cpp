#include "player/actions/UserActions.h"

#include <algorithm>

namespace game {

const std::vector<ActionData>& UserActions::actions() {
    static const std::vector<ActionData> NONE;
    return NONE;
}

std::optional<ActionData> UserActions::getAction(std::string_view type) {
    const auto found = std::ranges::find(actions(), type, &ActionData::type);
    return found == actions().end() ? std::nullopt : std::optional(*found);
}

} // namespace game
