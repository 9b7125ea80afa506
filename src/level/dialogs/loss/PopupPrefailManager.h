#pragma once

#include "ui/dialogs/requests/LevelDialogs.h"

namespace game {

class FruitGame;

/// Opens the offer to go on with a level that is about to be lost, and knows who may go on for free: a player who has
/// never paid and is no longer new, once a play.
struct PopupPrefailManager {
    static constexpr int REQUEST_FRIEND_START_DAY = 4;
    static constexpr int VIDEO_OFFER_START_DAY = 2;
    static constexpr int VIDEO_FRIENDS_MAX_SHOW = 1;

    /// The boss's offer on a boss level, else the ordinary one.
    static DialogKey<PrefailData> offerOf(const FruitGame& game);
    static void showPopup(FruitGame& game, bool fromBomb);

    // The free ways. A refusal is logged with its reason.
    static bool getRequestAvailable(const FruitGame& game);
    static bool getVideoAvailable(const FruitGame& game);
    static void setRequestFriendUsed(FruitGame& game);
    static void setVideoOfferUsed(FruitGame& game);
};

} // namespace game
