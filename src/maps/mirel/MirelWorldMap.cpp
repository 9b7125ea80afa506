#include "maps/mirel/MirelWorldMap.h"

#include "analytics/Stat.h"
#include "assets/TesselAssets.h"
#include "assets/TesselAtlas.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/input/TouchEvent.h"
#include "engine/time/Clock.h"
#include "maps/common/FriendChips.h"
#include "maps/common/MapLevel.h"
#include "maps/common/PreviewLevelManager.h"
#include "maps/mirel/CloudCover.h"
#include "maps/mirel/LevelRoad.h"
#include "maps/mirel/LocationWindow.h"
#include "maps/mirel/MapScroller.h"
#include "maps/mirel/PlayerProgress.h"
#include "player/User.h"
#include "player/saves/Accounts.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "shell/CrossPromo.h"
#include "shell/Display.h"
#include "state/CurrentNetwork.h"
#include "state/SharedManager.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/MapDialogs.h"
#include "ui/root/Root3d.h"
#include "widgets/map/TapWatch.h"
#include "widgets/map/UserMapAvatar.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

constexpr const char* STAT_TYPE = "QW";
constexpr int FIRST_LEVEL = LocationList::FIRST_MIREL_LEVEL;
constexpr double DRAG_STEP = 10; ///< a longer one is no slip of a tap

constexpr const char* PACKS[] = {"MW_Points", "MW_Config", TesselAtlas::ANIM_POINT_ATLAS_NAME,
                                 TesselAtlas::ATLAS_PORTAL_ANIM};

struct Focus {
    int lastLevelClicked = NO_LEVEL;
    std::string account; ///< that has tapped it: another one may not have come so far
};

/// A save from before this world has no level in it, and gets the first.
int levelToShow() {
    Value user = Saves::load("", false)["user"];
    if (user["mirel_level"].toInt() < FIRST_LEVEL) {
        Log::w("[MirelWorldMap]", "Mirel Level Too Low", user["mirel_level"]);
        Connection::processResponseObject(Value::object({{"user", user.set("mirel_level", FIRST_LEVEL)}}), true);
    }
    return std::max(FIRST_LEVEL, std::min(player().mirel_level(), LocationList::finalLevelMirelWorld()));
}

} // namespace

int MirelWorldMap::lastLevelClicked() {
    const Focus& focus = runState<Focus>();
    return Accounts::isCurrent(focus.account) ? focus.lastLevelClicked : NO_LEVEL;
}

void MirelWorldMap::setLastLevelClicked(int level) {
    runState<Focus>() = {level, Accounts::current()};
}

MirelWorldMap::MirelWorldMap(ScreenTable::Ready onReady) : _onReady(std::move(onReady)) {
    setName("MirelWorldMap");
}

MirelWorldMap::~MirelWorldMap() = default;

void MirelWorldMap::made() {
    _startMs = nowMs();
    Stat::ingameLoadStarted(STAT_TYPE);
    _currentLevel = levelToShow();
    if (lastLevelClicked() == NO_LEVEL)
        setLastLevelClicked(_currentLevel);
    _openCount = (_currentLevel - FIRST_LEVEL) / LEVELS_ON_LOCATION + 1;

    _assets = make<AssetManagerZip>();
    add(_window = make<LocationWindow>(*_assets, _openCount));
    add(_friends = make<FriendChips>());
    add(_road = make<LevelRoad>([this](MapLevel& button) { onLevelReleased(button); }));
    add(_clouds = make<CloudCover>(_openCount == 1, [this] { onPartLoaded(); }));
    _scroller = make<MapScroller>(*this, *_assets, *_window, *_clouds, *_road);
    after(
        0, [this] { loadPacks(); }, this);
}

void MirelWorldMap::dispose() {
    _scroller->dispose();
    if (_progress)
        _progress->dispose();
    Sprite::dispose();
    _assets->purge();
}

// Becoming ready

void MirelWorldMap::loadPacks() {
    for (const char* pack : PACKS)
        _assets->enqueue(TesselAssets::packPath(pack));
    for (const int location : _window->firstLocations())
        _assets->enqueue(TesselAssets::packPath(LocationWindow::backgroundName(location)));
    const auto onProgress = [this](double ratio) {
        if (ratio == 1)
            onPartLoaded();
    };
    _assets->loadQueue(onProgress, this);
}

void MirelWorldMap::onPartLoaded() {
    if (--_partsLoading > 0)
        return;
    const Ref<MirelWorldMap> held = this;
    // Half a map is better than a start that never ends.
    guarded([this] { build(); });
    announce();
    Stat::mapLoaded(static_cast<int>((nowMs() - _startMs) / 1000), STAT_TYPE);
}

void MirelWorldMap::build() {
    _window->placeAll(_window->firstLocations());
    _scroller->updateLimits();
    const int lastOpen = LEVELS_OFFSET + _openCount * LEVELS_ON_LOCATION;
    _road->createButtons(*_assets, std::min(lastOpen, LocationList::finalLevelMirelWorld()), _currentLevel);

    const Ref<UserMapAvatar> avatar = UserMapAvatar::ofPlayer(_assets);
    add(avatar);
    _progress = make<PlayerProgress>(*_road, *avatar, _currentLevel);
    _friends->place(
        &SocApiUser::mirel_level, [this](int level) { return _road->buttonOf(level); }, _assets);

    fitToScreen();
    on(TouchEvent::TOUCH, this, &MirelWorldMap::onTouch);
    setScrolling(Scrolling::Both);
    DimensionManager::addEventListener(DimensionManager::RESIZE, this, &MirelWorldMap::fitToScreen);
}

void MirelWorldMap::fitToScreen() {
    _scroller->fitToScreen();
    if (const MapLevel* current = _road->buttonOf(_currentLevel))
        _scroller->centerOn(current->position());
    else
        Log::w("[MirelWorldMap]", "::onResize - no button of the current level", _currentLevel);
}

/// Whoever is told may switch the screen, which ends this map on the spot.
void MirelWorldMap::announce() {
    SharedManager::setSetting(SharedManager::KEY_COOKIES,
                              SharedManager::KEY_VISIT_MIRELWORLD + CurrentNetwork::network(), 1);
    std::exchange(_onReady, nullptr)();
    if (disposed())
        return;
    _road->showButtonsOnScreen(y(), scale());
    if (MapHudFace* hud = Display::screenMap())
        hud->setTouchable(true);
    goToCurrentLevel();
    _road->followRecords();
    // During a login or logout nobody knows yet who will play; the map that follows asks again.
    if (connectionState().isUserConnection)
        return;
    CrossPromo::instance().onMirelWorldReady();
    if (!disposed())
        startFirstLevelIfDue();
}

/// Until the first level is won the player gets it again at once, and pays no life for it.
void MirelWorldMap::startFirstLevelIfDue() {
    if (!player().isSplashShowed || player().mirel_level() > FIRST_LEVEL || Display::levelFailedToStart() ||
        DialogManager::isPending(Dialogs::SplashScreenSoc))
        return;
    Display::startLevel(FIRST_LEVEL);
    SoundManager::musicPlay(MSound::MUSIC_GAMEPLAY);
}

void MirelWorldMap::showLevel(int level) {
    setLastLevelClicked(level);
    goToCurrentLevel();
}

void MirelWorldMap::goToCurrentLevel() {
    if (lastLevelClicked() < 0)
        return;
    const MapLevel* button = _road->buttonOf(lastLevelClicked());
    if (!button)
        return Log::e("[MirelWorldMap]", "::goToCurrentLevel - lastLvlClicked = null");
    _scroller->centerOn(button->position());
    setLastLevelClicked(NO_LEVEL);
}

// Touches

void MirelWorldMap::onTouch(TouchEvent& event) {
    const std::vector<const Touch*> touches = event.touches(this);
    if (event.touch(this, TouchPhase::Began)) {
        _isDragged = false;
        _way = {};
    }
    if (touches.size() != 1 || _window->isFetching())
        return;
    const Touch& touch = *touches.front();
    if (touch.phase == TouchPhase::Moved) {
        follow(movement(touch, &Root3d::instance()));
    } else if (touch.phase == TouchPhase::Ended) {
        if (MapHudFace* hud = Display::screenMap())
            hud->hideSettings();
        _isDragged = false;
    }
}

/// A finger that slips a little still taps. From one long step on, or many short ones, it drags.
void MirelWorldMap::follow(Point step) {
    _way = _way + step;
    _isDragged |= std::max(std::abs(step.x), std::abs(step.y)) > DRAG_STEP ||
                  std::max(std::abs(_way.x), std::abs(_way.y)) > TapWatch::MAX_DRAG_DIST;
    if (_isDragged)
        _scroller->drag(step);
}

/// A button hears the end of a touch before the map does.
void MirelWorldMap::onLevelReleased(MapLevel& button) {
    PreviewLevelManager::hide();
    button.endGlowEffect();
    if (_isDragged)
        return;
    SoundManager::playSound(MSound::CLICK);
    player().resetMirelWorldLevelUp();
    setLastLevelClicked(button.numberLevel());
    PlayerProgress::showLevelInfo(button.numberLevel());
    if (_progress)
        _progress->cancelAutoStart();
}

} // namespace game
