#include "player/actions/PackManager.h"

#include "core/log/Log.h"
#include "engine/base/RunState.h"

namespace game {

PackManager& PackManager::instance() {
    return runState<PackManager>();
}

void PackManager::setData(const Value& data) {
    Log::i("[PackManager]", "setData", data);
    isBuyAdditionalMoves |= data["add_moves"].truthy();
    isBuyPack40 |= data["pack_40"].truthy();
    isBuyPack50 |= data["pack_50"].truthy();
}

} // namespace game
