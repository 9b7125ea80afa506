#include "widgets/mine/MineController.h"

#include "core/log/Log.h"
#include "player/User.h"
#include "player/catalog/CraftResources.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserLevels.h"
#include "rules/LevelParams.h"
#include "server/Connection.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/MineDialogs.h"

#include <algorithm>
#include <array>
#include <numeric>

namespace game {
namespace {

struct EnteredMine {
    int id = 0;
    std::string locationName;
};

auto levelsOf(int mineId) {
    std::array<int, MineController::MINE_LEVELS_COUNT> ids{};
    std::iota(ids.begin(), ids.end(), mineId * LocationList::MINE_RANK);
    return ids;
}

Value rollCommand(int mineId) {
    return Value::object({{"mine_id", mineId}, {"stars_count", MineController::getMineStarsById(mineId)}});
}

/// It has no owner of its own: the mine must hear of its new wait whoever asked.
Connection::OnValue rollReader(MineController::OnRoll onDone, OnError onError) {
    return [onDone = std::move(onDone), onError = std::move(onError)](const Value& rolled) {
        try {
            if (!rolled.isObject())
                throw Error("The reply has no roll");
            Log::i("[MineController]", "Update Mine Restore Time By Server Roll Response");
            CraftResources::updateMineTimeLeftToRestore(rolled["mine_id"], rolled["msecs_before_next_roll"].toNumber());
            if (rolled["is_rolled"].truthy() && onDone)
                return onDone({rolled["mine_items"], rolled["wheel_position"].toInt()});
        } catch (const std::exception& error) {
            Log::e("[MineController]", "Error Parse Roll Data", error);
        }
        onError(MineController::NOT_ROLLED);
    };
}

} // namespace

int MineController::mineId() {
    return runState<EnteredMine>().id;
}

void MineController::setMineId(int mineId) {
    runState<EnteredMine>().id = mineId;
}

const std::string& MineController::locationName() {
    return runState<EnteredMine>().locationName;
}

void MineController::setLocationName(std::string name) {
    runState<EnteredMine>().locationName = std::move(name);
}

// Its levels

std::vector<Ref<LevelParams>> MineController::prepareMineLevels(int mineId) {
    std::vector<Ref<LevelParams>> levels;
    for (const int id : levelsOf(mineId))
        levels.push_back(LevelParams::getLevelById(id));
    return levels;
}

int MineController::getMineStarsById(int mineId) {
    int stars = 0;
    for (const int id : levelsOf(mineId))
        stars += UserLevels::getLevelStars(id);
    return stars;
}

int MineController::completeLevels(int mineId) {
    const auto isWon = [](int id) { return UserLevels::getLevelRecord(id).has_value(); };
    return static_cast<int>(std::ranges::count_if(levelsOf(mineId), isWon));
}

bool MineController::isMineAvailable(int n) {
    const MineData* mine = CraftResources::mineUnlock(n - 1);
    return mine && mine->levelsToUnlock == player().level() - 1;
}

// Its wheel

void MineController::showWheel(int mineId) {
    if (!isWheelAvailable(mineId))
        return Log::w("[MineController]", "showWheel", mineId, "cant opened. Skip");
    DialogManager::showDialog(Dialogs::PopupWheel2({.id = mineId}));
}

void MineController::rollWheel(int id, OnRoll onDone, OnError onError, Object* owner) {
    onError = onError.ownedBy(owner);
    Connection::wheelMine(rollCommand(id), rollReader(onDone.ownedBy(owner), onError), onError);
}

void MineController::retryRollWheel(int id, const Value& wonResources, OnRoll onDone, OnError onError, Object* owner) {
    onError = onError.ownedBy(owner);
    Connection::wheelMineFriendRetry(rollCommand(id).set("mine_items", wonResources),
                                     rollReader(onDone.ownedBy(owner), onError), onError);
}

} // namespace game
