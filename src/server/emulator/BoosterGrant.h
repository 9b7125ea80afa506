#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <vector>

namespace game {

/// All that getting one item of the shop brings, by the catalog as it is now: boosters, coins of a pack, full lives.
class BoosterGrant {
public:
    /// An amount of 0 is the item's own count.
    BoosterGrant(int id, int amount);

    /// To the current player: the models and the save.
    void giveToPlayer() const;
    /// To the `user` and the `user_boosters` of a save that no model follows, or of a reply; each only where it is
    /// there.
    void addTo(const Value& save) const;

private:
    struct Item {
        int id = 0;
        int count = 0;
        int expiresSec = -1; ///< -1: permanent
        bool isAddTime = false;
    };

    void readPack(const Value& contents);
    void addToUser(const Value& save) const;
    static void addToList(Value entries, const Item& item);

    std::vector<Item> _items;
    int _virtualId = 0; ///< an item for the coming level only
    int _coins = 0;
    bool _fillsLives = false;
};

} // namespace game
