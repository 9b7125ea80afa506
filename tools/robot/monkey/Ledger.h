#pragma once

#include "engine/base/Object.h"
#include "robot/monkey/Finale.h"
#include "robot/monkey/Fingers.h"
#include "robot/monkey/Household.h"

namespace game {

class FruitGame;

/// Keeps the books of all persons from what can be seen of the program and of the world around it: taps on prices,
/// sales, films, the wheel, the starts and ends of levels, the clock. It lasts through all runs of the program.
///
/// A person has a book for each machine, because only the server brings the saves together. At a login, the save there
/// must make way for the server's when that has grown from it; and each must have what the other was paid for and won.
class Ledger {
public:
    Ledger(Diary& diary, Household& household) : _diary(diary), _household(household) {}

    // The runs.
    /// After the launch; `run` ends with it.
    void watchRun(Object& run);
    /// Just before the process ends. After a clean exit too: the player has not seen its last turn.
    void noteEnd();
    /// The next run is on another machine.
    void leaveMachine();
    /// Until then nothing is written down: the player is being set up.
    void open() { _isOpen = true; }

    // What the world has done.
    /// To who has played when the store was asked.
    void noteSale(const std::string& buyer, Claim sale);
    void noteFilm();
    /// Until a server has answered, as after a start or a sleep, a clock that was turned may fill the lives.
    void doubtClock();
    /// The game server owes it to the person; the answer may never arrive.
    void noteReward(const std::string& person, const Value& record);
    /// That of a day, which is first offered and then owed.
    void noteBonus(const std::string& person, const Value& record, int number, Claim::Kind kind);
    /// For every player without a login.
    void noteGift(int coins);
    /// The reply has the server's save, or leaves the machine its own; and it may be lost.
    void noteLogin(const std::string& person, bool bringsSave);

    /// What the game server keeps of a person.
    std::function<Value(const std::string& person)> accountOf;

    /// Between two frames: looks at the screen, and compares what the player owns with the book.
    void audit();
    /// What is owed to whoever plays.
    std::vector<std::string> debts() const;
    bool owesSpin() const;
    /// A life is missing, and none has come for longer than one takes.
    bool isLifeOverdue() const;

private:
    /// What belongs to one run.
    struct Sightings {
        Fingers fingers;
        Finale finale;
        std::optional<Wares::Offer> wanted; ///< the last that was asked for
        Weak<Object> soldIn;                ///< the last dialog that has sold its one thing
        Weak<Object> game;                  ///< the board's tasks: a restart makes new ones
        bool hasLesson = false;
        bool isWon = false;
        bool areGoalsMet = false;
        bool isWinSecured = false; ///< the disk has it, since the last goal
        Weak<Object> prize;
        std::optional<double> lifeTakenAtMs;   ///< for a game that has not begun
        std::set<std::string> payers;          ///< whose lives lack the one that is at stake in the level
        std::map<std::string, Value> accounts; ///< at the game server, when the run began; by person
        bool isLoggedIn = false;
        std::optional<double> continuedAtMs; ///< of a game that still stands
    };

    using Books = std::map<std::string, Book>; ///< by person

    /// Those of this machine.
    Books& books() { return _books[_household.machine().name]; }
    /// None for somebody who has not played here.
    Book* bookOf(const std::string& person);
    Book* book() { return bookOf(_player); }
    void noteOffer(const Wares::Offer& offer);
    void noteStart();
    void noteBoosterUse(int booster);
    void shareSales();
    void noteSync();
    void turnToPlayer(const Holdings& seen);
    void watchLogin();
    void meetOtherMachine();
    void watchClock();
    void watchLevel();
    void noteWin(int level, bool isCertain);
    void watchWheel();
    void watchSales();
    void watchBuildings();
    void watchOffers();
    void checkWins(const Book& book);
    void checkPromises();
    std::function<bool()> inMs(double ms) const;

    Diary& _diary;
    bool _isOpen = false;
    Household& _household;
    std::map<std::string, Books> _books; ///< by machine
    std::set<std::string> _hasLoggedIn;  ///< anywhere, with success
    /// By person and machine: another machine has met the server since.
    std::set<std::pair<std::string, std::string>> _isBehind;
    /// By person and machine: a reply to a login has had the server's save since the last login that was seen there.
    std::set<std::pair<std::string, std::string>> _bringsSave;
    std::map<std::string, Claim> _localSales; ///< to guests, by order; a login that was missed may have them too
    std::vector<int> _gifts;                  ///< coins that the support has given
    std::string _player;                      ///< of the last audit
    bool _isOnTrial = false;                  ///< the first login has not succeeded yet
    Sightings _seen;
    double _playedMs = 0;   ///< in the foreground
    double _dialogAtMs = 0; ///< by that, when one was last open
    std::optional<int> _lives;
    bool _wasGame = false;
    std::int64_t _lifeAtSec = 0;
};

} // namespace game
