#pragma once

#include "kit/Game.h"
#include "kit/Packs.h"

namespace kit {

/// The fixture of a test of the whole program. `restart()` and another `start()` play the next day.
class GameTest : public EngineTest {
protected:
    explicit GameTest(eng::Config config = {.backend = eng::Backend::Null}) : EngineTest(withPacks(config)) {}

    /// To the hand-over; see Game.h.
    [[nodiscard]] bool start(const GameStart& how = {}) { return startGame(servers, how); }

    Servers servers;
};

} // namespace kit
