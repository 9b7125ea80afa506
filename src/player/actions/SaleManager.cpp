#include "player/actions/SaleManager.h"

#include "engine/base/RunState.h"

namespace game {

SaleManager& SaleManager::instance() {
    return runState<SaleManager>();
}

} // namespace game
