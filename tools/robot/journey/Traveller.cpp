#include "robot/journey/Traveller.h"

#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/time/App.h"
#include "engine/time/Run.h"
#include "match3/board/FruitField.h"
#include "match3/screen/LevelScreen.h"
#include "match3/search/Suggest.h"
#include "match3/turn/FruitGame.h"
#include "robot/journey/Sight.h"
#include "shell/Display.h"
#include "standin/Finger.h"
#include "standin/MoveJudge.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/MapDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"

#include <map>

namespace game {
namespace {

constexpr double MOMENT_MS = 200;
constexpr double WALK_AND_START_MS = 5000; ///< after which the map has opened the next level by itself
constexpr double BREAK_MS = 3600'000;      ///< brings two lives
constexpr double OVERSIGHT = 0.25;         ///< the share of the legal swaps that it does not see
constexpr double PATIENCE = 0.5;           ///< how often it waits for the map in place of tapping the level
constexpr double CONTINUE_SHARE = 0.3;
constexpr int FIRST_LEVEL = 1001;

const std::map<std::string_view, std::string_view> WAY_ON = {
    {Dialogs::SplashScreenSoc.name, "Btn"},
    {Dialogs::PopupLevelStart.name, "BtnPlay"},
    {Dialogs::PopupLevelStartBoss.name, "BtnStartEmptyBoss"},
    {Dialogs::PopupMineStart.name, "BtnPlay"},
    {Dialogs::PopupLevelLoss.name, "BtnReplay"},
    {Dialogs::PopupLevelLossBoss.name, "BtnStartEmptyBoss"},
    {Dialogs::PopupNoMoves.name, "BtnReplay"},
    {Dialogs::PopupNoMovesBoss.name, "BtnReplay"},
    {Dialogs::PopupLevelExit.name, "BtnReplay"},
};

void tapAt(Point place) {
    input().tap(place.x, place.y);
}

bool isOpen(const FruitField& field, Slot slot) {
    return Sight::reaches(field.toGlobal(slot.center()), field);
}

} // namespace

void Traveller::act() {
    if (TesselBaseDialog* dialog = DialogManager::currentDialog())
        answer(*dialog);
    else if (FruitGame::instance() && FruitGame::instance()->field())
        play(*FruitGame::instance());
    else if (Display::isMapReady())
        onMap();
    step(MOMENT_MS);
}

void Traveller::answer(TesselBaseDialog& dialog) {
    if (!dialog.dialogActive)
        return;
    const DialogId id = dialog.id();
    if (const auto* win = dialog.request().record<LevelWinData>()) {
        _bestWin = std::max(_bestWin, win->level);
        _shortOfCoins = false;
    }
    _needsLives |= id == Dialogs::PopupBuyLifes;
    _shortOfCoins |= id == Dialogs::PopupBuyCoins;

    if (dialog.request().record<PrefailData>() && !_shortOfCoins && chance(CONTINUE_SHARE) &&
        Sight::tap(Sight::named(dialog, "Btn5Green")))
        return;
    if (!_needsLives && Sight::tap(wayOn(dialog)))
        return;
    if (Sight::tap(Sight::named(dialog, "BtnCloseViolet")))
        return;
    if (const std::vector<DisplayObject*> buttons = Sight::buttons(dialog); !buttons.empty())
        Sight::tap(buttons.back());
}

DisplayObject* Traveller::wayOn(TesselBaseDialog& dialog) {
    const auto found = WAY_ON.find(dialog.id().name);
    return found == WAY_ON.end() ? nullptr : Sight::named(dialog, found->second);
}

void Traveller::onMap() {
    if (std::exchange(_needsLives, false))
        return waitForLives();
    if (chance(PATIENCE) && stepUntil(DialogManager::isDialogs, WALK_AND_START_MS))
        return;
    if (Display::mirelWorld())
        tapLevel(std::max(_bestWin + 1, FIRST_LEVEL));
}

bool Traveller::tapLevel(int level) {
    auto* map = dynamic_cast<Sprite*>(Display::mirelWorld() ? Display::mirelWorld() : Display::mainMap());
    const int shown = level >= FIRST_LEVEL ? level - FIRST_LEVEL + 1 : level;
    const DisplayObject* number = map ? Sight::showing(*map, std::to_string(shown)) : nullptr;
    if (!number || !Sight::reaches(Sight::middleOf(*number), *map))
        return false;
    tapAt(Sight::middleOf(*number));
    return true;
}

void Traveller::waitForLives() {
    app().setBackground(true);
    step(BREAK_MS);
    app().setBackground(false);
}

void Traveller::play(FruitGame& game) {
    if (tutorialState().onScreen)
        followLesson(game);
    else if (game.panel()->checkUseSpecialItem() && !game.isGameWin())
        aim(game);
    else if (game.panel()->isActive())
        move(game);
}

/// What the veil leaves open is what Mirel asks for.
void Traveller::followLesson(FruitGame& game) {
    const DisplayObject* hand = Sight::named(stage(), "TutorialHand");
    if (game.panel()->checkUseSpecialItem() ? aim(game) : game.panel()->isActive() && move(game))
        return;
    tapAt(hand ? hand->toGlobal({}) : Sight::middleOf(*game.field()));
}

bool Traveller::move(FruitGame& game) {
    FruitField& field = *game.field();
    const MoveJudge judge(game);
    std::optional<Suggest::Move> best;
    double bestWorth = 0;
    for (const Suggest::Move& move : Suggest::allMoves(field)) {
        if (tutorialState().onScreen && !(isOpen(field, move.first) && isOpen(field, move.second)))
            continue;
        const bool isOverlooked = chance(OVERSIGHT) && !judge.defuses(move.first, move.second);
        const double help = isOverlooked ? 0 : judge.worthOfSwap(move.first, move.second);
        const double worth = _random.next() * 0.01 + (isCareless ? -help : help);
        if (!best || worth > bestWorth) {
            best = move;
            bestWorth = worth;
        }
    }
    if (!best)
        return false;
    if (field.getFruitAt(best->second)->isStatic())
        std::swap(best->first, best->second);
    Finger::drag(best->first, best->second);
    return true;
}

bool Traveller::aim(FruitGame& game) {
    const MoveJudge judge(game);
    const bool anywhere = chance(OVERSIGHT); // the most tempting cells may all be out of the super's reach
    std::optional<Slot> best;
    double bestWorth = 0;
    for (const Cell* cell : game.field()->getAllCells()) {
        const double worth = (anywhere ? 1 : judge.worthOfHit(cell->slot()) + 1) * _random.next();
        if (!cell->isWhiteCell() && worth > bestWorth && isOpen(*game.field(), cell->slot())) {
            best = cell->slot();
            bestWorth = worth;
        }
    }
    if (best)
        Finger::tap(*best);
    return best.has_value();
}

} // namespace game
