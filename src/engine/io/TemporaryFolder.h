#pragma once

#include <string>

namespace eng {

/// A new, empty folder that is removed with all its content when this object goes.
class TemporaryFolder {
public:
    /// Throws when it cannot be made.
    TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    ~TemporaryFolder();

    const std::string& path() const { return _path; }

private:
    std::string _path;
};

} // namespace eng
