#include "standin/Robot.h"

#include "core/util/Printable.h"
#include "engine/display/Stage.h"
#include "engine/time/Clock.h"
#include "engine/time/Run.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/TaskShuffle.h"
#include "match3/host/LevelHost.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "match3/search/Suggest.h"
#include "match3/turn/FruitGame.h"
#include "match3/turn/bonus/TaskWinnerBonusActivateStep.h"
#include "rules/LevelParams.h"
#include "standin/BoardInspection.h"
#include "standin/Finger.h"
#include "standin/MoveJudge.h"
#include "standin/StandInDialogs.h"
#include "standin/StandInScreen.h"
#include "standin/StandIns.h"

#include <algorithm>

namespace game {

namespace {

constexpr int MAX_TURNS = 2000;      ///< more are a sign of swaps that the game does not take
constexpr int FRAME_PATTERN_MS = 50; ///< after which frames fall on the same milliseconds again
constexpr double REST_MS = 1500;
constexpr double BOOSTER_PATIENCE_MS = 6000;

// How often a wild robot does each of these.
constexpr double BOOSTER_SHARE = 0.2;
constexpr double CANCEL_SHARE = 0.15;
constexpr double DISTRACTION_SHARE = 0.1; ///< while it aims: a pause, another booster's button
constexpr double CONTINUE_SHARE = 0.6;
constexpr double PAUSES_PER_FRAME = 0.003;

StandInDialogs& dialogs() {
    return *levelHost().dialogs.as<StandInDialogs>();
}

const std::vector<StandInSaves::Ending>& endings() {
    return levelHost().saves.as<StandInSaves>()->endings;
}

} // namespace

Robot::Game Robot::play(int level, std::uint64_t seed) {
    const auto screen = make<StandInScreen>();
    stage().add(screen);
    Game result = play(*screen, level, seed);
    screen->dispose();
    return result;
}

Robot::Game Robot::play(StandInScreen& screen, int level, std::uint64_t seed) {
    do
        stepFrames(1);
    while (nowMs() % FRAME_PATTERN_MS != 0);
    seedRandom(seed);
    _random = RandomSource(~seed);
    _screen = &screen;
    _game = {};
    _specials.clear();

    installStandIns();
    for (const int booster : BoosterControls::BOOSTERS)
        levelHost().player.as<StandInPlayer>()->stock[booster] = _habits.wild ? MAX_TURNS : 0;
    const Ref<LevelParams> params = LevelParams::getLevelById(level);
    if (limit > 0) {
        params->setMoveLimit(limit);
        params->setTimeLimitSec(limit);
    }
    _fullLimit = params->loseType == LOSE_TYPE_TIME ? params->timeLimitSec() : params->moveLimit();
    screen.start(params);

    while (awaitTurn() && !isDecided() && _game.turns < MAX_TURNS)
        answer();

    if (isDecided())
        noteResult();
    else
        _game.complaints.push_back("stuck, " + game().taskManager()->toString());
    return _game;
}

void Robot::noteResult() {
    const bool won = endings().empty() || endings().front().result == LevelSaves::Result::Win;
    _game.outcome = won ? Game::Outcome::Won : Game::Outcome::Lost;
    if (endings().empty())
        return;
    _game.percent = game().countPercent();
    _game.stars = endings().front().stars;
}

FruitGame& Robot::game() const {
    return *_screen->fruitGame();
}

bool Robot::isDecided() const {
    return !endings().empty() || (skipsBonus && game().isWinnerBonus());
}

Robot::Waiting Robot::waiting() const {
    if (dialogs().open() != StandInDialogs::Open::None)
        return Waiting::ForDialog;
    const Task* task = game().taskManager()->currentTask();
    if (!task || !task->isRun() || !task->canTerminate())
        return Waiting::No;
    if (task->role() == Task::Role::PlayerWait)
        return _screen->boosters().areBoostersLocked() ? Waiting::No : Waiting::ForMove;
    return task->role() == Task::Role::SuperAim && !game().isGameWin() ? Waiting::ForAim : Waiting::No;
}

/// In the winner bonus, each round of explosions has the time of a turn.
bool Robot::awaitTurn() {
    std::int64_t began = nowMs();
    const std::int64_t moved = began;
    std::int64_t won = 0;
    int rounds = 0;
    do {
        pass(0);
        if (!won && game().isWinnerBonus()) {
            won = nowMs();
            noticeBursts();
        }
        if (!won)
            noticeShuffle();
        if (dynamic_cast<TaskWinnerBonusActivateStep*>(game().taskManager()->currentTask()) && ++rounds < MAX_TURNS)
            began = nowMs();
        if (_habits.wild)
            pauseByChance(PAUSES_PER_FRAME);
        if (isDecided() || waiting() != Waiting::No) {
            if (_game.turns > 0)
                _game.longestTurn =
                    std::max(_game.longestTurn, static_cast<double>((won ? won : nowMs()) - moved) / 1000);
            _game.bonus = won ? static_cast<double>(nowMs() - won) / 1000 : 0;
            if (!won)
                noticeBursts();
            noticeGoals();
            return true;
        }
    } while (static_cast<double>(nowMs() - began) < turnLimitMs);
    return false;
}

void Robot::noticeShuffle() {
    const auto* shuffle = dynamic_cast<const TaskShuffle*>(game().taskManager()->currentTask());
    if (shuffle && shuffle->id() != std::exchange(_lastShuffle, shuffle->id()))
        ++_game.shuffles;
}

/// Those that a cascade brings and takes again are not seen.
void Robot::noticeBursts() {
    const auto wentOff = [](const Fruit* piece) { return !piece->slot() || !piece->hasActivation(); };
    _game.bursts += static_cast<int>(std::ranges::count_if(_specials, wentOff));
    _specials = game().field()->getAllWithActivationFruits();
}

void Robot::noticeGoals() {
    const VictoryCondition& goals = *game().victoryCondition();
    for (const VictoryParam& goal : game().levelParams()->victory)
        if (const int id = MoveJudge::idOf(goal); goals.countID(id) >= goals.needID(id))
            _game.met.try_emplace(id, _game.needed);
}

void Robot::pauseByChance(double share) {
    if (waiting() == Waiting::ForDialog || isDecided() || !chance(share))
        return;
    game().stop();
    pass(_random.next() * REST_MS);
    if (waiting() != Waiting::ForDialog)
        game().resume();
}

/// At least one frame; no further once the game is decided.
void Robot::pass(double ms) {
    const std::int64_t began = nowMs();
    do {
        stepFrames(1);
        if (onFrame)
            onFrame();
    } while (static_cast<double>(nowMs() - began) < ms && !isDecided());
}

void Robot::answer() {
    const Waiting asked = waiting();
    if (asked == Waiting::ForDialog)
        return answerDialog();
    const double thinkingMs = game().isGameTypeTime() ? _habits.thinkingTime * 1000 : 0;
    if (const double ms = std::max(thinkingMs, _habits.inspects ? REST_MS : 0); ms > 0)
        pass(ms);
    if (isDecided() || waiting() != asked)
        return; // the time ran out meanwhile

    if (asked == Waiting::ForMove || game().isGameTypeTime()) // an aim costs no move, but the clock cuts it short
        _game.needed = std::max(_game.needed, _fullLimit - game().loseCondition()->left() + 1);
    if (asked == Waiting::ForAim)
        return aim();
    if (_habits.inspects && _game.complaints.empty())
        if (const std::string flaw = findFlaw(*game().field()); !flaw.empty())
            _game.complaints.push_back("before turn " + std::to_string(_game.turns + 1) + ": " + flaw);
    ++_game.turns;
    const bool boosts = _habits.wild && !(_habits.persistent && _game.continuations > 0);
    boosts&& chance(BOOSTER_SHARE) ? useBooster() : move();
}

void Robot::move() {
    const std::vector<Suggest::Move> moves = Suggest::allMoves(*game().field());
    if (moves.empty())
        return;
    const MoveJudge judge(game());
    Suggest::Move best = moves[static_cast<std::size_t>(_random.next() * static_cast<double>(moves.size()))];
    double bestWorth = -1;
    for (const Suggest::Move& move : moves) {
        if (_habits.careless || (chance(_habits.oversight) && !judge.defuses(move.first, move.second)))
            continue;
        if (const double worth = judge.worthOfSwap(move.first, move.second); worth > bestWorth) {
            best = move;
            bestWorth = worth;
        }
    }
    if (game().field()->getFruitAt(best.second)->isStatic())
        std::swap(best.first, best.second);
    Finger::drag(best.first, best.second);
}

std::vector<Slot> Robot::slotsByWorth() {
    const MoveJudge judge(game());
    std::vector<std::pair<double, Slot>> rated;
    for (const Cell* cell : game().field()->getAllCells())
        if (!cell->isWhiteCell() && !game().field()->isCloseDoorsArea(cell->slot()))
            rated.emplace_back((_habits.careless ? 1 : judge.worthOfHit(cell->slot())) * _random.next(), cell->slot());
    std::sort(rated.rbegin(), rated.rend());
    std::vector<Slot> slots;
    for (const auto& [worth, slot] : rated)
        slots.push_back(slot);
    return slots;
}

/// Taps the most tempting cells until the super has had enough.
void Robot::aim() {
    ++_game.turns;
    const std::int64_t task = game().taskManager()->currentTask()->id();
    for (const Slot slot : slotsByWorth()) {
        if (isDecided() || waiting() != Waiting::ForAim || game().taskManager()->currentTask()->id() != task)
            return;
        Finger::tap(slot);
        pass(0);
    }
}

void Robot::pressAnyBooster() {
    const auto choice = static_cast<std::size_t>(_random.next() * BoosterControls::BOOSTERS.size());
    _screen->boosters().press(BoosterControls::BOOSTERS[choice]);
}

/// Taps and applies the most tempting cells until the panel closes, with second thoughts and pauses in between.
void Robot::useBooster() {
    BoosterControls& panel = _screen->boosters();
    pressAnyBooster();
    pass(0);
    const std::int64_t began = nowMs();
    for (const Slot slot : slotsByWorth()) {
        if (!panel.isPanelApplyVisible() || isDecided())
            return;
        Finger::tap(slot);
        pass(_random.next() * 2 * FRAME_PATTERN_MS);
        pauseByChance(DISTRACTION_SHARE);
        if (chance(DISTRACTION_SHARE))
            pressAnyBooster();
        if (chance(CANCEL_SHARE) || static_cast<double>(nowMs() - began) > BOOSTER_PATIENCE_MS)
            break;
        const bool applies = panel.isApplyVisible();
        panel.onBoosterApplyHandler();
        if (applies && panel.isPanelApplyVisible())
            pass(_random.next() * 2 * REST_MS); // the tornado lifts its first element
    }
    if (panel.isPanelApplyVisible())
        panel.onBoosterCancelHandler();
}

/// It is always the offer to go on: any other dialog follows the result.
void Robot::answerDialog() {
    const bool goesOn =
        _habits.persistent ? _game.continuations < MAX_CONTINUATIONS : _habits.wild && chance(CONTINUE_SHARE);
    if (goesOn) {
        ++_game.continuations;
        dialogs().accept();
        _fullLimit = _game.needed + game().loseCondition()->left();
        return;
    }
    if (_habits.persistent)
        _game.complaints.push_back(concat("not won with ", _game.continuations,
                                          " continuations; still open: ", MoveJudge(game()).openGoals()));
    dialogs().decline();
}

} // namespace game
