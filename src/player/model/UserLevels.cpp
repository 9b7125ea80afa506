#include "player/model/UserLevels.h"

#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "engine/formats/Json.h"
#include "player/User.h"

#include <algorithm>
#include <map>
#include <vector>

namespace game {
namespace {

/// The records as a save holds them, so that keys that only a server knows survive.
using Records = std::map<int, Value>;

struct Levels : Dispatcher {
    Records byId;
};

Records& stored() {
    return runState<Levels>().byId;
}

LevelRecord read(const Value& record) {
    return {record["level_id"].toInt(), record["score"].toInt(), record["stars"].toInt(), record["win_count"].toInt(),
            record["pack_data"].toText()};
}

Value findOrCreate(int levelId) {
    const auto [place, isNew] = stored().try_emplace(levelId, Value::object({{"level_id", levelId}}));
    if (isNew)
        Log::i("[UserLevels]", "Created Level Record", levelId);
    return place->second;
}

void addWin(Value record, int score, int stars) {
    const LevelRecord before = read(record);
    record.set("win_count", before.win_count + 1.0)
        .set("score", std::max(before.score, score))
        .set("stars", std::max(before.stars, stars));
}

void announce(std::vector<int> ids) {
    if (!ids.empty())
        UserLevels::dispatcher().emit(UserLevels::CHANGE, std::move(ids));
}

} // namespace

Dispatcher& UserLevels::dispatcher() {
    return runState<Levels>();
}

std::optional<LevelRecord> UserLevels::getLevelRecord(int levelId) {
    const auto found = stored().find(levelId);
    return found == stored().end() ? std::nullopt : std::optional(read(found->second));
}

int UserLevels::getLevelStars(int levelId) {
    return getLevelRecord(levelId).value_or(LevelRecord{}).stars;
}

int UserLevels::getScoresSum() {
    double sum = 0;
    for (const auto& [id, record] : stored())
        sum += record["score"].toInt();
    return Value(sum).toInt();
}

void UserLevels::addLevelWin(int levelId, int score, int stars) {
    const Value record = findOrCreate(levelId);
    if (levelId - 1 == player().level())
        player().setLevel(levelId);
    addWin(record, score, stars);
    announce({levelId});
}

void UserLevels::savePackRecord(int levelId, const Value& object) {
    findOrCreate(levelId).set("pack_data", writeJson(object));
    announce({levelId});
}

void UserLevels::setLevels(const Value& records) {
    Records given;
    std::vector<int> added;
    for (const Value& record : records.items()) {
        if (record["level_id"].isNone()) {
            Log::w("[UserLevels]", "Incorrect Level Record Provided");
            continue;
        }
        const int id = record["level_id"].toInt();
        if (given.insert_or_assign(id, record.copy()).second && !stored().contains(id))
            added.push_back(id);
    }

    std::vector<int> changed;
    for (auto old = stored().rbegin(); old != stored().rend(); ++old) {
        const auto successor = given.find(old->first);
        if (successor == given.end() || read(successor->second) != read(old->second))
            changed.push_back(old->first);
    }
    changed.insert(changed.end(), added.begin(), added.end());
    stored() = std::move(given);
    announce(std::move(changed));
}

void UserLevels::addLevelWinTo(Value records, int levelId, int score, int stars) {
    for (const Value& record : records.items())
        if (record["level_id"].toInt() == levelId)
            return addWin(record, score, stars);
    const Value record = Value::object({{"level_id", levelId}});
    addWin(record, score, stars);
    records.push(record);
}

Value UserLevels::levels() {
    Value list = Value::list();
    for (const auto& [id, record] : stored())
        list.push(record.copy());
    return list;
}

} // namespace game
