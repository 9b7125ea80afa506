#include "social/mail/UserMail.h"

#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "social/FriendRequest.h"
#include "social/friends/FriendsManager.h"

#include <algorithm>

namespace game {
namespace {

struct Mailbox {
    void emptyIn() {
        for (const auto& entry : std::exchange(in, {}))
            entry->clear();
    }

    std::vector<Ref<UserMailData>> in;
    Value out = Value::list();
};

/// The requests that make one row.
struct Group {
    MailRecord first;
    std::vector<MailRecord> later;
};

/// By the days since the sender's last visit, falling. They are compared as texts: "9" comes before "10".
std::vector<MailRecord> sorted(const Value& records) {
    std::vector<MailRecord> list;
    for (const Value& record : records.items())
        list.push_back(MailRecord::from(record));
    std::stable_sort(list.begin(), list.end(), [](const MailRecord& a, const MailRecord& b) {
        return std::to_string(a.last_days_visit) > std::to_string(b.last_days_visit);
    });
    return list;
}

bool belongsInMail(const MailRecord& record) {
    if (!FriendsManager::instance().getFriendById(record.user_id)) {
        Log::i("[UserMail]", "Skip Request Of Unknown Sender", record.user_id);
        return false;
    }
    if (record.request_id == FriendRequest::ROLL_BY_FRIEND || record.request_id == FriendRequest::FRIEND_PANEL_INVITE) {
        Log::i("[UserMail]", "Skip Request Of Kind", record.request_id);
        return false;
    }
    return true;
}

/// A life kind has a row for each sender, whose last request counts. Any other kind has one row, led by its first.
std::vector<Group> grouped(const std::vector<MailRecord>& records) {
    std::vector<Group> groups;
    for (const MailRecord& record : records) {
        if (!belongsInMail(record))
            continue;
        const bool bySender = FriendRequest::isLifeRequestCheck(record.request_id);
        const auto group = std::find_if(groups.begin(), groups.end(), [&](const Group& begun) {
            return begun.first.request_id == record.request_id && (!bySender || begun.first.user_id == record.user_id);
        });
        if (group == groups.end())
            groups.push_back({record, {}});
        else if (bySender)
            group->first = record;
        else
            group->later.push_back(record);
    }
    return groups;
}

} // namespace

void UserMail::setInMail(const Value& records) {
    Mailbox& mailbox = runState<Mailbox>();
    mailbox.emptyIn();
    if (!records.isList() || records.empty())
        Log::w("[UserMail]", "No Incoming Requests");

    for (Group& group : grouped(sorted(records))) {
        const auto entry = make<UserMailData>(std::move(group.first), std::move(group.later));
        if (entry->timeleft() > 0 || entry->request_id == FriendRequest::PAID_GIFT_FROM_FRIEND)
            mailbox.in.push_back(entry);
        else
            Log::i("[UserMail]", "Skip Expired Request", entry->toString(), "timeleft", entry->timeleft());
    }
    EventManager::dispatch(GameEvent(GameEvent::UPDATE_MAIL_COUNT));
}

void UserMail::setOutMail(const Value& records) {
    runState<Mailbox>().out = records;
}

const std::vector<Ref<UserMailData>>& UserMail::getInMail() {
    return runState<Mailbox>().in;
}

Value UserMail::getOutMail() {
    return runState<Mailbox>().out;
}

int UserMail::hasMail() {
    size_t requests = 0;
    for (const auto& entry : getInMail())
        requests += 1 + entry->users().size();
    return static_cast<int>(requests);
}

void UserMail::delMail(UserMailData& entry) {
    entry.keepForTurn(); // the caller goes on reading it
    entry.clear();
    std::erase_if(runState<Mailbox>().in, [&](const auto& kept) { return kept.get() == &entry; });
    EventManager::dispatch(Event(MAIL_DELETED));
}

void UserMail::clear() {
    runState<Mailbox>().emptyIn();
    setOutMail(Value::list());
}

} // namespace game
