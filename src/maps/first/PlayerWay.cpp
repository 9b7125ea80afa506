#include "maps/first/PlayerWay.h"

#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "maps/common/AutoStart.h"
#include "maps/first/LevelTaps.h"
#include "maps/first/MapLocations.h"
#include "maps/first/scenery/MapLocation.h"
#include "maps/first/scenery/MapLocationAnim.h"
#include "player/User.h"
#include "player/model/UserLevels.h"
#include "shell/MobileNetworkingManager.h"
#include "social/OxaSocApi.h"
#include "social/friends/FriendsHelper.h"
#include "state/SharedManager.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "widgets/level/LevelFacts.h"
#include "widgets/map/FirstMapFace.h"
#include "widgets/map/UserMapAvatar.h"

#include <algorithm>

namespace game {
namespace {

constexpr double REBUILD_AFTER_MS = 500;
constexpr int WALK_DELAY_MS = 500;
constexpr double TUTORIAL_DELAY_MS = 3000;
constexpr int TUTORIAL_MINE = 1;
constexpr int FIRST_AUTO_START_LEVEL = 2;

constexpr double GAP = 5; ///< between the avatar and its button
// Two levels at which the avatar stands to the right; at one of them a little lower.
constexpr int LEVEL_WITH_LOW_SPOT = 76;
constexpr double LOW_SPOT_DROP = 20;
constexpr int LEVEL_WITH_RIGHT_SPOT = 195;

/// It outlasts the map.
struct Trail {
    int prevLevel = 0; ///< where the avatar was put last
};

bool isAtWorldsEnd() {
    return LocationList::finalLevel() > 0 && player().level() >= LocationList::finalLevel();
}

bool overlap(const Rect& a, const Rect& b) {
    return a.x < b.right() && b.x < a.right() && a.y < b.bottom() && b.y < a.bottom();
}

} // namespace

int PlayerWay::currentLevel() {
    return isAtWorldsEnd() ? LocationList::finalLevel() : std::max(player().level(), 1);
}

bool PlayerWay::isBehind() {
    return currentLevel() != runState<Trail>().prevLevel;
}

PlayerWay::PlayerWay(FirstMapFace& map, const MapScene& scene, const MapLocations& locations, LevelTaps& taps)
    : _map(map), _scene(scene), _locations(locations), _taps(taps), _autoStart(make<AutoStart>()) {}

PlayerWay::~PlayerWay() = default;

void PlayerWay::made() {
    UserLevels::dispatcher().on(UserLevels::CHANGE, this, &PlayerWay::onRecordsChanged);
    EventManager::add(FriendsHelper::LEVELS_CHANGED, this, &PlayerWay::addAva);
    EventManager::add(ApplicationEvents::SOCIAL_NETWORK_CHANGED, this, &PlayerWay::onNetworkChanged);
}

void PlayerWay::dispose() {
    _autoStart->dispose();
    Object::dispose();
}

// The chips

void PlayerWay::addAva() {
    const auto buttonOf = [this](int level) {
        const MapLevel* button = _scene.getMapLevelByID(level);
        if (!button)
            Log::e("[Map]::addFriendAvatar - ERROR - Friend in level: ", level);
        return button;
    };
    _scene.friendsAvatarsLayer->place(&SocApiUser::level, buttonOf, _scene.assets);
    if (_isMeGo)
        _isChipStale = true;
    else
        makeChip();
}

void PlayerWay::makeChip() {
    _isChipStale = false;
    if (const Ref<UserMapAvatar> old = std::exchange(_chip, UserMapAvatar::ofPlayer(_scene.assets))) {
        _chip->setPosition(old->position());
        old->dispose();
    }
    _chip->ground.previousSpot = [this] { return getPositionMyChip(*_scene.getMapLevelByID(currentLevel() - 1)); };
    _chip->ground.onWalkStart = [this] { onWalkStart(); };
    _scene.myAvatarLayer->add(_chip);
}

Point PlayerWay::getPositionMyChip(const MapLevel& button) const {
    const Rect chip = _chip->bounds();
    const Rect frame = _chip->bg()->bounds();
    const Point at = button.position();
    const Point above{at.x - frame.width / 2, at.y - button.getWidth() / 2 - frame.height - GAP};
    const Point right{at.x + button.getWidth() / 2 + GAP, at.y - frame.height / 2};
    const Point below{at.x - frame.width / 2, at.y + button.getHeight() / 2 + GAP};

    if (button.numberLevel() == LEVEL_WITH_RIGHT_SPOT)
        return cut(right);
    if (button.numberLevel() == LEVEL_WITH_LOW_SPOT)
        return cut({right.x, at.y + LOW_SPOT_DROP});
    if (button.numberLevel() > 1) {
        const Rect previous = _scene.getMapLevelByID(button.numberLevel() - 1)->bounds();
        for (const Point spot : {above, right, below})
            if (!overlap({spot.x, spot.y, chip.width, chip.height}, previous))
                return cut(spot);
    }
    return cut({at.x + (button.getWidth() - frame.width) / 2, at.y - frame.height - GAP});
}

void PlayerWay::standByCurrentLevel() {
    if (MapLevel* button = _chip ? _scene.getMapLevelByID(currentLevel()) : nullptr) {
        _chip->setPosition(getPositionMyChip(*button));
        button->initLevelPulseContainer();
    }
}

// The buttons

void PlayerWay::updateMap(bool now) {
    refreshButtons(now);
    screenState().oldLvl = player().level();
    if (Sprite& view = _map.view(); view.flattened()) // a frozen map shows what it looked like
        view.flatten();
    dropTutorialThatCannotRun();
    if (MapLevel* button = _scene.getMapLevelByID(player().level()))
        meGo(*button, now);
    else
        Log::e("[Map]::mapOpen - No current level ", player().level());
}

void PlayerWay::refreshButtons(bool now) {
    // The stars of the level just won come with the walk, if there is one.
    const bool levelUp = screenState().oldLvl > 0 && player().level() > screenState().oldLvl;
    const int justWon = levelUp && !now && !isAtWorldsEnd() ? player().level() - 1 : 0;
    for (MapLevel* button : _scene.levels) {
        button->setEnabled(button->numberLevel() <= currentLevel());
        button->update(now, button->numberLevel() != justWon);
    }
}

void PlayerWay::onRecordsChanged(Event& event) {
    const auto* changed = event.dataAs<std::vector<int>>();
    if (!changed)
        return Log::w("[Map]", "Levels Change No Changed IDs Provided");
    for (MapLevel* button : _scene.levels)
        if (std::ranges::count(*changed, button->numberLevel()) > 0)
            button->update(false, true);
}

/// Another player has the map now, for whom nothing was won: a walk or a start is called off, and the avatar simply
/// stands.
void PlayerWay::onNetworkChanged() {
    _autoStart->cancel();
    if (!Display::isMapReady())
        return;
    if (std::exchange(_isMeGo, false)) {
        _map.setTouchableMap(true);
        if (MapHudFace* hud = Display::screenMap())
            hud->setTouchable(true);
    }
    addAva();
    updateMap(true);
    _map.goToPlayer();
    rebuildIfOutgrown();
}

/// The save of a login may lie beyond the locations that were built. A new map would drop the waiting dialogs, so it
/// comes after them.
void PlayerWay::rebuildIfOutgrown() {
    if (_scene.levels.empty() || _scene.getMapLevelByID(currentLevel())->numberLevel() == currentLevel())
        return;
    const auto tryRebuild = [this] {
        if (DialogManager::isDialogs() || MobileNetworkingManager::isSwitching() || tutorialState().isMapTutorial)
            rebuildIfOutgrown();
        else
            Display::switchScreen(MAIN_SCREEN);
    };
    after(REBUILD_AFTER_MS, tryRebuild, this);
}

// From one level to the next

void PlayerWay::meGo(MapLevel& button, bool now) {
    if (!_chip || _isMeGo)
        return;
    const int level = currentLevel();
    const int prevLevel = std::exchange(runState<Trail>().prevLevel, level);
    if (prevLevel == 0 && OxaSocApi::launchvars()["user_is_new"].toInt() == 1)
        runState<Trail>().prevLevel = 1; // the next map begins with a walk
    if (now || level <= prevLevel)
        hideAnimationByUserLevel(true);
    _scene.getMapLevelByID(prevLevel)->removeLevelPulseContainer();
    if (level == prevLevel || isAtWorldsEnd()) {
        standByCurrentLevel();
        if (needMapTutor()) // the player has left the last map before it began
            startTutorialLater();
        return;
    }

    const Point target = getPositionMyChip(button);
    button.setOffState();
    // The first level has none before it to walk from.
    if (now || level == 1) {
        _chip->setPosition(target);
        return onCompleteAvatarMove(button);
    }
    _isMeGo = true;
    _chip->goTo(toInt32(target.x), toInt32(target.y), WALK_DELAY_MS, [this, &button] {
        endWalk();
        onCompleteAvatarMove(button);
    });
}

void PlayerWay::onWalkStart() {
    _map.setTouchableMap(false);
    hideAnimationByUserLevel(false);
    _scene.getMapLevelByID(currentLevel() - 1)->updateStar(true);
}

void PlayerWay::endWalk() {
    _isMeGo = false;
    if (_isChipStale)
        makeChip();
}

void PlayerWay::hideAnimationByUserLevel(bool immediately) {
    const MapLocation* location = _locations.getMapLocationBylevel(player().level());
    if (location && location->animMap())
        location->animMap()->hideAnimationPart(player().level(), immediately);
}

void PlayerWay::onCompleteAvatarMove(MapLevel& button) {
    if (player().level() > 1)
        SoundManager::playSound(MSound::NEW_LEVEL);
    button.setHideStars(false);
    button.update(true, true);
    button.blink();
    button.initLevelPulseContainer();

    if (needMapTutor())
        return startTutorialLater();
    cancel(_tutorialTimer);
    _map.setTouchableMap(true);
    showLevelPopups();
}

void PlayerWay::startTutorialLater() {
    cancel(_tutorialTimer);
    _map.setTouchableMap(false);
    const auto start = [this] {
        // The player who is due for it may be about to change.
        if (MobileNetworkingManager::isSwitching())
            return startTutorialLater();
        _map.setTouchableMap(true);
        if (needMapTutor())
            tutorialState().startMapTutor();
        else if (!tutorialState().isMapTutorial)
            showLevelPopups();
    };
    _tutorialTimer = after(TUTORIAL_DELAY_MS, start, this);
}

// What follows an arrival

bool PlayerWay::needMapTutor() {
    return LevelFacts::isMapTutorialDue() && !tutorialState().isMapTutorial;
}

/// It leads to the first mine. Until it has run, the levels and the HUD refuse every tap.
void PlayerWay::dropTutorialThatCannotRun() const {
    if (needMapTutor() && (!_scene.getMineByID(TUTORIAL_MINE) || !tutorialState().startMapTutor))
        SharedManager::setSetting(SharedManager::KEY_COOKIES, TutorialState::NEED_SHOW_MAP_TUTORIAL, true);
}

void PlayerWay::showLevelPopups() {
    Log::w("[Map]", "Abort Open Wheel User Level To Low"); // on every level of this map
    if (player().level() < FIRST_AUTO_START_LEVEL || screenState().isStranded)
        return;
    _autoStart->start([this] {
        if (!tutorialState().onScreen)
            _taps.showLevelInfo(player().level());
    });
}

} // namespace game
