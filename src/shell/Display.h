#pragma once

#include "shell/Screens.h"
#include "state/ScreenState.h"

#include <functional>
#include <string>

namespace game {

/// The switcher of screens. It owns the layers of the root and whatever is shown in them. Nothing survives a switch:
/// the old screen gives way to a blurred picture of itself, and the new one is built from its packs.
///
/// Which screen is shown, and the flags that go with it, stand in `screenState()`.
class Display {
public:
    /// The first world's level at which its portal to Mirel's opens.
    static constexpr int MIRELWORLD_LEVEL_OPEN = 46;

    Display() = delete;

    // At the start.
    static void initLayers();
    static void createMenuPanel();

    // Switching. A screen that is shown already is built anew.
    /// To a map or the mine.
    static void switchScreen(int screen);
    /// To the game screen. Whoever owes a life for the level has sent the start command before.
    static void startLevel(int level);
    /// Back to where the level was entered from, behind a spinner. The game screen is disposed before this returns.
    static void leaveLevel();
    /// Calls once the map or mine that is being built is ready, after its start windows; at once when it is ready
    /// already. Another switch drops the call.
    static void whenMapReady(std::function<void()> callback);

    // The screens; none while they do not exist.
    static LoadingScreenFace* menuPanel();
    static MapHudFace* screenMap();
    static WorldMapFace* mirelWorld();
    static WorldMapFace* mainMap();
    static MineFace* mineLocation();
    static GameScreenFace* screenGame();
    /// The registry of the mine or the map that exists.
    static AssetManagerZip* mapAssets();
    /// The map or mine of the current screen has reported that it is ready.
    static bool isMapReady();

    /// The last level's screen could not be built, so no map should start it by itself.
    static bool levelFailedToStart();
};

} // namespace game
