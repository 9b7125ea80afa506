#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

/// An action that is aimed at this one player.
struct ActionData {
    explicit ActionData(const Value& data) : type(data["type"].toText()), time(data["time"].toInt64()) {}

    std::string type;
    std::int64_t time; ///< its end
};

/// The player's own actions. No server grants any, so the list is empty; the discounts that do run are
/// ActionsBoosters and ActionsCoins.
class UserActions {
public:
    UserActions() = delete;

    static constexpr const char* TYPE_SHOP = "shop";
    static constexpr const char* TYPE_MONEY = "money"; ///< nothing here uses it
    static constexpr const char* TYPE_SALES = "sales"; ///< nothing here uses it

    static const std::vector<ActionData>& actions();
    static std::optional<ActionData> getAction(std::string_view type);
    static bool isActionActive(std::string_view type) { return getAction(type).has_value(); }
};

} // namespace game
