#pragma once

#include "core/util/Printable.h"

#include <deque>
#include <string>
#include <vector>

namespace game {

/// What the monkey has done and seen lately, and what it has found.
class Diary {
public:
    enum class Kind { Stuck, Error, Ledger };
    struct Finding {
        Kind kind;
        std::string text;
    };

    /// It keeps that many lines.
    explicit Diary(std::size_t length) : _length(length) {}

    template <class... Words>
    void note(const Words&... words) {
        if (_length > 0)
            write(concat(words...));
    }
    template <class... Words>
    void find(Kind kind, const Words&... words) {
        findings.push_back({kind, concat("step ", step, ": ", words...)});
        note("FOUND: ", words...);
    }
    std::string lastLines() const;

    int step = 0;
    std::vector<Finding> findings;

private:
    void write(const std::string& line);

    std::size_t _length;
    std::deque<std::string> _lines;
};

} // namespace game
