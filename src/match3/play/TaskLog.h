#pragma once

#include <string>
#include <vector>

namespace game {

/// The tasks that were started, in order: the whole course of a game, for tests and for comparing two runs.
struct TaskLog {
    struct Entry {
        std::string name;
        int priority = 0;
        friend bool operator==(const Entry&, const Entry&) = default;
    };

    bool recording = false;
    std::vector<Entry> started;
};

TaskLog& taskLog();

} // namespace game
