#include "state/Dispatchers.h"

#include "engine/base/RunState.h"

namespace game {
namespace {

struct ConnectionChannel : Dispatcher {};
struct DisplayChannel : Dispatcher {};

} // namespace

Dispatcher& GLOBAL_DISPATCHER() {
    return runState<ConnectionChannel>();
}

Dispatcher& displayDispatcher() {
    return runState<DisplayChannel>();
}

} // namespace game
