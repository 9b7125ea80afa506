#pragma once

#include "engine/base/Object.h"
#include "robot/monkey/Wares.h"

namespace eng {
class TouchEvent;
}

namespace game {

class FruitGame;

/// Keeps a book for each network from what can be seen of the program and of the world around it: taps on prices,
/// sales, films, the wheel, the starts and ends of levels, the clock. It lasts through all runs of the program.
class Ledger {
public:
    explicit Ledger(Diary& diary) : _diary(diary) {}

    // The runs.
    /// After the launch; `run` ends with it.
    void watchRun(Object& run);
    /// Just before the process ends. After a clean exit too: the player has not seen its last turn.
    void noteEnd();
    /// Until then nothing is written down: the player is being set up.
    void open() { _isOpen = true; }

    // What the world has done.
    void noteSale(const std::string& network, const std::string& order, Claim sale);
    void noteFilm();
    /// The game server owes it to the player; the answer may never arrive.
    void noteReward(const Value& record);
    /// That of a day, which is first offered and then owed.
    void noteBonus(const Value& record, std::int64_t day, Claim::Kind kind);
    /// For every player without a login.
    void noteGift(int coins);

    /// Between two frames: looks at the screen, and compares what the player owns with the book.
    void audit();
    /// What is owed on the current network.
    std::vector<std::string> debts() const;
    bool owesSpin() const;
    /// A life is missing, and none has come for longer than one takes.
    bool isLifeOverdue() const;

private:
    /// What belongs to one run.
    struct Sightings {
        std::map<int, std::optional<Wares::Offer>> pressed; ///< by each finger
        std::optional<Wares::Offer> wanted;                 ///< the last that was asked for
        Weak<Object> soldIn;                                ///< the last dialog that has sold its one thing
        Weak<Object> game;                                  ///< the board's tasks: a restart makes new ones
        bool hasLesson = false;
        bool isWon = false;
        Weak<Object> prize;
        std::optional<double> lifeTakenAtMs; ///< for a game that has not begun
        std::string payer;                   ///< the network whose player has paid for the level
        std::optional<double> continuedAtMs; ///< of a game that still stands
    };

    Book* book();
    void onTouch(const TouchEvent& event);
    void noteOffer(const Wares::Offer& offer);
    void noteStart();
    void noteBoosterUse(int booster);
    void shareSales();
    void turnToNetwork(const Holdings& seen);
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
    std::map<std::string, Book> _books;
    std::map<std::string, Deal> _localSales; ///< by their orders, until their book has them
    std::string _network;                    ///< of the last audit
    bool _isOnTrial = false;                 ///< its first login has not succeeded yet
    Sightings _seen;
    double _playedMs = 0;   ///< in the foreground
    double _dialogAtMs = 0; ///< by that, when one was last open
    int _clockSec = 0;      ///< the game's
    std::optional<int> _lives;
    bool _wasGame = false;
    int _lifeAtSec = 0;
};

} // namespace game
