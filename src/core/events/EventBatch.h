#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <string>
#include <string_view>
#include <vector>

namespace game {

/// Gathers the changes of the player's values and tells the bus of them on the next turn: one GameEvent for each
/// type, in the order in which they first came.
class EventBatch : public Object {
public:
    void queue(std::string_view type);
    /// Tells of them now.
    void send();
    void dispose() override;

private:
    std::vector<std::string> _types;
};

} // namespace game
