#pragma once

namespace game {

/// What animations and effects need of the level being played. The level controller installs itself when it is made
/// and takes itself out when it is destroyed.
class RunningLevel {
public:
    /// None between levels.
    static RunningLevel* current();
    static void install(RunningLevel* level);

    /// Scales the road picture of every cell; nothing while there is no board.
    virtual void scaleCells(double scale) = 0;

protected:
    ~RunningLevel();
};

} // namespace game
