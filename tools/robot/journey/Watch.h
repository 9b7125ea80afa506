#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <map>
#include <string>

namespace game {

/// Watches the whole program from outside while a robot plays it: what goes wrong, and whether anything still happens.
class Watch : public Object {
public:
    static constexpr double STUCK_MS = 60'000;

    ~Watch() override;

    /// After every action of the robot. True when the screen has become another since the last call.
    bool look();
    /// Nothing has changed for a minute.
    bool isStuck() const;
    /// The minute begins now.
    void startOver();
    /// "level", "map" or the dialog's name.
    std::string scene() const;
    /// The screen, the locks and the dialogs, in one line.
    std::string summary() const;
    /// That with the tree of the stage and the tasks of the level.
    std::string describe() const;

    int games = 0;
    /// The lines of the error log and the exceptions that escaped, with how often each came.
    std::map<std::string, int> errors;
    int errorCount() const;

protected:
    void made() override;

private:
    std::string _scene;
    std::string _state;
    double _changedAtMs = 0;
};

/// The most memory that this process has held.
double peakMegabytes();

} // namespace game
