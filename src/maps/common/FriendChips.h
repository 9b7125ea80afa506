#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"
#include "state/SocApiUser.h"

#include <functional>

namespace game {

class AssetStores;
class MapLevel;

/// The layer of a map in which the friends who play stand beside their levels, at most two at each.
class FriendChips : public Sprite {
public:
    /// None leaves the friends on that level out.
    using ButtonOf = std::function<const MapLevel*(int level)>;

    FriendChips() { setName("friends"); }

    /// Replaces all chips. `level` is the field of a friend that counts in this world.
    void place(int SocApiUser::*level, const ButtonOf& buttonOf, AssetStores* assets);

private:
    void addChip(SocApiUser& person, int level, const MapLevel& button, bool isSecond, AssetStores* assets);
};

} // namespace game
