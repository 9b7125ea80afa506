#include "core/time/AppTimer.h"

#include "engine/time/Clock.h"

namespace game {

std::int64_t appTimer() {
    return eng::nowMs();
}

} // namespace game
