#include "match3/host/LevelHost.h"

#include "engine/base/RunState.h"
#include "match3/standin/StandInDialogs.h"
#include "match3/standin/StandIns.h"

namespace game {

LevelHost::LevelHost()
    : player(make<StandInPlayer>()), saves(make<StandInSaves>()), tutorial(make<StandInTutorial>()),
      dialogs(make<StandInDialogs>()), shell(make<StandInShell>()), stats(make<StandInStats>()) {}

LevelHost& levelHost() {
    return runState<LevelHost>();
}

} // namespace game
