// The events of levels and of the player's progress.
#include "analytics/KeltoStatWrapper.h"
#include "analytics/LevelTimes.h"
#include "analytics/ReplayData.h"
#include "analytics/Stat.h"
#include "analytics/transport/StatService.h"
#include "state/CachedSharedManager.h"
#include "state/SharedManager.h"

namespace game {
namespace {

constexpr const char* LAST_LEVEL = "lastPlayedLevel";

Value levelFields(int level, const std::string& gameType, int limit, bool tutorial) {
    return Value::object({{"level", level},
                          {"gameType", gameType},
                          {"limit", limit},
                          {"tutorial", tutorial},
                          {"replays", ReplayData::getReplay(level)}});
}

void reportLevel(const char* event, const Value& fields) {
    StatService::toKelto(event, fields);
    StatService::toDeltaDNA(event, fields);
}

void reportEnd(const char* event, Value fields, int left) {
    reportLevel(event, fields.set("left", left).set("seconds", LevelTimes::instance().sinceAttemptBegan() / 1000));
}

} // namespace

void Stat::levelStartButtonClick(int level) {
    LevelTimes::instance().playPressed(level);
}

void Stat::levelStart(int level, Text gameType, int limit, bool tutorial) {
    LevelTimes& times = LevelTimes::instance();
    times.attemptBegan();
    reportLevel("levelStart",
                levelFields(level, gameType, limit, tutorial).set("loadTimeMs", times.takeLoadTime(level)));
    CachedSharedManager::setSetting(SharedManager::KEY_STAT, LAST_LEVEL, level);
}

void Stat::levelRestart(int level, Text gameType, int limit, int left, bool tutorial) {
    LevelTimes& times = LevelTimes::instance();
    times.attemptBegan();
    Value fields = levelFields(level, gameType, limit, tutorial);
    reportLevel("levelRestart", fields.set("left", left).set("secondsOnScreen", times.sinceScreenChanged() / 1000));
}

void Stat::levelWin(int level, Text gameType, int limit, int left, bool tutorial) {
    reportEnd("levelWin", levelFields(level, gameType, limit, tutorial), left);
}

void Stat::levelLose(int level, Text gameType, int percent, int limit, int left, bool tutorial) {
    reportEnd("levelLose", levelFields(level, gameType, limit, tutorial).set("percent", percent), left);
}

void Stat::levelAbort(int level, Text gameType, int percent, int limit, int left, bool tutorial) {
    reportEnd("levelAbort", levelFields(level, gameType, limit, tutorial).set("percent", percent), left);
}

void Stat::levelContinuePaid(Text from) {
    KeltoStatWrapper::trackCustom(from, "continue");
}

void Stat::boosterUsed(int boosterId) {
    const Value level = CachedSharedManager::getSetting(SharedManager::KEY_STAT, LAST_LEVEL);
    StatService::toDeltaDNA("boosterUsed", Value::object({{"booster", boosterId}, {"level", level}}));
}

void Stat::userLevelUp(int level) {
    reportLevel("levelUp", Value::object({{"level", level}}));
    StatService::toAppEvents("ACHIEVED_LEVEL", Value::object({{"LEVEL", level}}));
}

void Stat::unlockFeature(Text kind, int id, Text reason) {
    KeltoStatWrapper::trackCustomExtended("feature_unlock", kind, id, KeltoStatWrapper::NONE, {},
                                          Value::object({{"add3", reason}}));
}

} // namespace game
