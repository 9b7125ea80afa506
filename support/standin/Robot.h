#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/base/Random.h"
#include "rules/Slot.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace game {

class Fruit;
class FruitGame;
class StandInScreen;

/// Plays levels in simulated time through the same input as a finger, about as well as an average person: it overlooks
/// half of the moves, takes the one of the rest that helps the goals most, and needs a while to find it.
class Robot {
public:
    struct Habits {
        double oversight = 0.5;    ///< the share of the legal swaps that it does not see
        double thinkingTime = 3.0; ///< seconds before each move; spent only on levels against the clock
        /// Plays like a beginner who only follows the hint: any legal swap, and a super aimed anywhere.
        bool careless = false;
        /// Tries to break the game instead of judging the level: boosters, cancels, pauses, going on after a loss.
        bool wild = false;
        /// Goes on after every loss, and complains of a game that is not won even so. What it loses without an offer to
        /// go on, as no move is left, is only lost. If it is wild, too, it uses boosters before the first loss alone:
        /// what they have destroyed must not be needed.
        bool persistent = false;
        /// Lets the board come to rest before each move, and reports what then looks wrong.
        bool inspects = false;
    };

    struct Game {
        enum class Outcome { Won, Lost, Stuck };

        Outcome outcome = Outcome::Stuck;
        int turns = 0;
        int continuations = 0;
        int needed = 0;  ///< the smallest limit that would have allowed all its moves
        int percent = 0; ///< of the goals, after the winner bonus
        int stars = 0;
        int shuffles = 0;                    ///< of a board that offered no move, before the winner bonus
        int bursts = 0;                      ///< special pieces that went off before the winner bonus
        std::map<int, int> met;              ///< by the id of a goal that was met: what `needed` was then
        double longestTurn = 0;              ///< seconds from a swap until the board waits again
        double bonus = 0;                    ///< seconds of the winner bonus
        std::vector<std::string> complaints; ///< for a stuck game the list of tasks; what an inspection found
    };

    static constexpr double TURN_LIMIT_MS = 60'000;
    /// Then a persistent robot gives up. They bring 500 moves; hardly any game that can be won takes 200.
    static constexpr int MAX_CONTINUATIONS = 100;

    explicit Robot(Habits habits) : _habits(habits) {}

    /// One game, from the start to its result, on a screen of its own. The same seed gives the same game.
    Game play(int level, std::uint64_t seed);
    /// The same on a given screen that is on the stage and not yet started.
    Game play(StandInScreen& screen, int level, std::uint64_t seed);

    int limit = 0;                      ///< moves or seconds in place of the level's own, when above 0
    double turnLimitMs = TURN_LIMIT_MS; ///< a turn that lasts longer is stuck
    /// A game ends as soon as its winner bonus begins; it then has no percent and no stars.
    bool skipsBonus = false;
    /// Called after every frame of a game.
    std::function<void()> onFrame;

private:
    enum class Waiting { No, ForMove, ForAim, ForDialog };

    FruitGame& game() const;
    Waiting waiting() const;
    bool isDecided() const;
    bool awaitTurn();
    void noticeShuffle();
    void noticeBursts();
    void noticeGoals();
    void pass(double ms);
    void pauseByChance(double share);
    void answer();
    void noteResult();

    void move();
    void aim();
    void useBooster();
    void pressAnyBooster();
    void answerDialog();
    std::vector<Slot> slotsByWorth();
    bool chance(double share) { return _random.next() < share; }

    Habits _habits;
    RandomSource _random;
    StandInScreen* _screen = nullptr;
    int _fullLimit = 0; ///< of the present game
    Game _game;
    std::int64_t _lastShuffle = 0; ///< its task
    std::vector<Fruit*> _specials; ///< on the board before the last move
};

} // namespace game
