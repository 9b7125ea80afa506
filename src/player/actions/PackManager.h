#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

namespace game {

/// Which packs of moves the player has bought, as replies tell. A flag that was raised stays so.
struct PackManager {
    static PackManager& instance();

    void setData(const Value& data);

    bool isBuyAdditionalMoves = false;
    bool isBuyPack40 = false;
    bool isBuyPack50 = false;
};

} // namespace game
