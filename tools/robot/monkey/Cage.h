#pragma once

#include "engine/time/Run.h"
#include "kit/Game.h"
#include "robot/journey/Watch.h"
#include "robot/monkey/Till.h"

namespace game {

/// The machine with the program on it, and the world around that: servers, store, clocks. All time passes here, and
/// the ledger looks at every frame of it.
class Cage {
public:
    /// No run may be going on. With `keepsLog` the game's log goes into the diary.
    Cage(std::uint64_t seed, Diary& diary, bool keepsLog);
    ~Cage();

    // The process.
    /// The first start, with these fields laid over the `user` of the save.
    void launch(const Value& user);
    /// Ends it between two turns. The next run finds the storage as it is now.
    void killAndLaunch(double pauseMs);

    // Time. It stands once something is found. A program that exits is started again.
    void pass(double ms);
    /// False when the time ran out.
    bool passUntil(const std::function<bool()>& condition, double maxMs);
    /// The machine sleeps: the calendar moves, and no timer does.
    void sleep(double ms);
    /// Only the machine's clock, not that of the servers.
    void turnClock(double ms);

    // The outside.
    kit::Servers& servers() { return *_servers; }
    void setReachable(bool reachable);
    /// The support has a gift for every player without a login.
    void giveCoins();
    /// No fault, and a store that does as it is asked.
    void mendAll();

    Watch& watch() { return *_watch; }
    bool hasFindings() const { return !diary.findings.empty(); }

    Diary& diary;
    Dice dice;
    Ledger ledger{diary};
    Till till{dice, diary, ledger};
    bool hasFirstWorld = false; ///< the player goes there now and then
    bool hasMines = false;      ///< those of the sample catalog, from the next launch on
    std::set<std::string> dialogsSeen;
    std::set<std::string> dialogsKnown;

private:
    void begin(double wallClockMs, const Value& user);
    void end();
    void setUpServers();
    void look();
    std::string storage() const { return _folder.path() + "/storage"; }

    bool _keepsLog;
    kit::TemporaryFolder _folder;
    std::optional<Run> _run;
    std::optional<kit::Servers> _servers;
    Ref<Watch> _watch;
    double _clockErrorMs = 0; ///< the machine's time minus the true one
    bool _isReachable = true;
    std::set<int> _receipts; ///< of the letters' gifts that the ledger knows
};

} // namespace game
