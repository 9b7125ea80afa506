/*
 * Reads, writes and lists files for the other classes, and reports failures as exceptions.
 */
#include "packer/Files.h"

#include <algorithm>
#include <fstream>
#include <stdexcept>
#include <unistd.h>

namespace packer {

namespace fs = std::filesystem;

std::string readFile(const Path& file) {
    std::error_code failure;
    const auto size = fs::file_size(file, failure);
    std::string bytes(failure ? 0 : size, '\0');
    // A file that has shrunk since its size was taken makes read() fail, and so throws as well.
    if (failure || !std::ifstream(file, std::ios::binary).read(bytes.data(), std::ssize(bytes)))
        throw std::runtime_error("cannot read " + file.string());
    return bytes;
}

bool writeFile(const Path& file, std::string_view bytes) {
    // The size is compared first, so that the old content is read only when it could be equal.
    if (fs::exists(file) && fs::file_size(file) == bytes.size() && readFile(file) == bytes)
        return false;
    fs::create_directories(file.parent_path());
    // No two threads of this machine have the same id, whichever process they belong to.
    const Path draft = file.parent_path() / (".draft-" + std::to_string(gettid()));
    std::ofstream stream(draft, std::ios::binary);
    stream.write(bytes.data(), std::ssize(bytes));
    // Closed before the test, because some errors show only when the buffer is flushed.
    stream.close();
    if (!stream) {
        fs::remove(draft);
        throw std::runtime_error("cannot write " + file.string());
    }
    // A rename replaces the old file in one step only within one file system, hence the draft
    // beside it. Its leading dot hides it from listFolder().
    fs::rename(draft, file);
    return true;
}

std::vector<Path> listFolder(const Path& folder) {
    std::vector<Path> paths;
    if (fs::is_directory(folder))
        for (const auto& entry : fs::directory_iterator(folder))
            if (!entry.path().filename().string().starts_with('.'))
                paths.push_back(entry.path());
    // The iterator promises no order, and the version lists depend on it.
    std::sort(paths.begin(), paths.end());
    return paths;
}

} // namespace packer
