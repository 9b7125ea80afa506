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

/// When a player who chooses reminders by kind is asked about them: after two levels, until one was chosen.
struct NotificationPrompt {
    static constexpr int SHOW_AFTER_LEVELS[] = {1012, 1018};

    /// For a win dialog that closes.
    static void offerAfterWin();
};

} // namespace game
