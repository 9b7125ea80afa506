#include "social/mail/UserMailData.h"

#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/log/HelpFunctions.h"
#include "core/util/Printable.h"
#include "social/mail/UserMail.h"
#include "state/ServerClock.h"

namespace game {

UserMailData::UserMailData(MailRecord record, std::vector<MailRecord> users)
    : MailRecord(std::move(record)), _users(std::move(users)),
      _timeleft(exp_time ? *exp_time - ServerClock::getUnixTime() : 0) {}

Ref<UserMailData> UserMailData::create(int kind, std::string message, std::string userId) {
    MailRecord record;
    record.request_id = kind;
    record.message = std::move(message);
    record.user_id = std::move(userId);
    return make<UserMailData>(std::move(record));
}

void UserMailData::made() {
    if (_timeleft <= 0)
        return;
    _timer = make<Timer>(1000);
    _timer->on(Timer::TIMER, this, &UserMailData::onSecond);
    _timer->start();
}

std::string UserMailData::toString() const {
    return concat("[UserMailData user_id = ", user_id, " request_id = ", request_id, " value = ", value,
                  " message=", message, "]");
}

std::string UserMailData::timerText() const {
    return HelpFunctions::getSimpleTimeString(_timeleft);
}

void UserMailData::clear() {
    discard(_timer);
}

void UserMailData::onSecond() {
    --_timeleft;
    if (TextField* field = timeTf())
        field->setText(timerText());
    if (_timeleft > 0)
        return;
    UserMail::delMail(*this);
    EventManager::dispatch(GameEvent(GameEvent::UPDATE_MAIL_COUNT));
}

} // namespace game
