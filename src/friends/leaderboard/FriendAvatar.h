#pragma once

#include "core/Prelude.h"
#include "engine/display/DisplayObject.h"

#include <string>

namespace game {

/// A friend's avatar as it would ride on a level's progress bar. The bar shows only the player's.
struct FriendAvatar {
    double y() const { return icon->y(); }
    const std::string& FriendAvatarId() const { return user_id; }
    /// Takes the icon off the screen for good.
    void dispose() { discard(icon); }

    Ref<DisplayObject> icon;
    bool isOver = false; ///< it stands on the second bar, beyond the third star
    std::string user_id;
    bool isFall = false; ///< the player's has passed it
};

} // namespace game
