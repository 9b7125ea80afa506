#include "robot/monkey/Unused.h"

#include "engine/formats/Json.h"
#include "kit/TextBoard.h"
#include "rules/LevelParams.h"
#include "shell/windows/StartWindowsManager.h"
#include "showroom/Mines.h"
#include "state/CurrentNetwork.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/dialogs/requests/MineDialogs.h"

namespace game::Unused {
namespace {

constexpr int BLOCKED_LEVELS[] = {14, 45, 100, 1044, 1045, 1060, 1119, 1120};

void openStartWindows() {
    StartWindowsManager& windows = StartWindowsManager::instance();
    windows.onStart.giftPayed = parseJson(R"({"1": {"booster_id": 17, "count": 3}, "2": {"booster_id": 18, "count": 2},
                                              "3": {"booster_id": 20, "count": 1}})");
    windows.onStart.bonusPrize = parseJson(R"([{"type": "coins", "count": 100}])");
    windows.addWindowsOnStartGame(Value::list());
    windows.showWindowsOnStartGame();
}

/// Buildings need the catalog of a game with mines, and a set is built by the game server.
std::vector<DialogRequest> dialogs(bool hasMines) {
    std::vector<DialogRequest> requests = {Dialogs::PopupNews({parseJson(R"({"banner": "spring", "post": "DAILY",
                                          "gift_data": {"type": "coins_500", "count": 1}})")})};
    if (CurrentNetwork::isFb())
        requests.emplace_back(Dialogs::PopupFacebookConnect);
    if (hasMines)
        requests.emplace_back(Dialogs::PopupCraftWindow({.sets = {Showroom::buildingSet()}}));
    if (hasMines && CurrentNetwork::isFb())
        requests.emplace_back(Dialogs::PopupBuildWindow({Showroom::buildingSet()}));
    return requests;
}

} // namespace

void openDialog(Cage& cage) {
    if (cage.dice.chance(0.4)) {
        cage.diary.note("the windows of a start");
        return openStartWindows();
    }
    if (cage.hasMines)
        cage.servers().settings().items = Showroom::craftItems();
    const std::vector<DialogRequest> requests = dialogs(cage.hasMines);
    const DialogRequest& request = cage.dice.oneOf(requests);
    cage.diary.note("asks for ", request.id);
    DialogManager::showDialog(request);
}

void blockLevels() {
    Value levels = LevelParams::levelFile().copy();
    for (const int level : BLOCKED_LEVELS) {
        const bool hasBoss = levels[std::to_string(level)]["gameType"] == "boss";
        const char* rules = hasBoss ? R"({"gameType": "boss", "bossHitPoints": 999})" : "{}";
        levels.set(std::to_string(level), kit::levelEntry("r g b y", rules));
    }
    LevelParams::setLevelFile(levels);
}

void crowdLevels() {
    constexpr const char* BOARD = R"(
        .+@spawn .+@spawn .+@spawn .+@spawn .+@spawn .+@spawn .+@spawn
        .        bS       .        gS       .        bS       .
        .        .        b-       .        g|       .        .
        r-       r        r        gS       .        bS       .
        .        .        g|       .        b-       .        .
        .        bS       .        gS       .        bS       .)";
    const Value crowded = kit::levelEntry(BOARD, R"({"victory": {"6": 15, "2": 15}})");
    Value levels = LevelParams::levelFile().copy();
    for (const auto& [number, entry] : LevelParams::levelFile().entries())
        if (std::stoi(number) % 4 == 0 && entry["gameType"] != "boss")
            levels.set(number, crowded);
    LevelParams::setLevelFile(levels);
}

} // namespace game::Unused
