#pragma once

namespace game {

/// The kinds of request between friends, as the game server numbers them (`request_id`).
struct FriendRequest {
    static constexpr int FRIEND_REQUEST_UNLOCK = 1; ///< help to open a location
    static constexpr int FRIEND_REQUEST_ASK = 2;    ///< asks for a life or a booster
    static constexpr int FRIEND_REQUEST_SEND = 3;   ///< brings coins or a booster
    static constexpr int FRIEND_BONUS_FOR_LIFE = 4; ///< nothing here uses it
    static constexpr int FRIEND_REQUEST_LIFE = 5;   ///< asks for a life
    static constexpr int FRIEND_REQUEST_SEND_LIFE = 6;
    static constexpr int FRIEND_HELP_JAMMED = 7; ///< help on a level where the friend is stuck
    static constexpr int FRIEND_SEND_LIFE_THANKS = 8;
    static constexpr int FRIEND_ASK_3_MOVES = 9; ///< nothing here uses it
    static constexpr int FRIEND_REQUEST_COIN = 10;
    static constexpr int ROLL_BY_FRIEND = 11; ///< another roll of a mine's wheel
    static constexpr int PAID_GIFT_FROM_FRIEND = 12;
    static constexpr int FRIEND_REQUEST_DAILY = 1001; ///< nothing here uses it
    static constexpr int FRIEND_ACCEPTED_INVITATION = 1002;
    static constexpr int FRIEND_REQUEST_INVITE = 1003;
    static constexpr int FRIEND_REQUEST_SEND_GIFT = 1010;
    static constexpr int FRIEND_PANEL_INVITE = 1011;
    static constexpr int MINER_REQUEST_HELP = 1012; ///< nothing here uses it

    /// The kinds of which the mail shows every sender in a row of their own.
    static constexpr bool isLifeRequestCheck(int kind) {
        return kind == FRIEND_REQUEST_LIFE || kind == FRIEND_REQUEST_SEND_LIFE || kind == FRIEND_SEND_LIFE_THANKS ||
               kind == FRIEND_REQUEST_COIN;
    }
};

} // namespace game
