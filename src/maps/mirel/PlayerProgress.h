#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

namespace game {

class AutoStart;
class LevelRoad;
class MapLevel;
class UserMapAvatar;

/// The player's way on Mirel's map. The avatar stands on the current level. After a win it waits on the level just
/// won while the dialogs are open, walks on, and a little later the next start dialog opens by itself.
class PlayerProgress : public Object {
public:
    /// Opens the level's start dialog.
    static void showLevelInfo(int level);

    /// The road and the avatar are parts of the map, which owns this too.
    PlayerProgress(LevelRoad& road, UserMapAvatar& avatar, int currentLevel);
    ~PlayerProgress() override;
    void dispose() override;

    /// The player has chosen a level: none opens by itself, also when the avatar is still on its way.
    void cancelAutoStart();

protected:
    void made() override;

private:
    void standOn(const MapLevel& button);
    void onDialogsFinished();
    void showLevelJustWon();
    void onArrival(MapLevel& button);

    LevelRoad& _road;
    UserMapAvatar& _avatar;
    int _currentLevel;
    Ref<AutoStart> _autoStart;
    bool _hasChosen = false;
};

} // namespace game
