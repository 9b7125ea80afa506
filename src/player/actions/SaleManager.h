#pragma once

#include "engine/base/Dispatcher.h"
#include "player/actions/UserActions.h"

namespace game {

/// The discount that is aimed at one player. It has no configuration in this game, so none ever starts, and whoever
/// asks behaves as without a sale.
class SaleManager : public Dispatcher {
public:
    // The application sends these on `instance()`.
    static constexpr const char* INIT = "INIT";         ///< the loading screen has gone
    static constexpr const char* ACTIVATE = "ACTIVATE"; ///< it is back from the background

    static SaleManager& instance();

    // Starting one. Each tells whether a sale runs then.
    bool activate() { return false; }
    bool localCanStart(const Value& /*params*/) { return false; } ///< nothing here calls it

    // The running one.
    std::optional<ActionData> actionData() const { return std::nullopt; } ///< nothing here calls it
    /// When it began; 0 without one.
    int getTimeSales() const { return 0; } ///< nothing here calls it
    /// Without a sale there is nothing to show.
    void showDialog(const Value& /*data*/) {}
};

} // namespace game
