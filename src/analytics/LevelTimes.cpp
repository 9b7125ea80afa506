#include "analytics/LevelTimes.h"

#include "core/time/AppTimer.h"
#include "engine/base/RunState.h"
#include "ui/dialogs/DialogManager.h"

namespace game {

LevelTimes& LevelTimes::instance() {
    return runState<LevelTimes>();
}

void LevelTimes::watchScreens() {
    DialogManager::instance().on(DialogManager::SCREEN_CHANGE, this, &LevelTimes::onScreenChange);
}

void LevelTimes::onScreenChange() {
    _screenAt = appTimer();
}

void LevelTimes::playPressed(int level) {
    _press = {level, appTimer()};
}

void LevelTimes::attemptBegan() {
    _attemptAt = appTimer();
}

int64_t LevelTimes::takeLoadTime(int level) {
    const auto press = std::exchange(_press, std::nullopt);
    return press && press->level == level ? appTimer() - press->at : 0;
}

int64_t LevelTimes::sinceAttemptBegan() const {
    return appTimer() - _attemptAt;
}

int64_t LevelTimes::sinceScreenChanged() const {
    return appTimer() - _screenAt;
}

} // namespace game
