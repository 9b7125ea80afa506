#pragma once

#include "app/Launch.h"
#include "engine/formats/Value.h"
#include "engine/time/Config.h"
#include "kit/Servers.h"

/// The whole program in simulated time, against the handlers of the servers. A tool makes a run and a kit::Servers:
///
///     eng::Run run(kit::withPacks({.backend = eng::Backend::Null, .storageDir = folder.path()}));
///     kit::Servers servers;
///     kit::startGame(servers, {.user = Value::object({{"mirel_level", 1012}, {"coins", 500}})});
///
/// A test derives from kit::GameTest.
namespace kit {

struct GameStart {
    /// Fields that are laid over the `user` of the save; undefined leaves it as it is.
    eng::Value user;
    /// Otherwise the packs count as downloaded already, which saves a first start some seconds.
    bool download = false;
    /// The asset host, unless given, is that of the servers.
    game::LaunchOptions options;
};

/// Launches it, and moves no time.
void launchGame(Servers& servers, const GameStart& start = {});
/// Launches it and moves time until the loader has handed over: the first screen has just been asked for. False when
/// that does not come within two minutes.
bool startGame(Servers& servers, const GameStart& start = {});
bool stepToHandOver(double maxMs = 120'000);
/// From there until a screen is ready and the loading screen has gone.
bool stepToFirstScreen(double maxMs = 120'000);

/// After the launch, for a test that is not about them: an empty Mirel's map and HUD, which are ready at once.
void useBlankMap();

} // namespace kit
