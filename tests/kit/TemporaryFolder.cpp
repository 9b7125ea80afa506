#include "kit/TemporaryFolder.h"

#include <cstdlib>
#include <filesystem>
#include <stdexcept>

namespace kit {

TemporaryFolder::TemporaryFolder() : _path(std::filesystem::temp_directory_path() / "mirels-potions-XXXXXX") {
    if (!mkdtemp(_path.data()))
        throw std::runtime_error("Cannot make the folder " + _path);
}

TemporaryFolder::~TemporaryFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(_path, ignored);
}

} // namespace kit
