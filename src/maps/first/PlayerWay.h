#pragma once

#include "core/Prelude.h"
#include "engine/base/Event.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace game {

class AutoStart;
class FirstMapFace;
class LevelTaps;
class MapLevel;
class MapLocations;
class UserMapAvatar;
struct MapScene;

/// The player's way on the main map, and the friends along it. The avatar stands by the current level. After a win it
/// waits by the level just won while the dialogs are open, and walks on; a little later the next start dialog opens by
/// itself, or the map tutorial begins.
class PlayerWay : public Object {
public:
    /// The player's, or the last one of the world.
    static int currentLevel();
    /// The avatar was last put on another level than the player has now.
    static bool isBehind();

    /// All are parts of the map, which owns this too.
    PlayerWay(FirstMapFace& map, const MapScene& scene, const MapLocations& locations, LevelTaps& taps);
    ~PlayerWay() override;
    void dispose() override;

    /// Makes the chips anew. During a walk the player's own waits for its end.
    void addAva();
    /// Once the locations are on the screen.
    void standByCurrentLevel();
    /// Brings the buttons up to date, and the avatar to the player's level: at once, or by a walk.
    void updateMap(bool now);
    /// Where the avatar stands by that button: clear of the one before, if there is room.
    Point getPositionMyChip(const MapLevel& button) const;

protected:
    void made() override;

private:
    void makeChip();
    void refreshButtons(bool now);
    void onRecordsChanged(Event& event);
    void onNetworkChanged();
    void rebuildIfOutgrown();

    // From one level to the next.
    void meGo(MapLevel& button, bool now);
    void onWalkStart();
    void endWalk();
    void onCompleteAvatarMove(MapLevel& button);
    void startTutorialLater();
    void hideAnimationByUserLevel(bool immediately);

    // What follows an arrival.
    static bool needMapTutor();
    void dropTutorialThatCannotRun() const;
    void showLevelPopups();

    FirstMapFace& _map;
    const MapScene& _scene;
    const MapLocations& _locations;
    LevelTaps& _taps;
    Ref<UserMapAvatar> _chip;
    Ref<AutoStart> _autoStart;
    bool _isMeGo = false;      ///< a walk is waiting or under way
    bool _isChipStale = false; ///< it is made anew when that has ended
    int _tutorialTimer = 0;
};

} // namespace game
