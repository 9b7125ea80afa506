// What a frame costs: the whole program offscreen at 1080 × 1920, on the maps and in a level with a full board.
// "own" is the processor time of a frame up to the finished list of quads: rules, tweens, skeletons, the tree.
// "whole" is the time on the clock with the graphics driver's work.

#include "Measuring.h"
#include "engine/base/Error.h"
#include "engine/display/Stage.h"
#include "engine/graphics/Bitmap.h"
#include "engine/render/Screen.h"
#include "engine/time/Run.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "match3/search/Suggest.h"
#include "match3/turn/FruitGame.h"
#include "rules/LevelParams.h"
#include "shell/Display.h"
#include "standin/Finger.h"
#include "ui/dialogs/requests/LevelDialogs.h"

#include <cstdio>

using namespace game;
using namespace bench;

namespace {

constexpr int LEVEL = 1001;
constexpr int MAX_FRAMES = 3600;

FruitGame& level() {
    return *FruitGame::instance();
}

bool waitsForMove(int frame) {
    const Task* task = level().taskManager()->currentTask();
    return frame > 2 && (!task || task->role() == Task::Role::PlayerWait);
}

/// A blue or green super takes the first cells that suit it.
void answerAim(int frame) {
    const Task* task = FruitGame::instance() ? level().taskManager()->currentTask() : nullptr;
    if (task && task->role() == Task::Role::SuperAim)
        Finger::tap(Slot::fromIndex(frame % FIELD_MAX_CELLS));
}

void measure(const char* name, const std::function<bool(int frame)>& isOver) {
    std::vector<double> own, whole;
    DrawStats most;
    for (int frame = 0; frame < MAX_FRAMES && !isOver(frame); ++frame) {
        answerAim(frame);
        const double clock = ms(CLOCK_MONOTONIC);
        const double cpu = ms(CLOCK_THREAD_CPUTIME_ID);
        stepFrames(1);
        own.push_back(ms(CLOCK_THREAD_CPUTIME_ID) - cpu);
        screen().flush();
        screen().finish();
        whole.push_back(ms(CLOCK_MONOTONIC) - clock);
        most = {std::max(most.quads, screen().stats().quads), std::max(most.batches, screen().stats().batches)};
    }
    std::printf("| %-24s | %6zu | %5.2f %5.2f %5.2f | %5.1f %5.1f %5.1f | %5d | %5d | %7ld |\n", name, own.size(),
                percentile(own, 0.5), percentile(own, 0.99), percentile(own, 1), percentile(whole, 0.5),
                percentile(whole, 0.99), percentile(whole, 1), most.quads, most.batches, peakMegabytes());
}

/// The first level, on all 81 cells and with a goal that lasts.
void restartOnFullBoard() {
    Value entry = LevelParams::levelFile()[std::to_string(LEVEL)];
    Value ground = Value::list();
    for (int y = 0; y < FIELD_MAX_SIZE; ++y)
        ground.push(Value::list({1, 1, 1, 1, 1, 1, 1, 1, 1}));
    entry.set("ground", ground);
    entry.set("moveLimit", 40);
    entry.set("victory", Value::object({{"1", 900}}));
    level().restartLevel();
    step(1000);
}

void put(int type, Slot slot) {
    level().field()->delFruit(level().field()->getFruitAt(slot));
    level().field()->addFruit(FruitFactory::create(type), slot);
}

void comeToRest() {
    step(3000);
    dismissDialogs();
    step(1000);
    screen().flush();
    screen().finish();
}

void measureMaps() {
    comeToRest();
    measure("Mirel's map, dragged", dragMap);
    comeToRest();
    DialogManager::showDialog(Dialogs::PopupLevelStart({.id = LEVEL}));
    stepUntil([] { return DialogManager::isVisible(Dialogs::PopupLevelStart); }, 10'000);
    measure("a dialog slides over it", [](int frame) { return frame == 60; });
    dismissDialogs();

    Display::switchScreen(MAIN_SCREEN);
    comeToRest();
    measure("first world's, dragged", dragMap);
}

void measureLevel() {
    Display::startLevel(LEVEL);
    if (!stepUntil([] { return Display::screenGame() && !screenState().changingScreen; }, 10'000))
        throw Error("The level does not start");
    step(1000);
    restartOnFullBoard();
    comeToRest();

    measure("waiting for a move", [](int frame) { return frame == 600; });

    int moves = 0;
    measure("ten moves", [&moves](int frame) {
        if (waitsForMove(frame) && frame % 4 == 0 && ++moves <= 10) {
            const Suggest::Move move = Suggest::allMoves(*level().field()).back();
            Finger::drag(move.first, move.second);
        }
        return moves > 10;
    });

    put(FRUIT_RED_S, {4, 4});
    put(FRUIT_YELLOW_S, {5, 4});
    Finger::drag({4, 4}, {5, 4});
    measure("two supers clear it all", waitsForMove);

    level().victoryCondition()->change(FRUIT_RED, 900);
    measure("winner bonus of 30 moves", [](int) { return !level().taskManager()->isPlay(); });
}

void measureAll() {
    stage().capture(); // starts the graphics driver before the packs load, as a window does
    kit::Servers servers;
    kit::launchGame(servers, regularPlayer());
    if (!kit::stepToFirstScreen())
        throw Error("The game does not start");
    std::puts("| scene                    | frames | own ms: med 99% max | whole ms: med 99% max | quads | draws | "
              "peak MB |");
    measureMaps();
    measureLevel();
}

} // namespace

int main() {
    const kit::TemporaryFolder storage;
    return run({.backend = Backend::Offscreen, .dataDir = DATA_FOLDER, .storageDir = storage.path()}, measureAll);
}
