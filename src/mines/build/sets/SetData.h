#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"
#include "engine/graphics/Texture.h"

#include <string>
#include <vector>

namespace game {

/// A building of a set.
struct SetItemData {
    /// The player has as many as the set asks for.
    bool isBuilded() const;

    std::string id; ///< of its craft item
    int need = 0;
};

/// Buildings that belong together, and are built in their order.
struct SetData {
    SetData() = default;
    /// From a record, or its JSON.
    explicit SetData(const Value& source);

    const SetItemData* getSetItemById(std::string_view itemId) const; ///< nothing here calls it
    bool isBuilded() const;
    // In the player's language; the description tells the values of its first two boosters.
    std::string title() const;
    std::string description() const;

    std::string id = "1";
    int dependsOn = 0; ///< the id of a set that must be built first
    std::string name;
    std::string type;
    std::string image;
    std::vector<SetItemData> items;
    std::vector<int> boosters;
    bool isActive = false;
    Ref<Texture> iconTexture;
};

} // namespace game
