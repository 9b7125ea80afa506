#pragma once

#include <map>
#include <string>
#include <vector>

namespace game {

/// What to draw, by the beginnings of names; without any, all. It notices those that nothing has.
class Choice {
public:
    void add(std::string beginning) { _beginnings[std::move(beginning)] = false; }

    bool holds(const std::string& name) const {
        bool isChosen = _beginnings.empty();
        for (auto& [beginning, isKnown] : _beginnings)
            if (name.starts_with(beginning))
                isChosen = isKnown = true;
        return isChosen;
    }

    /// After everything was asked for.
    std::vector<std::string> unknown() const {
        std::vector<std::string> names;
        for (const auto& [beginning, isKnown] : _beginnings)
            if (!isKnown)
                names.push_back(beginning);
        return names;
    }

private:
    mutable std::map<std::string, bool> _beginnings; ///< and whether anything has it
};

} // namespace game
