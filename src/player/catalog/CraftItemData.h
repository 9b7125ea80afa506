#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/formats/Value.h"
#include "engine/graphics/Texture.h"

#include <string>
#include <string_view>

namespace game {

/// A resource or a building, as the shop sells it.
class CraftItemData : public Object {
public:
    static constexpr const char* TYPE_RESOURCE = "resource";
    static constexpr const char* TYPE_BUILDING = "building";

    // Keys of a building's bonus.
    static constexpr const char* BONUS_MAX_LIFE = "max_life";
    static constexpr const char* BONUS_LIFE_RESTORE = "life_restore_time_reduction"; ///< seconds
    static constexpr const char* BONUS_MOVE = "move";
    static constexpr const char* BONUS_TIME = "time";
    static constexpr const char* BONUS_VIP = "vip"; ///< days

    /// One line in the current language; of several effects, the first that has a text.
    static std::string getBuildingEffectDesc(const Value& bonus);
    static bool hasBonusType(const Value& bonus, std::string_view key) {
        return bonus.has(key);
    } ///< nothing here calls it

    /// From an entry of "items", or its JSON.
    explicit CraftItemData(const Value& entry);

    // What it is.
    const std::string& id() const { return _id; }
    const std::string& name() const { return _name; }
    const std::string& type() const { return _type; }
    const std::string& desc() const { return _desc; } ///< nothing here calls it
    /// The level at which it unlocks.
    int level() const { return _level; }
    const std::string& image() const { return _name; }
    /// None while the registry lacks it.
    Ref<Texture> iconTexture() const;
    std::string toString() const;

    // A building.
    /// The resources that it takes: a list of {id, count}.
    const Value& need() const { return _need; }
    const Value& bonus() const { return _bonus; }

    // Buying it.
    /// Coins for one unit: the sale price whenever there is one.
    int getPrice() const;
    /// Units of one purchase.
    int getCount() const { return _count; }
    double price() const { return _price; }
    int actionPrice() const { return _actionPrice; }
    /// The end of the sale, in seconds since the application started.
    int actionTime() const { return _actionTime; }
    bool isSale() const;

private:
    std::string _id;
    std::string _name;
    std::string _type;
    std::string _desc;
    int _level = 0;
    Value _need;
    Value _bonus;
    int _count = 0;
    double _price = 0;
    int _actionPrice = 0;
    int _actionTime = 0;
    mutable Ref<Texture> _icon;
};

} // namespace game
