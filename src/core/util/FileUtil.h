#pragma once

#include <string>

namespace game {

/// Helpers for the files in application storage.
struct FileUtil {
    /// Two decimals and a unit, in steps of 1024: "1023.00 b", "1.50 Kb", "30.00 Mb".
    static std::string formatFileSize(double bytes);
};

} // namespace game
