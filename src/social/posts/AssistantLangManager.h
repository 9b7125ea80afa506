#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace game {

/// Chooses and shapes the texts that go to friends: one of several wordings, by gender, by count.
/// Some of them are not used here.
class AssistantLangManager {
public:
    using Tags = std::span<const char* const>;

    // The tokens to draw from; one that stands twice is drawn twice as often.
    static constexpr std::array POST_INVITE_TAGS = {
        "post_invite_1",  "post_invite_2",  "post_invite_3", "post_invite_4", "post_invite_5",
        "post_invite_6",  "post_invite_7",  "post_invite_8", "post_invite_9", "post_invite_10",
        "post_invite_11", "post_invite_12", "post_invite_13"};
    static constexpr std::array POST_ASK_TAGS = {"post_ask_life",   "post_ask_life_1", "post_ask_life_2",
                                                 "post_ask_life_3", "post_ask_life_4", "post_ask_life_5",
                                                 "post_ask_life_6", "post_ask_life_7"};
    static constexpr std::array FRIEND_INVITE_TAGS = {"invite_request",   "invite_request_1", "invite_request_2",
                                                      "invite_request_3", "invite_request_4", "invite_request_5",
                                                      "invite_request_6"};
    static constexpr std::array SEND_LIFE_THANKS_TAGS = {"invite_request", "invite_request_1", "invite_request_2",
                                                         "invite_response_gift_3"};
    static constexpr std::array BEAT_ON_MAP_TAGS = {"overtake_frend_notif_1", "overtake_frend_notif_2",
                                                    "overtake_frend_notif_3", "overtake_frend_notif_4"};
    static constexpr std::array QUEST_COMPLETE_TAGS = {"ready_quest_post_1", "ready_quest_post_2"};
    static constexpr std::array SAND_LIFE_TAGS_M = {"post_send_life", "post_send_life", "post_send_life"};
    static constexpr std::array SAND_LIFE_TAGS_F = SAND_LIFE_TAGS_M;
    static constexpr std::array RATING_STATUS = {"rating_status_1", "rating_status_2", "rating_status_3"};
    static constexpr std::array GET_GIFT = {"get_booster", "get_booster_1", "get_booster_2"};
    static constexpr std::array BEAT_REQUEST = {"request_i_beat_1", "request_i_beat_2", "request_i_beat_3",
                                                "request_i_beat_4"};
    static constexpr std::array BEAT_ON_MAP_REQUEST = {"request_i_beat_on_map_1", "request_i_beat_on_map_2",
                                                       "request_i_beat_on_map_3"};

    // Choosing.
    static std::string getRandomTagFrom(Tags tags);
    /// A drawn text in the form for that sex. "{0}" becomes the value, or without one the last level that was won.
    static std::string getRandomTextFrom(Tags tags, std::string_view sex, int value = -1); ///< nothing here calls it
    /// The token's text with each "[male|female]" replaced by one of its two forms.
    static std::string getSexText(std::string_view token, std::string_view sex);
    /// Of the tokens for one, few and many, the text that goes with the count; with `asToken` the token itself.
    /// Tokens without a text are passed over.
    static std::string getForms(int count, const std::vector<std::string>& tokens, bool asToken = false);

    // A separate file of texts on the language server.
    /// Ends with NetworkEvent::LANG_READY. When the file cannot be had, the English one is tried.
    static void load(const std::string& language = "en");
    /// The language of the last load that was started.
    static std::string lang();
    /// "" for what no load has brought.
    static std::string loadedText(const std::string& language, const std::string& key);
};

} // namespace game
