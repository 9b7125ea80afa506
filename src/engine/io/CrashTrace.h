#pragma once

#include <string>
#include <string_view>

namespace eng {

/// While it exists, a crash of the process (a bad access, an abort) adds to a file of the storage: the text that was
/// still to be written, the signal, and the stack. Then the process dies as it would have. There is one at a time, on
/// the loop's thread; in simulated time it does nothing.
class CrashTrace {
public:
    /// `unwritten` is read at the crash, so it must outlive this.
    CrashTrace(std::string_view path, const std::string& unwritten);
    CrashTrace(const CrashTrace&) = delete;
    ~CrashTrace();

private:
    bool _watching = false;
};

} // namespace eng
