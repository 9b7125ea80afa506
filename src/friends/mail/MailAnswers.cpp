#include "friends/mail/MailAnswers.h"

#include "analytics/Stat.h"
#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/net/NetworkChecker.h"
#include "engine/base/RunState.h"
#include "player/User.h"
#include "player/saves/Accounts.h"
#include "server/Connection.h"
#include "social/friends/FriendsLock.h"
#include "social/mail/UserMail.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"

#include <algorithm>
#include <set>

namespace game {
namespace {

using Entry = Ref<UserMailData>;
using Letter = std::pair<std::string, int>; ///< sender and kind

struct UnderWay : std::set<Letter> {};

Letter letterOf(const MailRecord& record) {
    return {record.user_id, record.request_id};
}

void giveUp(const Entry& entry) {
    runState<UnderWay>().erase(letterOf(*entry));
    EventManager::dispatch(Event(MailAnswers::CHANGED));
}

void finish(const Entry& entry) {
    runState<UnderWay>().erase(letterOf(*entry));
    UserMail::delMail(*entry);
    EventManager::dispatch(GameEvent(GameEvent::UPDATE_MAIL_COUNT));
}

void whenOnline(const Entry& entry, void (*answer)(const Entry&)) {
    if (!runState<UnderWay>().insert(letterOf(*entry)).second)
        return;
    EventManager::dispatch(Event(MailAnswers::CHANGED));
    // Nobody answers another's letter.
    const auto onOnline = [entry, answer, account = Accounts::current()] {
        Accounts::isCurrent(account) ? answer(entry) : giveUp(entry);
    };
    NetworkChecker::checkNetwork(true).then(onOnline, [entry] { giveUp(entry); });
}

Value acceptanceOf(const MailRecord& letter) {
    return Value::object({{"friend_id", letter.user_id}, {"request_id", letter.request_id}, {"value", letter.value}});
}

void onAccepted(const Entry& entry) {
    if (entry->request_id == FriendRequest::FRIEND_HELP_JAMMED) {
        player().acceptedJammedHelp = true;
        player().acceptedJammedLevel = player().level();
    }
    Stat::mailRequestAccept(player().user_id, entry->soc_request_id);
    finish(entry);
}

void onLifeSent(const Entry& entry, const Connection::Ids& ids) {
    Connection::acceptRequest(acceptanceOf(*entry));
    finish(entry);
    for (const std::string& id : ids) {
        FriendsLock::instance().addToLock(id, FriendRequest::FRIEND_REQUEST_SEND_LIFE);
        GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::SEND_A_LIFE, Value::object({{"id", id}})));
    }
    Stat::requestSent("popup_mail", "life", ids);
}

} // namespace

void MailAnswers::accept(UserMailData& entry) {
    whenOnline(&entry, [](const Entry& letter) {
        Connection::acceptRequest(acceptanceOf(*letter).set("soc_request_id", letter->soc_request_id))
            .then([letter] { onAccepted(letter); }, [letter] { giveUp(letter); });
    });
}

void MailAnswers::sendLife(UserMailData& entry) {
    whenOnline(&entry, [](const Entry& letter) {
        const auto onSent = [letter](const Connection::Ids& ids) { onLifeSent(letter, ids); };
        const auto onNotSent = [letter] { giveUp(letter); };
        Connection::sendRequestsToFriends({letter->user_id}, FriendRequest::FRIEND_REQUEST_SEND_LIFE,
                                          Value(letter->value).toInt(), onSent, onNotSent, onNotSent);
    });
}

bool MailAnswers::isUnderWay(const MailRecord& letter) {
    return runState<UnderWay>().contains(letterOf(letter));
}

int MailAnswers::livesUnderWay() {
    return std::ranges::count_if(runState<UnderWay>(), [](const Letter& letter) { return bringsLife(letter.second); });
}

bool MailAnswers::bringsLife(int kind) {
    return kind == FriendRequest::FRIEND_REQUEST_SEND_LIFE || kind == FriendRequest::FRIEND_SEND_LIFE_THANKS;
}

} // namespace game
