#include "engine/io/TemporaryFolder.h"

#include "engine/base/Error.h"

#include <cstdlib>
#include <filesystem>

namespace eng {

TemporaryFolder::TemporaryFolder() : _path(std::filesystem::temp_directory_path() / "mirels-potions-XXXXXX") {
    if (!mkdtemp(_path.data()))
        throw Error("cannot make the folder " + _path);
}

TemporaryFolder::~TemporaryFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(_path, ignored);
}

} // namespace eng
