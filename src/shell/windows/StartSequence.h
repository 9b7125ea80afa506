#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string>
#include <vector>

namespace game {

/// The windows that may open at the start of a run, by name: those that must be shown, then the others by priority.
class StartSequence {
public:
    static constexpr int LIMIT_WINDOWS_ON_START = 2;

    StartSequence();

    /// `reported` is the server's list of {name, expire}: windows that were shown lately.
    void build(const Value& reported);
    /// Opens the first two that can be.
    void open() const;
    const std::vector<std::string>& names() const { return _names; }

    // Gifts that wait for their dialogs; no server sends any.
    Value giftPayed;
    Value bonusPrize;

private:
    struct Candidate {
        std::string name;
        int priority;
    };

    std::vector<Candidate> _candidates;
    std::vector<std::string> _names;
};

} // namespace game
