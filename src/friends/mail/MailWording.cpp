#include "friends/mail/MailWording.h"

#include "core/GameConstants.h"
#include "core/text/LangManager.h"
#include "player/User.h"
#include "rules/LevelParams.h"
#include "social/FriendRequest.h"
#include "social/posts/AssistantLangManager.h"

namespace game {
namespace {

using Kind = FriendRequest;

constexpr const char* ONE_GIFT = "ny_gift_message_decs_single";
constexpr const char* LIFE_TITLE = GameConstants::IS_VALENTINE ? "valentin_07" : "life_recieved";
constexpr const char* LIFE_TEXT = GameConstants::IS_VALENTINE ? "valentin_05" : "life_recieved_single";

/// The help is for the level of the main map on which the player stands.
std::string helpText() {
    const Ref<LevelParams> level = LevelParams::getLevelById(player().level());
    const bool isTimed = level && level->gameType == LevelType::GAME_TYPE_TIME;
    return LangManager::get(isTimed ? "jammed_accept_time" : "jammed_accept", player().level());
}

std::string giftText(const UserMailData& entry, const std::string& name) {
    if (entry.users().empty())
        return LangManager::get(ONE_GIFT, name);
    const int senders = 1 + static_cast<int>(entry.users().size());
    const std::vector<std::string> forms = {"post_send_gift_0", "post_send_gift_1", "post_send_gift_2"};
    return LangManager::get(AssistantLangManager::getForms(senders, forms, true), name, senders);
}

} // namespace

MailWording MailWording::of(const UserMailData& entry, const std::string& name) {
    const auto text = [](std::string_view token) { return LangManager::get(token); };
    const auto afterName = [&](std::string_view token) { return LangManager::joined(name, text(token)); };
    const auto withName = [&](std::string_view token) { return LangManager::get(token, name); };

    switch (entry.request_id) {
    case Kind::FRIEND_REQUEST_UNLOCK: return {text("location_locked"), afterName("location_locked_desc")};
    case Kind::FRIEND_REQUEST_SEND: return {text("life_recieved_bonus"), afterName("life_recieved_bonus_desc")};
    case Kind::FRIEND_REQUEST_LIFE: return {text("friend_ask"), withName("life_asked_desc_single"), GIFT};
    case Kind::FRIEND_REQUEST_SEND_LIFE: return {text(LIFE_TITLE), afterName(LIFE_TEXT), LIFE};
    case Kind::FRIEND_HELP_JAMMED: return {text("jammed_accept_title"), LangManager::joined(name, helpText())};
    case Kind::FRIEND_SEND_LIFE_THANKS: return {text(LIFE_TITLE), withName(ONE_GIFT), LIFE};
    case Kind::FRIEND_REQUEST_COIN: return {text("coin_recieved"), withName(ONE_GIFT), COIN};
    case Kind::FRIEND_ACCEPTED_INVITATION: return {name, text("friend_invited_text"), COINS};
    case Kind::FRIEND_REQUEST_INVITE:
        return {text("jammed_help_me"), withName(entry.value == "5" ? "jammed_friend_moves" : "jammed_friend_time"),
                GIFT};
    case Kind::FRIEND_REQUEST_SEND_GIFT: return {text("ny_gift_header"), giftText(entry, name), GIFT};
    default: // in the sender's own words, where it has any
        return {name, LangManager::hasText(entry.message) ? text(entry.message) : withName(ONE_GIFT)};
    }
}

} // namespace game
