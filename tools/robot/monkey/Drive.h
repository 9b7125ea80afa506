#pragma once

#include "robot/monkey/Dice.h"

#include <filesystem>
#include <string>

namespace game {

/// A machine's disk with the game's storage on it, and what happens to that outside a run.
class Drive {
public:
    explicit Drive(std::filesystem::path folder) : _folder(std::move(folder)) {}

    std::string storage() const { return _folder / "storage"; }
    bool isNew() const { return !std::filesystem::exists(storage()); }

    // A kill. What the run writes as it winds down goes into a folder that nobody will read.
    /// The storage stays as it is now. The run may still end.
    void freeze();
    /// Runs on until just before so many more changes of the storage, and freezes it there. False when they did not
    /// come in time.
    bool freezeAtWrite(int writes, double maxMs);
    /// After the end of the run.
    void thaw();

    /// Damages a file between two runs, and tells which. The game has a good copy: the installed one of a pack, and a
    /// backup of all else.
    std::string spoilFile(Dice& dice);

private:
    std::filesystem::path frozen() const { return _folder / "frozen"; }

    std::filesystem::path _folder;
};

} // namespace game
