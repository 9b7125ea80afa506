#pragma once

#include "robot/monkey/Diary.h"

#include <functional>
#include <map>
#include <optional>
#include <set>

namespace game {

/// Amounts by the id of the item; of a timed item its seconds. What is not named is 0.
using Stock = std::map<int, int>;
constexpr int COINS = 0;

/// What the player is seen to own.
struct Holdings {
    Stock stock;
    std::set<int> timed;          ///< the items that run out, whether owned or not
    std::optional<int> lives = 0; ///< none while they cannot be seen
    int maxLives = 0;
    int refillSec = 0;
};

/// One way in which a claim can come true.
struct Deal {
    Stock change;
    bool fillsLives = false;
};

/// A reason for one change, which is used up by it.
struct Claim {
    enum class Kind {
        Owed,    ///< paid for with money, or promised by a server: it must come, whatever happens
        Earned,  ///< it must come in time, unless the process ends first
        Offered, ///< it may come in time
    };

    std::string what;
    Kind kind = Kind::Offered;
    std::vector<Deal> deals;
    std::function<bool()> isOver;    ///< its time; without it the claim never lapses
    std::function<void()> onSettled; ///< after a kill only of what is owed
    std::string order;               ///< of a purchase in the store
};

/// What a person should own on one machine, and the reasons why that may change. It knows nothing of the program:
/// it is told what was seen, and every difference that no claim explains is a finding.
class Book {
public:
    Book(Diary& diary, Holdings opening) : _diary(&diary), _held(std::move(opening)) {}
    /// That of a person whose save begins as a copy of this one's. What is still to come may be in the copy or not;
    /// claims to `kept` stay here.
    Book copyForOther(std::string_view kept) const;
    /// The save of another machine takes the place of this one, with the purchases of these orders. There the timed
    /// items were counted so many seconds ago; less than 0 when the clock has been put right since.
    void takeOver(Stock stock, const Stock& waits, std::set<std::string> purchases);
    /// What was promised may have been given on another machine.
    void join();

    // What happened.
    /// An offer replaces an earlier one of its name.
    void add(Claim claim);
    /// Of several, the one that is known best, and then the oldest; or none.
    Claim* claim(std::string_view what);
    bool expects(const std::string& order) const;
    /// Those of that name that were in the save, or are to purchases in it. What is left of them is claimed anew.
    void drop(std::string_view what, const std::set<std::string>& orders);
    /// While another book is open.
    void receive(const Deal& goods);
    static constexpr int ALL_LIVES = 100;
    /// Lives that come or go at once.
    void moveLives(int count) { _lifeMoves.push_back(count); }
    void allowLives(int count) { _spareLives += count; }
    /// The game's clock has moved. Going back fills the lives, and gives timed items time back.
    void passTime(int seconds);
    /// What was under way since the last audit may be on the disk or not.
    void noteKill();

    // Comparing. The program must be between two turns, with no report on its way.
    void audit(const Holdings& seen);
    /// Whether that would find nothing in the stock.
    bool explains(const Holdings& seen) const;
    /// The names of what is owed.
    std::vector<std::string> debts() const;
    /// As of the last audit.
    const Holdings& held() const { return _held; }

    std::set<int> wins;
    std::set<std::string> buildings;
    std::set<std::string> occasions; ///< of the rewards that are given once
    std::set<std::string> orders;    ///< the purchases that have arrived
    bool hasLoggedIn = false;        ///< its person, on this machine
    bool isInSync = false;           ///< the server had the same save when this one was last in use

private:
    using Choice = std::vector<std::pair<std::size_t, const Deal*>>; ///< claims by their index

    void auditStock(const Holdings& seen);
    std::optional<Choice> explanationOf(const Holdings& seen) const;
    bool explain(const Stock& rest, const Holdings& seen, std::size_t from, std::size_t most, bool isCertain,
                 Choice& choice) const;
    bool isNothing(const Stock& rest, const Holdings& seen) const;
    void settle(const Choice& choice, Stock& rest, const Holdings& seen);
    void dropLapsed();
    void auditLives(const Holdings& seen);

    Diary* _diary;
    Holdings _held;
    std::vector<Claim> _claims;
    Stock _mayRunOut;    ///< seconds that have passed, and that a timed item has not lost yet
    Stock _ranOut;       ///< those that it has lost
    int _setBackSec = 0; ///< by which the clock has gone back: of those so many may return
    std::vector<int> _lifeMoves;
    int _spareLives = 1; ///< the next one was on its way when the book was begun
    int _waitedSec = 0;  ///< for the next life
};

} // namespace game
