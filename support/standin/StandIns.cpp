#include "standin/StandIns.h"

#include "engine/display/Sprite.h"
#include "engine/time/App.h"
#include "match3/host/LevelHost.h"
#include "match3/screen/LevelScreen.h"
#include "match3/turn/FruitGame.h"
#include "standin/StandInDialogs.h"

#include <algorithm>

namespace game {

void installStandIns() {
    LevelHost& host = levelHost();
    host.player = make<StandInPlayer>();
    host.saves = make<StandInSaves>();
    host.tutorial = make<StandInTutorial>();
    host.dialogs = make<StandInDialogs>();
    host.shell = make<StandInShell>();
    host.stats = make<StandInStats>();
}

void StandInPlayer::addLevelWin(int level, int score, int stars) {
    Record& record = records[level];
    record = {std::max(record.score, score), std::max(record.stars, stars), record.wins + 1};
    if (level == currentLevel)
        ++currentLevel;
}

int StandInPlayer::getScoresSum() const {
    int sum = 0;
    for (const auto& [level, record] : records)
        sum += record.score;
    return sum;
}

void StandInSaves::endGame(int level, int score, Result result, std::function<void()> onDone, int stars) {
    endings.push_back({level, score, result, stars});
    if (onDone)
        onDone();
}

void StandInShell::leaveLevel() {
    if (const FruitGame* game = FruitGame::instance())
        game->panel()->view().dispose();
}

void StandInShell::disableSleep(const std::string& tag) {
    _awakeFor.insert(tag);
    app().keepAwake(true);
}

void StandInShell::enableSleep(const std::string& tag) {
    if (_awakeFor.erase(tag))
        app().keepAwake(!_awakeFor.empty());
}

} // namespace game
