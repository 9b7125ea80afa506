#include "player/model/OwnedBoosters.h"

#include "core/log/Log.h"
#include "player/model/UserBoosters.h"
#include "player/saves/Saves.h"
#include "state/ServerClock.h"

#include <algorithm>
#include <limits>

namespace game {
namespace {

constexpr double UPDATE_INTERVAL_MS = 1000;

int cappedSum(int owned, int more) {
    return static_cast<int>(std::min<std::int64_t>(std::int64_t{owned} + more, std::numeric_limits<int>::max()));
}

} // namespace

void OwnedBoosters::made() {
    _timer = make<Timer>(UPDATE_INTERVAL_MS);
    _timer->on(Timer::TIMER, this, &OwnedBoosters::countDown);
}

UserBooster* OwnedBoosters::find(int id) const {
    const auto found =
        std::find_if(_records.rbegin(), _records.rend(), [&](const auto& record) { return record->id() == id; });
    return found == _records.rend() ? nullptr : found->get();
}

void OwnedBoosters::add(int id, int count, int expiresSec, bool isAddTime) {
    // A purchase can be credited before the first authentication, and must not replace what the save holds.
    if (!_isFilled)
        merge(Saves::load("", false)["user_boosters"]);
    const Ref<UserBooster> record = find(id);
    if (!record) {
        create(id, count, expiresSec);
        return;
    }
    const int timeLeft = record->timeLeftSec();
    if (expiresSec != UserBooster::PERMANENT)
        record->assign(1, isAddTime && record->isTime() ? cappedSum(timeLeft, expiresSec) : expiresSec);
    else // what is given for good after a timed one has ended does not end with it
        record->assign(cappedSum(record->count(), count), timeLeft == 0 && count > 0 ? expiresSec : timeLeft);
}

void OwnedBoosters::emptyAll() {
    for (const Ref<UserBooster>& record : records())
        record->assign(0, record->_timeLeftSec);
    commit();
}

void OwnedBoosters::merge(const Value& entries) {
    _isFilled = true;
    std::vector<Value> remaining(entries.items().begin(), entries.items().end());
    if (std::erase_if(remaining, [](const Value& entry) { return entry.isNone(); }) > 0)
        Log::w("[UserBoosters]", "Update From Array Encountered Null");

    for (const Ref<UserBooster>& record : records()) {
        const auto named = std::find_if(remaining.rbegin(), remaining.rend(), [&](const Value& entry) {
            return entry["booster_id"].toInt() == record->id();
        });
        if (named == remaining.rend()) {
            record->assign(0, record->_timeLeftSec);
            continue;
        }
        const Value entry = *named;
        remaining.erase(std::next(named).base());
        record->assign(entry["count"].toInt(), UserBoosters::countExpires(entry), entry["date"].toInt());
    }
    for (const Value& entry : remaining) {
        const int id = entry["booster_id"].toInt();
        if (id != 0 && UserBooster::unpackedId(id) == id)
            create(id, entry["count"].toInt(), UserBoosters::countExpires(entry), entry["date"].toInt());
    }
}

void OwnedBoosters::forgetAll() {
    for (const Ref<UserBooster>& record : std::exchange(_records, {})) {
        record->off(UserBooster::CHANGE, this, &OwnedBoosters::commit);
        record->keepForTurn();
    }
    _timer->stop();
}

Value OwnedBoosters::toArray() const {
    Value entries = Value::list();
    for (const Ref<UserBooster>& record : records()) {
        const int timeLeft = record->timeLeftSec();
        if (record->count() > 0)
            entries.push(Value::object({{"booster_id", record->id()},
                                        {"count", record->count()},
                                        {"expires", timeLeft},
                                        {"date", ServerClock::countedUntil(record->_countedUntil)}}));
    }
    return entries;
}

void OwnedBoosters::create(int id, int count, int expiresSec, int date) {
    const auto record = make<UserBooster>(id);
    record->assign(expiresSec == UserBooster::PERMANENT ? count : 1, expiresSec, date);
    record->on(UserBooster::CHANGE, this, &OwnedBoosters::commit);
    _records.push_back(record);
    commit();
}

void OwnedBoosters::commit() {
    writeSave();
    if (std::ranges::any_of(_records, [](const auto& record) { return record->_timeLeftSec > 0; }))
        _timer->start();
    else
        _timer->stop();
    announce();
}

void OwnedBoosters::writeSave() {
    _needUpdate = true;
    // The list first: reading it may end a timed record, which writes the save itself.
    const Value entries = toArray();
    Saves::save(Saves::load("", false).set("user_boosters", entries));
    _needUpdate = false;
}

void OwnedBoosters::announce() {
    std::vector<int> ids;
    for (const Ref<UserBooster>& record : records())
        if (std::exchange(record->_changed, false))
            ids.push_back(record->id());
    emit(UserBoosters::CHANGE, ids);
}

void OwnedBoosters::countDown() {
    for (const Ref<UserBooster>& record : records())
        record->timeLeftSec();
}

} // namespace game
