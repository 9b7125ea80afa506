#pragma once

#include <string>
#include <vector>

namespace eng {

/// A program that works for this one and ends with it. In a session of its own it does not hear Ctrl-C, so it still
/// answers the last words of who called it.
class Companion {
public:
    /// The program and its arguments. Waits for the first line that it writes.
    explicit Companion(std::vector<std::string> command);
    Companion(const Companion&) = delete;
    /// Asks it to end, and waits for that.
    ~Companion();

    /// Empty when it did not come up.
    const std::string& firstLine() const { return _firstLine; }

private:
    int _process = 0;
    std::string _firstLine;
};

} // namespace eng
