#pragma once

#include "engine/time/Config.h"
#include "kit/EngineTest.h"

#include <string>
#include <vector>

// The real packs in a test. They are those of the last build of the target "packs".
namespace kit {

/// Where they lie: the `dataDir` of a run that needs them.
std::string packsFolder();
/// A run that can load them.
eng::Config withPacks(eng::Config config = {.backend = eng::Backend::Null});

/// Brings the named art packs into the global registry, and moves time until they are there. A missing one fails the
/// test.
void loadPacks(const std::vector<std::string>& names);
/// The start packs and all that any level may load.
void loadBoardPacks();
/// The levels, catalogs and texts.
void loadConfigPacks();

/// Puts an empty pack in the place of an installed art pack, as a faulty delivery would: a damaged one gives way to it.
void replaceByEmptyPack(const std::string& name);

/// A test in which the board has all its art.
class BoardArtTest : public EngineTest {
protected:
    explicit BoardArtTest(eng::Config config = {.backend = eng::Backend::Null}) : EngineTest(withPacks(config)) {
        loadBoardPacks();
    }
};

} // namespace kit
