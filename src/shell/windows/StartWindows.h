#pragma once

namespace game {

/// The windows that greet the player on a map: the daily bonus, offers and sales, the invitation to Mirel's world.
struct StartWindows {
    /// The level from which the starter pack is offered.
    static constexpr int STARTER_PACK_FROM_LEVEL = 1010;

    /// Whenever a map has become ready, or a login or logout has ended on it. Each window is considered once for a
    /// login network, open or not.
    static void open();
    /// Whenever the player returns, to the game or to a map, and whenever the internet does: a game that was left open
    /// has the next day's bonus, too.
    static void greetNewDay();

    /// Opens the sale of one of the discounted boosters, picked by chance; not when the pick is `except`.
    static bool offerBoosterSale(int except = 0);
};

} // namespace game
