#pragma once

#include <string_view>

namespace game {

/// A kind of Open Graph story that the game can publish about the player: a verb and the type of its object.
struct FBAction {
    /// What the address of the story's object carries. A kind whose object has no page is not posted.
    enum class Address { WithId, WithoutId, Refused };

    static const FBAction OPEN_A_LOCATION, COMPLETE_A_LOCATION, COMPLETE_A_LEVEL, COMPLETE_A_MINELEVEL, DEFEAT_A_BOSS,
        ACTIVATE_A_SUPERVEG, RECEIVE_A_PRIZE, RECEIVE_A_COIN, COMPLETE_A_QUEST, SEND_A_LIFE, ASK_A_LIFE,
        COMPLETE_A_BUILDING, UNLOCK_A_WHEEL_OF_FORTUNE, UNLOCK_AN_AMULET, UNLOCK_AN_OBJECT, UNLOCK_A_BOOSTER,
        BUY_AN_AMULET, BUY_A_SALE_ITEM, BUY_A_VIP_STATUS, USE_A_BOOSTER, COLLECT_A_VEGETABLES, COLLECT_A_BUTTERFLIES,
        OVERTAKE_A_FRIEND, BEAT_A_FRIENDS_RECORD, LOSE_A_LEVEL, MINE_A_RESOURCE;

    bool operator==(const FBAction& other) const { return name == other.name; }

    std::string_view action;
    std::string_view type;
    std::string_view name;
    Address address = Address::Refused;
};

inline constexpr FBAction FBAction::OPEN_A_LOCATION{"open", "location", "open_a_location", Address::WithId};
inline constexpr FBAction FBAction::COMPLETE_A_LOCATION{"complete", "location", "complete_a_location", Address::WithId};
inline constexpr FBAction FBAction::COMPLETE_A_LEVEL{"complete", "level", "complete_a_level", Address::WithId};
inline constexpr FBAction FBAction::COMPLETE_A_MINELEVEL{"complete", "minelevel", "complete_a_minelevel",
                                                         Address::WithId};
inline constexpr FBAction FBAction::DEFEAT_A_BOSS{"defeat", "boss", "defeat_a_boss", Address::WithId};
inline constexpr FBAction FBAction::ACTIVATE_A_SUPERVEG{"activate", "superveg", "activate_a_superveg", Address::WithId};
inline constexpr FBAction FBAction::RECEIVE_A_PRIZE{"receive", "prize", "receive_a_prize", Address::WithoutId};
inline constexpr FBAction FBAction::RECEIVE_A_COIN{"receive", "coin", "receive_a_coin", Address::WithoutId};
inline constexpr FBAction FBAction::COMPLETE_A_QUEST{"complete", "quest", "complete_a_quest", Address::WithId};
inline constexpr FBAction FBAction::SEND_A_LIFE{"send", "life", "send_a_life", Address::WithoutId};
inline constexpr FBAction FBAction::ASK_A_LIFE{"askfor", "life", "ask_a_life", Address::WithoutId};
inline constexpr FBAction FBAction::COMPLETE_A_BUILDING{"complete", "building", "complete_a_building", Address::WithId};
inline constexpr FBAction FBAction::UNLOCK_A_WHEEL_OF_FORTUNE{"unlock", "wheel_of_fortune", "unlock_a_wheel_of_fortune",
                                                              Address::Refused};
inline constexpr FBAction FBAction::UNLOCK_AN_AMULET{"unlock", "amulet", "unlock_an_amulet", Address::WithId};
inline constexpr FBAction FBAction::UNLOCK_AN_OBJECT{"unlock", "object", "unlock_an_object", Address::WithId};
inline constexpr FBAction FBAction::UNLOCK_A_BOOSTER{"unlock", "booster", "unlock_a_booster", Address::WithId};
inline constexpr FBAction FBAction::BUY_AN_AMULET{"buy", "amulet", "buy_an_amulet", Address::WithId};
inline constexpr FBAction FBAction::BUY_A_SALE_ITEM{"buy", "sale_item", "buy_a_sale_item", Address::WithId};
inline constexpr FBAction FBAction::BUY_A_VIP_STATUS{"buy", "vip_status", "buy_a_vip_status", Address::WithId};
inline constexpr FBAction FBAction::USE_A_BOOSTER{"use", "booster", "use_a_booster", Address::Refused};
inline constexpr FBAction FBAction::COLLECT_A_VEGETABLES{"collect", "vegetables", "collect_a_vegetables",
                                                         Address::Refused};
inline constexpr FBAction FBAction::COLLECT_A_BUTTERFLIES{"collect", "butterflies", "collect_a_butterflies",
                                                          Address::Refused};
inline constexpr FBAction FBAction::OVERTAKE_A_FRIEND{"overtake", "friend", "overtake_a_friend", Address::WithId};
inline constexpr FBAction FBAction::BEAT_A_FRIENDS_RECORD{"beat", "friends_record", "beat_a_friends_record",
                                                          Address::WithId};
inline constexpr FBAction FBAction::LOSE_A_LEVEL{"lose", "level", "lose_a_level", Address::Refused};
inline constexpr FBAction FBAction::MINE_A_RESOURCE{"mine", "resource", "mine_a_resource", Address::WithId};

} // namespace game
