#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <array>

namespace game {

/// The reminders that the device shows while the player is away, and the player's say in them. Most players have one
/// switch for all; those of two test groups choose kind by kind.
class LocalPushManager {
public:
    /// A kind of reminder in the options dialog.
    struct Kind {
        const char* token; ///< of its label
        const char* key;   ///< in the settings
    };

    static constexpr const char* MARKER_A = "2L";
    static constexpr const char* MARKER_B = "2M";
    static constexpr const char* KEY_PUSH_LIFE = "push_life";
    static constexpr const char* KEY_PUSH_OTHER = "push_other";
    static constexpr const char* KEY_DIALOG = "dialog"; ///< the player has opted in from the prompt
    static constexpr std::array<Kind, 2> LOCAL_PUSH_DATA = {
        {{"switch_off_push_1", KEY_PUSH_LIFE}, {"switch_off_push_2", KEY_PUSH_OTHER}}};

    // Starting. Each acts once in a run, and neither throws.
    static void initTimeStartGame();
    static void init();
    /// Stays false on a device without notifications.
    static bool initialized();
    /// The device's own word; no request is sent.
    static bool isNetworkReachable();

    // Leaving the game and coming back. Both do nothing unless initialized.
    static void initAFKLocalPushes();
    static void cancelAFKLocalPushes();

    // The one switch. Turning it off cancels what is scheduled.
    static bool pushEnabled();
    static void setPushEnabled(bool enabled);
    static void togglePushEnabled() { setPushEnabled(!pushEnabled()); }

    // The choice by kind.
    /// Whether the player is in one of the two test groups.
    static bool choosesByKind();
    /// An object of the keys above; change it through `setSettings`.
    static Value pushSettings();
    /// Merges the keys in at once, and stores them in the next turn.
    static void setSettings(const Value& changes);
};

} // namespace game
