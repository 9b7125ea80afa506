#pragma once

namespace game {

/// When a player on a local network may be invited to log in: once a day.
struct LoginOffer {
    static constexpr int LEVEL_SHOW_POPUP = 1010;

    static bool isCanShow();
    /// Queues the dialog for the main map.
    static void queue();
    static void markShownToday();
};

/// When the player may be asked to rate the game: until there is an answer.
struct RatePrompt {
    static bool canShow();
    static void markAnswered();
};

} // namespace game
