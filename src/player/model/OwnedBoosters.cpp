#include "player/model/OwnedBoosters.h"

#include "core/log/Log.h"
#include "player/model/UserBoosters.h"
#include "player/saves/Saves.h"

#include <algorithm>

namespace game {
namespace {

constexpr double UPDATE_INTERVAL_MS = 1000;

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
    Supply supply = record ? record->_supply : Supply();
    supply.add(count, expiresSec, isAddTime);
    record ? record->setSupply(supply) : create(id, supply);
}

void OwnedBoosters::emptyAll() {
    for (const Ref<UserBooster>& record : records())
        record->empty();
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
            record->empty();
            continue;
        }
        const Value entry = *named;
        remaining.erase(std::next(named).base());
        record->setSupply(Supply::in(entry));
    }
    for (const Value& entry : remaining) {
        const int id = entry["booster_id"].toInt();
        if (id != 0 && UserBooster::unpackedId(id) == id)
            create(id, Supply::in(entry));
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
        record->timeLeftSec();
        if (record->count() <= 0 && record->_supply.boughtSec == 0)
            continue;
        const Value entry = Value::object({{"booster_id", record->id()}});
        record->_supply.writeTo(entry);
        entries.push(entry);
    }
    return entries;
}

void OwnedBoosters::create(int id, const Supply& supply) {
    const auto record = make<UserBooster>(id);
    record->setSupply(supply);
    record->on(UserBooster::CHANGE, this, &OwnedBoosters::commit);
    _records.push_back(record);
    commit();
}

void OwnedBoosters::commit() {
    writeSave();
    if (std::ranges::any_of(_records, [](const auto& record) { return record->isTime(); }))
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
