// The events of the login, of posts and of requests between friends.
#include "analytics/KeltoStatWrapper.h"
#include "analytics/Stat.h"
#include "analytics/transport/StatService.h"
#include "core/util/Texts.h"
#include "state/CachedSharedManager.h"
#include "state/CurrentNetwork.h"
#include "state/SharedManager.h"

namespace game {
namespace {

constexpr const char* SOCIAL_CONNECT = "socialConnect";

/// What the post of a dialog is about.
struct Story {
    std::string_view from;
    const char* object;
    const char* action;
};

constexpr Story STORIES[] = {
    {Stat::FROM_POPUP_LEVEL_WIN, "LEVEL", "COMPLETE"},
    {Stat::FROM_POPUP_MINE_WIN, "BOSS", "COMPLETE"},
    {Stat::FROM_POPUP_LEVEL_BOSS_WIN, "BOSS", "DEFEAT"},
    {Stat::FROM_POPUP_RECORD_BROKEN, "FRIENDS_RECORD", "OVERTAKE"},
    {Stat::FROM_POPUP_OUTRUN_FRIEND, "FRIENDS_RECORD", "OVERTAKE"},
    {Stat::FROM_POPUP_LOCATION_COMPLETE, "LOCATION", "COMPLETE"},
};

void reportRequest(const char* type, const char* verb, Stat::Text from, const Value& item, Stat::Ids recipients) {
    StatService::toKelto("request", Value::object({{"type", type},
                                                   {"user_to_", join(recipients, ",")},
                                                   {"add", verb},
                                                   {"add2", item},
                                                   {"add3", from},
                                                   {"add4", recipients.size()}}));
}

} // namespace

void Stat::socialConnect() {
    if (!CurrentNetwork::isSoc() || CachedSharedManager::getSetting(SharedManager::KEY_STAT, SOCIAL_CONNECT).truthy())
        return;
    CachedSharedManager::setSetting(SharedManager::KEY_STAT, SOCIAL_CONNECT, true);
    StatService::toDeltaDNA(SOCIAL_CONNECT, Value::object({{"network", CurrentNetwork::network()}}));
}

void Stat::feedPost(Text from, int level, Text recipient, Text postId) {
    const std::string source = from == FROM_POPUP_WHEEL_OF_FORTUNE ? "fortune_wheel" : from;
    StatService::toKelto("post", Value::object({{"user_to_", recipient},
                                                {"add", source},
                                                {"add2", level},
                                                {"post_id", postId.empty() ? Value() : Value(postId)}}));

    Value fields = Value::object({{"from", source}, {"level", level}});
    for (const Story& story : STORIES)
        if (story.from == from)
            fields.set("object", story.object).set("action", story.action);
    StatService::toDeltaDNA("postSent", fields);
}

void Stat::inviteSent(Ids recipients, Text requestId) {
    StatService::toDeltaDNA("inviteSent",
                            Value::object({{"recipients", Value::listOf(recipients)}, {"request", requestId}}));
}

void Stat::inviteSingle(Text from, Ids recipients) {
    reportRequest("invite", "single", from, {}, recipients);
}

void Stat::giftSent(Ids recipients, int coins, Text item, int itemCount) {
    for (const std::string& recipient : recipients) {
        Value fields = Value::object({{"recipient", recipient}, {"coins", coins}});
        if (!item.empty())
            fields.set("item", item).set("amount", itemCount);
        StatService::toDeltaDNA("giftSent", fields);
    }
}

void Stat::requestAsked(Text from, Text item, Ids recipients) {
    reportRequest("request", "ask", from, item, recipients);
}

void Stat::requestSent(Text from, Text item, Ids recipients) {
    reportRequest("request", "send", from, item, recipients);
}

void Stat::mailRequestAccept(Text userId, Text socRequestId) {
    KeltoStatWrapper::trackCustom("request_accept", socRequestId, KeltoStatWrapper::NONE, KeltoStatWrapper::NONE,
                                  userId);
}

} // namespace game
