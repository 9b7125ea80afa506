#include "kit/ScreenTest.h"

#include "engine/text/TextField.h"
#include "engine/time/Run.h"
#include "kit/Gestures.h"
#include "kit/TextBoard.h"
#include "match3/search/Suggest.h"
#include "player/model/UserBoosters.h"
#include "rules/LevelParams.h"
#include "server/Connection.h"
#include "shell/Display.h"
#include "showroom/Inspection.h"
#include "showroom/Pupil.h"
#include "standin/Finger.h"
#include "standin/MoveJudge.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogContainer.h"
#include "ui/dialogs/DialogManager.h"

#include <algorithm>

namespace kit {

using namespace game;

void ScreenTest::begin(const Player& who) {
    launchGame(servers, {.user = Value::object(
                             {{"mirel_level", who.mirelLevel}, {"coins", who.coins}, {"isSplashShowed", true}})});
    useBlankMap();
    ASSERT_TRUE(stepToFirstScreen());
    DialogManager::clearQueue();
    DialogManager::hideDialog(DialogManager::currentDialog(), true); // what greets a player on the map
    for (const auto& [id, count] : who.boosters)
        UserBoosters::addToBooster(id, count);
}

void ScreenTest::play(int level) {
    Connection::startLevel(Value::object({{"level_id", level}}), [level] { Display::startLevel(level); });
    ASSERT_TRUE(stepUntil([] { return inLevel() && !screenState().changingScreen; }, 10'000));
    settle();
}

void ScreenTest::play(std::string_view drawing, std::string_view extraJson, int level) {
    LevelParams::levelFile().set(std::to_string(level), levelEntry(drawing, extraJson));
    play(level);
}

void ScreenTest::swap(Slot from, Slot to) {
    Finger::drag(from, to);
    settle();
}

void ScreenTest::makeMove() {
    if (tutorialState().onScreen) {
        Pupil::act();
        stepUntil([] { return tutorialState().onScreen || !screen().checkUseBooster(); }, 10'000);
        return settle();
    }
    if (screen().checkUseSpecialItem()) {
        Finger::tap(Slot::fromIndex(static_cast<int>(eng::random() * FIELD_MAX_CELLS)));
        return settle();
    }
    const MoveJudge judge(game());
    const std::vector<Suggest::Move> moves = Suggest::allMoves(*game().field());
    ASSERT_FALSE(moves.empty());
    Suggest::Move best = std::ranges::max(
        moves, {}, [&judge](const Suggest::Move& move) { return judge.worthOfSwap(move.first, move.second); });
    if (game().field()->getFruitAt(best.second)->isStatic())
        std::swap(best.first, best.second);
    swap(best.first, best.second);
}

void ScreenTest::settle() {
    const auto waits = [] {
        if (const TesselBaseDialog* dialog = DialogManager::currentDialog())
            return dialog->dialogActive;
        if (DialogManager::container().isSheetShown())
            return false;
        if (!inLevel())
            return Display::isMapReady();
        const bool aims = screen().checkUseSpecialItem() && !game().isGameWin();
        return aims ||
               ((screen().isActive() || screen().checkUseBooster()) && !screen().boosters().areBoostersLocked());
    };
    stepFrames(3);
    if (!stepUntil(waits, 120'000))
        ADD_FAILURE() << "The game does not come to wait";
}

bool ScreenTest::inLevel() {
    return Display::screenGame() && Display::screenGame()->ready();
}

ScreenGame& ScreenTest::screen() {
    return static_cast<ScreenGame&>(*Display::screenGame());
}

std::string ScreenTest::textOf(std::string_view path) {
    return node<TextField>(path).text();
}

bool ScreenTest::seen(std::string_view path) {
    const DisplayObject* found = findNode(path);
    return found && Inspection::isSeen(*found);
}

} // namespace kit
