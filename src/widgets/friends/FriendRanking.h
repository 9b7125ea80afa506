#pragma once

#include "social/friends/FriendData.h"

#include <vector>

namespace game {

/// Who stands in the strip of friends of a level, and in which order.
struct FriendRanking {
    static constexpr size_t MAX_ROWS = 12;

    /// First those with a score, the best in front; then those of them who were sent a life already; then friends
    /// without a score, drawn by chance and sorted by name. The player is among them only through the level's top, with
    /// at least `levelScore`. Nobody without a friend who plays.
    static std::vector<FriendData> rows(int level, int levelScore);
};

} // namespace game
