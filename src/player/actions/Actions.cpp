#include "player/actions/Actions.h"

#include "engine/base/RunState.h"

namespace game {
namespace {

struct Stock {
    Value actions = Value::list();
};

} // namespace

void Actions::setActions(const Value& list) {
    runState<Stock>().actions = list;
}

Value Actions::actions() {
    return runState<Stock>().actions;
}

} // namespace game
