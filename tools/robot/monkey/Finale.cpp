#include "robot/monkey/Finale.h"

#include "engine/display/Stage.h"
#include "engine/time/Engine.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/LateTasks.h"
#include "match3/play/TaskManager.h"
#include "match3/screen/LevelScreen.h"
#include "match3/specials/supers/FieldStateSuperAim.h"
#include "match3/turn/FruitGame.h"
#include "robot/journey/Sight.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/LevelDialogs.h"

#include <algorithm>

namespace game {
namespace {

constexpr int STARS = 3;
constexpr int FIRST_LEVEL = 1; ///< of the first world: its bar shows all stars to whoever wins

/// In its second lap the bar shows one sign in their place.
int starsOnBar() {
    if (Sight::named(stage(), "ProgressStarsOverflow"))
        return STARS;
    int lit = 0;
    while (lit < STARS && Sight::named(stage(), concat("ProgressStarActive", lit + 1)))
        ++lit;
    return lit;
}

} // namespace

void Finale::look(Diary& diary) {
    if (const FruitGame* game = FruitGame::instance(); game && game->field() && game->victoryCondition())
        lookAt(*game, diary);
    TesselBaseDialog* dialog = DialogManager::currentDialog();
    if (const auto* win = dialog ? dialog->request().record<LevelWinData>() : nullptr)
        if (std::exchange(_dialog, dialog).get() != dialog)
            lookAt(*win, diary);
}

void Finale::lookAt(const FruitGame& game, Diary& diary) {
    const bool isNextFrame = engine().frameCount() - std::exchange(_frame, engine().frameCount()) == 1;
    if (!std::exchange(_hasBonus, game.isWinnerBonus()) && _hasBonus && isNextFrame &&
        game.taskManager()->toString().find("TaskRemove") != std::string::npos)
        diary.find(Diary::Kind::Ledger, "the winner bonus cuts the last cascade off");
    if (game.isGameWin() && dynamic_cast<const FieldStateSuperAim*>(game.field()->currentState()))
        diary.find(Diary::Kind::Ledger, "a won level asks for the aim of a super");
    if (game.panel()->isActive() && game.lateTasks()->haveTasks())
        diary.find(Diary::Kind::Ledger, "a move is asked for while a super waits for its aim");

    const bool isRecorded = game.isGameWin() && game.isOver();
    (isRecorded ? _after : _before) = UserLevels::getLevelRecord(game.levelNumber()).value_or(LevelRecord());
    if (isRecorded)
        _starsOnBar = starsOnBar();
}

void Finale::lookAt(const LevelWinData& win, Diary& diary) {
    if (win.level != _after.level_id || _after.win_count == _before.win_count)
        return; // it counts in the save of another player
    const int stars = std::max(_before.stars, _starsOnBar), score = std::max(_before.score, win.score);
    if (stars != _after.stars && win.level != FIRST_LEVEL)
        diary.find(Diary::Kind::Ledger, "the star bar has led to ", stars, " stars, and the record to ", _after.stars);
    if (score != _after.score)
        diary.find(Diary::Kind::Ledger, "the dialog tells of ", score, " points, and the record of ", _after.score);
}

} // namespace game
