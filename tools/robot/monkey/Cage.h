#pragma once

#include "engine/time/Clock.h"
#include "engine/time/Run.h"
#include "kit/Game.h"
#include "robot/journey/Watch.h"
#include "robot/monkey/Drive.h"
#include "robot/monkey/Till.h"

namespace game {

/// The machines with the program on them, and the world around: servers, store, clocks. All time passes here, and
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
    /// The same, but just before so many more changes of the disk, if they come soon.
    void killAtWriteAndLaunch(int writes, double pauseMs);
    /// Ends it cleanly, and damages a file of which the game has a good copy.
    void spoilFile();
    /// Kills it, and the next run is on another machine. The first one there needs the servers.
    void changeMachine(double pauseMs);

    // Time. It stands once something is found. A program that exits is started again.
    void pass(double ms);
    /// False when the time ran out.
    bool passUntil(const std::function<bool()>& condition, double maxMs);
    /// Frames take long, as on a slow machine, so that several touches wait for one.
    void stutter(bool stutters);
    /// The machine sleeps: the calendar moves, and no timer does.
    void sleep(double ms);
    /// Only the machine's clock, and that of the servers when they run on it.
    void turnClock(double ms);

    // The disk. There is room again before a run ends, or its last turns would be gone.
    /// From now on it takes no more at once than that.
    void fillDisk(double bytes);
    void makeRoom();

    // The outside.
    kit::Servers& servers() { return *_servers; }
    void setReachable(bool reachable);
    /// For so long that service answers nothing, or none does, whatever else is mended.
    void close(std::optional<kit::Service> service, double ms);
    /// The support has a gift for every player without a login.
    void giveCoins();
    /// No fault, and a store that does as it is asked.
    void mendAll();

    Watch& watch() { return *_watch; }
    bool hasFindings() const { return !diary.findings.empty(); }

    Diary& diary;
    Dice dice;
    Household household;
    Ledger ledger{diary, household};
    Till till{dice, diary, household, ledger};
    bool hasFirstWorld = false; ///< the player goes there now and then
    bool hasMines = false;      ///< those of the sample catalog, from the next launch on
    std::set<std::string> dialogsSeen;
    std::set<std::string> dialogsKnown;

private:
    void begin(double wallClockMs, const Value& user);
    void end();
    void relaunch(double pauseMs);
    double trueMs() const { return wallMs() - household.machine().clockErrorMs; }
    void setUpServers();
    void look();
    Drive drive() const { return Drive(_folder.path() + "/" + household.machine().name); }
    void openInTime();

    bool _keepsLog;
    kit::TemporaryFolder _folder;
    std::optional<Run> _run;
    std::optional<kit::Servers> _servers;
    Ref<Watch> _watch;
    bool _isReachable = true;
    bool _isDiskFull = false;
    bool _isServerHere; ///< as when it comes with the game: it has the machine's clock
    std::map<std::optional<kit::Service>, double> _closedUntilMs; ///< by the true time
};

} // namespace game
