#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <string>
#include <utility>
#include <vector>

namespace game {

/// Keeps what the game logs while it lives.
class LogWatch : public Object {
public:
    ~LogWatch() override;

    /// Since the last call: the errors, and the nodes that a view looked for in vain.
    std::vector<std::string> takeFaults() { return std::exchange(_faults, {}); }
    /// Whether a line of any level holds the text.
    bool logged(std::string_view text) const;

protected:
    void made() override;

private:
    std::vector<std::string> _lines;
    std::vector<std::string> _faults;
};

} // namespace game
