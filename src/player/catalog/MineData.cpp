#include "player/catalog/MineData.h"

#include "core/time/AppTimer.h"
#include "engine/formats/Json.h"
#include "engine/formats/Numbers.h"

namespace game {

ResourceItemData::ResourceItemData(const Value& source) {
    const Value record = source.isText() ? parseJson(source.asText()) : source;
    id = record["id"].toInt();
    count = record["count"].toInt();
    dropChance = record["dropChance"].toNumber();
}

MineData::MineData(int id, const Value& entry, const Value& config)
    : id(id), locationId((id + 1) / 2), name(entry["name"].toText()), cooldown(entry["cooldown"].toInt()),
      wheelPrice(entry["price"].toInt()),
      retryForFriendAvailable(entry["wheel_info"]["is_can_roll_for_friend"].truthy()),
      levelsToUnlock(config["levelsToUnlock"].toInt()), mineResource(config["mineResource"].toInt()),
      restored(config["restored"]), locationName(config["locName"].toText()) {
    for (const Value& sector : entry["resources"].items())
        resources.emplace_back(sector);
    for (const Value& itemId : entry["ids"].items())
        itemsIDs.push_back(itemId.toText());
    for (const Value& resourceId : config["produce_resources"].items())
        resourcesIDs.push_back(resourceId.toInt());
    // Seconds in spite of its name, as in the replies to a spin.
    if (const Value wait = entry["wheel_info"]["msecs_before_next_roll"]; !wait.isNone())
        setTimeLeftToRestore(wait.toNumber());
}

int MineData::getTimeLeftToRestore() const {
    return toInt32(_timeLeft - static_cast<double>((appTimer() - _timeLeftAtMs) / 1000));
}

void MineData::setTimeLeftToRestore(double seconds) {
    _timeLeft = seconds;
    _timeLeftAtMs = appTimer();
    emit(CHANGE);
}

} // namespace game
