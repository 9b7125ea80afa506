#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"
#include "engine/formats/Value.h"

#include <optional>
#include <string>
#include <string_view>

namespace game {

/// Something on top of one coin pack.
struct CoinAction {
    /// The form in which it is kept with a purchase, to be credited with it.
    Value toValue() const;

    std::string id;      ///< of the pack
    int bonus = 0;       ///< extra coins
    int booster = 0;     ///< an item that comes with them, or 0
    int sale = 0;        ///< the percent on the pack's badge
    double timeleft = 0; ///< seconds
};

/// The extras on coin packs that the save backend grants for a time.
class ActionsCoins {
public:
    ActionsCoins() = delete;

    /// On `dispatcher()`: the actions were loaded, or one has run out.
    static constexpr const char* CHANGE = "change";
    static Dispatcher& dispatcher();

    /// Loads the list, now and after every authentication.
    static void init();

    /// Of several for one pack, the last.
    static std::optional<CoinAction> getAction(const Value& packId);
    /// Whether a pack of that mode has extra coins.
    static bool isActions(std::string_view mode);
};

} // namespace game
