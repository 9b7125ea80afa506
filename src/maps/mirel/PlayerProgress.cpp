#include "maps/mirel/PlayerProgress.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/formats/Numbers.h"
#include "maps/common/AutoStart.h"
#include "maps/common/MapLevel.h"
#include "maps/mirel/LevelRoad.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "rules/LevelParams.h"
#include "server/Connection.h"
#include "state/ScreenState.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/root/BackLoading.h"
#include "widgets/level/LevelFacts.h"
#include "widgets/map/UserMapAvatar.h"

namespace game {
namespace {

constexpr int WALK_DELAY_MS = 500;
constexpr int FIRST_AUTO_START_LEVEL = LocationList::LEVELS_OFFSET + 2;

} // namespace

void PlayerProgress::showLevelInfo(int level) {
    const DialogRequest dialog = LevelFacts::startDialog(level);
    const bool needsTop = LevelParams::getLevelData(level).isNone();
    const bool waits = !DialogManager::isDialogs();
    if (waits)
        BackLoading::addSpinner(1.5, 0.1, "MirelWorldMap::showLevelInfo");
    DialogManager::showDialog(dialog, {.screen = MIRELWORLD_SCREEN});
    // The dialog takes the spinner away; one that was refused would leave the map locked.
    if (waits && !DialogManager::isPending(dialog.id))
        BackLoading::removeSpinner();
    if (needsTop)
        Connection::loadLevelTopResults(level);
}

PlayerProgress::PlayerProgress(LevelRoad& road, UserMapAvatar& avatar, int currentLevel)
    : _road(road), _avatar(avatar), _currentLevel(currentLevel), _autoStart(make<AutoStart>()) {}

PlayerProgress::~PlayerProgress() = default;

void PlayerProgress::made() {
    if (const MapLevel* current = _road.buttonOf(_currentLevel))
        standOn(*current);
    if (!player().mirelWorldLevelUp())
        return;
    if (_currentLevel == LocationList::finalLevelMirelWorld())
        player().resetMirelWorldLevelUp();
    else
        DialogManager::instance().on(DialogManager::STACK_DIALOGS_FINISHED, this, &PlayerProgress::onDialogsFinished);
}

void PlayerProgress::dispose() {
    _autoStart->dispose();
    Object::dispose();
}

void PlayerProgress::cancelAutoStart() {
    _hasChosen = true;
    _autoStart->cancel();
}

void PlayerProgress::standOn(const MapLevel& button) {
    _avatar.setPosition(toInt32(button.x() - _avatar.width() / 2), toInt32(button.y() - 1.5 * _avatar.height()));
}

/// The first comes as the map is shown, before the win dialog opens; the avatar itself waits for the one after that.
void PlayerProgress::onDialogsFinished() {
    if (!player().mirelWorldLevelUp())
        return;
    player().resetMirelWorldLevelUp();
    showLevelJustWon();

    MapLevel* next = _road.buttonOf(_currentLevel);
    if (!next)
        return Log::w("[MirelWorldMap]", "::meGo - no button of the current level", _currentLevel);
    next->removeLevelPulseContainer();
    next->setOffState();
    const int x = toInt32(next->x() - next->imageWidth() / 2 - 10);
    const int y = toInt32(next->y() - next->imageHeight() - _avatar.height());
    _avatar.goTo(
        x, y, WALK_DELAY_MS, [this, next] { onArrival(*next); }, false);
}

void PlayerProgress::showLevelJustWon() {
    MapLevel* won = _road.buttonOf(_currentLevel - 1);
    if (!won)
        return Log::w("[MirelWorldMap]", "::meGo - no button of the previous level", _currentLevel - 1);
    standOn(*won);
    won->setHideStars(false);
    won->updateStar(true);
}

void PlayerProgress::onArrival(MapLevel& button) {
    SoundManager::playSound(MSound::NEW_LEVEL);
    button.setHideStars(false);
    button.update(true, true);
    button.blink();
    button.initLevelPulseContainer();
    if (_hasChosen || player().mirel_level() < FIRST_AUTO_START_LEVEL)
        return;
    _autoStart->start([level = _currentLevel] {
        if (!tutorialState().onScreen)
            showLevelInfo(level);
    });
}

} // namespace game
