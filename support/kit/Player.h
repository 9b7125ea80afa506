#pragma once

#include "engine/formats/Value.h"
#include "kit/EngineTest.h"

#include <map>
#include <optional>
#include <string_view>

// A player in a test, without the boot and without a server. None of this needs the packs.
namespace kit {

/// A document of the shipped configuration, read from its source: "boosters".
eng::Value shippedConfig(std::string_view name);
/// Fills the catalogs from those, and takes over the shipped `initial_user`: five lives.
void loadCatalogs();

/// Where a player stands.
struct Progress {
    int mirelLevel = 1001; ///< the levels before it are won, each with two stars
    int level = 1;         ///< in the first world
    int coins = 50;
    std::optional<int> lives;    ///< all, unless given; the next one is a whole period away
    std::map<int, int> boosters; ///< counts by item id
};

/// Makes that the save of the current network, and fills the models from it:
///
///     kit::givePlayer({.mirelLevel = 1012, .coins = 500, .boosters = {{17, 3}}});
void givePlayer(const Progress& progress = {});
/// Fills the models from the current network's save, as an authentication does.
void loadPlayer();
/// From now on `player()` takes over the user of every NetworkEvent::UPDATE_USER, as it does in the application.
void followUserUpdates();

/// A test with the catalogs and a new player, who follows the updates.
class PlayerTest : public EngineTest {
protected:
    explicit PlayerTest(eng::Config config = {.backend = eng::Backend::Null});

    /// `restart()` at the same time of day, and then the catalogs and the player that the storage holds.
    void restartWithPlayer();
};

} // namespace kit
