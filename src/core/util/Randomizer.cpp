#include "core/util/Randomizer.h"

#include "core/config/VersionGame.h"
#include "core/log/Log.h"
#include "core/util/Utils.h"
#include "engine/base/RunState.h"

#include <cmath>
#include <cstdint>
#include <cstdlib>

namespace game {
namespace {

struct Generator {
    int seed = Randomizer::NO_SEED;
};

} // namespace

void Randomizer::init(int seed) {
    seed = seed == NO_SEED ? Utils::randRange(0, MAX_SEED - 1) : std::abs(seed % MAX_SEED);
    runState<Generator>().seed = seed;
    Log::i(VersionGame::getVersion(), "RANDOM SEED =", seed);
}

int Randomizer::seed() {
    return runState<Generator>().seed;
}

int Randomizer::randomInt(int min, int max) {
    int& seed = runState<Generator>().seed;
    if (seed == NO_SEED)
        init();
    seed %= MAX_SEED;
    const int64_t value = (int64_t{seed} + ADD_CONST) * seed % MOD_CONST / 10;
    ++seed;
    const int64_t span = int64_t{max} - min + 1;
    return span > 0 ? static_cast<int>(value % span + min) : min;
}

} // namespace game
