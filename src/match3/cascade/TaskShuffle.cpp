/*
 * Rearranges the board's slots first and shows the result afterwards. start() saves the layout and
 * calls tryShuffle(), which mixes the free pieces, breaks ready matches, then builds one match and
 * breaks it so that a move remains. On success fly() moves the pictures; on failure the saved
 * layout returns and endLevel() asks the player what to do. The static steps work on the same
 * board and leave their swaps in place when they fail, so a caller that needs the old layout must
 * save it.
 */
#include "match3/cascade/TaskShuffle.h"

#include "core/log/Log.h"
#include "core/util/Utils.h"
#include "engine/base/Callback.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/TaskLose.h"
#include "match3/host/LevelDialogs.h"
#include "match3/host/LevelHost.h"
#include "match3/play/LevelState.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"
#include "match3/search/FieldMath.h"
#include "match3/search/Suggest.h"

#include <algorithm>

namespace game {

namespace {

using Pieces = std::vector<Fruit*>;

constexpr int SHUFFLE_TRY = 20;
constexpr int BROKE_TRY = 5;
constexpr std::size_t MATCH_SIZE = 3;
constexpr double FLIGHT_TIME = 1; ///< of each way
constexpr double RESTART_DELAY_MS = 1000;

FruitField& board() {
    return *PlayedLevel::instance()->field();
}

bool isListed(const Pieces& pieces, const Fruit* fruit) {
    return std::find(pieces.begin(), pieces.end(), fruit) != pieces.end();
}

bool isFruitAvailableForShuffle(const Fruit* fruit) {
    // A piece posed by the editor stays where it is until the first move has been made.
    return fruit && isOneOf(fruit->rank(), RANK_NONE, RANK_TIME, RANK_STAMP, SPIRIT) && !fruit->cell()->isCovered() &&
           !fruit->isInClosedArea() && (!fruit->poseByEditor || PlayedLevel::instance()->hasFirstMove);
}

Pieces ofColor(Pieces pieces, int color) {
    std::erase_if(pieces, [color](const Fruit* fruit) { return fruit->color() != color; });
    return pieces;
}

std::vector<int> colorsForAMatch(const Pieces& pieces) {
    std::vector<int> colors;
    // COLOR_NONE is counted too, so tryCreateAndBreakCombo() still has to reject a drawn value
    // that is no colour.
    for (int color = COLOR_NONE; color <= COLOR_COUNT; ++color)
        if (ofColor(pieces, color).size() >= MATCH_SIZE)
            colors.push_back(color);
    return colors;
}

void baseShuffle(const Pieces& pieces) {
    // Each piece changes places with one drawn from this copy, which has an entry for every turn
    // and so never runs out. For A B C and the draws C, A, B the row becomes C B A, then C A B,
    // then B A C. The occupied cells stay the same.
    Pieces remaining = pieces;
    for (Fruit* piece : pieces)
        board().swapFruits(*Utils::arrayRandomPop(remaining), piece, false);
}

bool swapAway(Slot slot, const Pieces* allowed) {
    Fruit* piece = board().getFruitAt(slot);
    // A piece posed by the editor is not moved out of a match from here, though it may serve as
    // the neighbour in a swap.
    if (!isFruitAvailableForShuffle(piece) || piece->poseByEditor)
        return false;
    auto ways = NEAR_ORTHOGONAL;
    Utils::shuffleArray(ways);
    for (const Direction way : ways) {
        Fruit* other = board().getFruitAt(slot + way);
        // The neighbour must differ in colour, or the match would survive the swap. Cells without
        // a piece are refused by the availability check.
        if (isFruitAvailableForShuffle(other) && other->color() != piece->color() &&
            (!allowed || (isListed(*allowed, piece) && isListed(*allowed, other)))) {
            board().swapFruits(piece, other, false);
            return true;
        }
    }
    return false;
}

bool breakMatch(std::vector<Slot> slots, const Pieces* allowed) {
    Utils::shuffleArray(slots);
    // The search stops at the first swap that works, so one piece leaves the match. False means
    // that no cell of it could be swapped.
    return std::any_of(slots.begin(), slots.end(), [&](Slot slot) { return swapAway(slot, allowed); });
}

/// Exchanges that were made before a cell refused stay.
bool lineUp(const Pieces& trio, Slot start, Direction way, const Pieces& pieces) {
    Slot slot = start;
    for (Fruit* piece : trio) {
        Fruit* there = board().getFruitAt(slot);
        // An empty cell, or one whose piece may not move, ends the attempt here.
        if (!isListed(pieces, there))
            return false;
        board().swapFruits(there, piece, false);
        slot = slot + way;
    }
    return true;
}

void glide(Fruit* piece, Point target) {
    tween(piece, FLIGHT_TIME, "easeOut")->to("x", target.x)->to("y", target.y)->owner(levelOwner());
}

} // namespace

Pieces TaskShuffle::getFruitsForShuffle() {
    Pieces pieces = board().getAllFruits();
    std::erase_if(pieces, [](const Fruit* fruit) { return !isFruitAvailableForShuffle(fruit); });
    return pieces;
}

bool TaskShuffle::tryShuffle(const Pieces& pieces) {
    // Without three pieces of one colour no arrangement can give a match, so the attempts are
    // spared.
    if (colorsForAMatch(pieces).empty())
        return false;
    // Each attempt mixes on from where the previous one left the board.
    for (int attemptsLeft = SHUFFLE_TRY; attemptsLeft > 0; --attemptsLeft) {
        Log::i("shuffle try. last = ", attemptsLeft);
        baseShuffle(pieces);
        // A match that was broken across a door, or was one of spirits only, leaves no move.
        if (tryBreakCombinations(BROKE_TRY) && tryCreateAndBreakCombo(pieces) && !Suggest::allMoves(board()).empty())
            return true;
    }
    return false;
}

bool TaskShuffle::tryBreakCombinations(int budget, const Pieces* allowed) {
    // The budget counts rounds, not swaps, and must be at least 1. A round takes one piece out of
    // each match found, and the board is searched again because those swaps can form new matches.
    // With a budget of 5, the end of the fifth round is a failure.
    std::vector<Combination> matches = FieldMath::getOpenCombinations(board(), FieldMath::FAST_SEARCH);
    while (!matches.empty()) {
        Log::i("shuffle try. broke combinations = ", budget);
        for (const Combination& match : matches)
            if (!breakMatch(match.cellsCoordinates, allowed))
                return false;
        matches = FieldMath::getOpenCombinations(board());
        if (--budget == 0)
            return false;
    }
    return true;
}

bool TaskShuffle::tryCreateAndBreakCombo(const Pieces& pieces) {
    Log::i("tryCreateAndBreakCombo");
    std::vector<int> colors = colorsForAMatch(pieces);
    const int color = Utils::arrayRandomPop(colors).value_or(COLOR_NONE);
    if (!isColor(color))
        return false;

    // The cells are noted once, before any swap. They stay valid through all tries, since both
    // lining up and breaking exchange listed pieces only.
    std::vector<Slot> starts;
    for (const Fruit* piece : pieces)
        starts.push_back(piece->slot());
    Utils::shuffleArray(starts);
    Pieces trio = ofColor(pieces, color);
    // This only shortens the list: the colour came from colorsForAMatch(), so at least three
    // pieces are there.
    trio.resize(MATCH_SIZE);

    // Down and right are enough, because every line of three has its top or left end among the
    // starts.
    for (const Slot start : starts)
        for (const Direction way : {NEAR_BOTTOM, NEAR_RIGHT})
            if (lineUp(trio, start, way, pieces) && tryBreakCombinations(BROKE_TRY, &pieces))
                return true;
    return false;
}

void TaskShuffle::start() {
    Task::start();
    if (game()->isGameWin())
        return finish(); // no move is needed any more, and a failure must not take the win away
    // Taken before the first swap, since failed attempts leave the slots mixed.
    const BoardGrid::Layout before = field()->forceCloneFruits();
    const Pieces pieces = getFruitsForShuffle();
    if (tryShuffle(pieces)) {
        fly(pieces);
    } else {
        field()->forceReplaceFruits(before);
        // Landings that are still under way can complete the last goal, so the win is checked
        // again before the level ends.
        afterLandings([this] { game()->isGameWin() ? finish() : endLevel(); });
    }
}

void TaskShuffle::fly(const Pieces& pieces) {
    for (Fruit* piece : pieces) {
        field()->fruitEffectsLayer()->add(piece);
        glide(piece, Slot(FIELD_MAX_SIZE / 2, FIELD_MAX_SIZE / 2).corner());
    }
    // The slots already hold the new arrangement, so the way out from the middle simply reads each
    // piece's own slot.
    later(FLIGHT_TIME, [this, pieces] {
        for (Fruit* piece : pieces)
            glide(piece, piece->slot().corner());
        later(FLIGHT_TIME, [this, pieces] {
            for (Fruit* piece : pieces) {
                // A piece may have lost its slot during the two seconds of flight; it is not put
                // back on the board.
                if (!piece->slot())
                    continue;
                // The second glide lasts as long as this delay, so it is ended before the piece is
                // set exactly on its cell.
                scheduler().removeTweens(piece);
                field()->fruitLayer()->add(piece);
                field()->updateFruitPos(piece);
            }
            finish();
        });
    });
}

void TaskShuffle::endLevel() {
    game()->sendGameLose();
    taskManager()->destroy();

    // The callback holds a reference to this task, which must outlive the emptied task queue until
    // the player answers.
    const Callback<> quit([self = Ref<TaskShuffle>(this)] { self->onNoCombinationsQuit(); }, levelOwner());
    const auto restart = [] {
        Log::add("[TaskShuffle] restartLevel");
        taskManager()->destroy();
        after(
            RESTART_DELAY_MS, [] { game()->restartLevel(); }, levelOwner());
    };
    levelHost().dialogs->showNoMoves({game()->isBossGame(), quit, Callback<>(restart, levelOwner())});
    // The level's time must not run on behind the dialog.
    game()->loseCondition()->stopTime();
}

/// The loss starts when the screen resumes the level behind the closed dialog.
void TaskShuffle::onNoCombinationsQuit() {
    Log::add("onNoCombinationsQuit");
    // The loss is queued before this task finishes, so it is already waiting when the turn goes
    // on.
    taskManager()->addTask(make<TaskLose>(TaskLose::LOSE_TYPE_IMPOSSIBLE_SHUFFLE), priority() + 1);
    finish();
}

} // namespace game
