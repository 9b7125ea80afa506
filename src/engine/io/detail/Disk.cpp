#include "engine/io/detail/Disk.h"

#include <cerrno>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>

namespace eng::disk {

namespace {

class OpenFile {
public:
    OpenFile(const std::string& path, int flags) : _descriptor(::open(path.c_str(), flags | O_CLOEXEC, 0666)) {}
    OpenFile(const OpenFile&) = delete;
    ~OpenFile() { close(); }

    std::optional<Bytes> readAll() const {
        struct stat facts;
        if (_descriptor < 0 || fstat(_descriptor, &facts) != 0 || !S_ISREG(facts.st_mode))
            return {};
        Bytes content(static_cast<size_t>(facts.st_size));
        for (size_t filled = 0; filled < content.size();) {
            const ssize_t count = ::read(_descriptor, content.data() + filled, content.size() - filled);
            if (count > 0)
                filled += static_cast<size_t>(count);
            else if (count == 0)
                content.resize(filled);
            else if (errno != EINTR)
                return {};
        }
        return content;
    }

    bool writeAll(ByteView content) const {
        while (_descriptor >= 0 && !content.empty()) {
            const ssize_t count = ::write(_descriptor, content.data(), content.size());
            if (count >= 0)
                content = content.subspan(static_cast<size_t>(count));
            else if (errno != EINTR)
                return false;
        }
        return _descriptor >= 0;
    }

    bool reachDisk() const { return fdatasync(_descriptor) == 0; }
    /// Some file systems tell only now that a write failed.
    bool close() { return _descriptor >= 0 && ::close(std::exchange(_descriptor, -1)) == 0; }

private:
    int _descriptor;
};

bool moveAwayIfThere(const std::string& path, const std::string& backup) {
    return backup.empty() || std::rename(path.c_str(), backup.c_str()) == 0 || errno == ENOENT;
}

} // namespace

std::optional<Bytes> read(const std::string& path) {
    return OpenFile(path, O_RDONLY | O_NONBLOCK).readAll(); // a pipe must not hold us up
}

bool replace(const std::string& path, ByteView content, const Replacement& how) {
    if (!makeFoldersFor(path))
        return false;
    const std::string temporary = std::string(path).insert(path.rfind('/') + 1, ".") + how.temporarySuffix;
    OpenFile file(temporary, O_WRONLY | O_CREAT | O_TRUNC);
    const bool complete = file.writeAll(content) && (!how.durable || file.reachDisk()) && file.close();
    if (complete && moveAwayIfThere(path, how.backup) && std::rename(temporary.c_str(), path.c_str()) == 0)
        return true;
    unlink(temporary.c_str());
    return false;
}

bool append(const std::string& path, ByteView content) {
    if (!makeFoldersFor(path))
        return false;
    OpenFile file(path, O_WRONLY | O_CREAT | O_APPEND);
    return file.writeAll(content) && file.close();
}

bool makeFoldersFor(const std::string& path) {
    std::error_code failure;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), failure);
    return !failure;
}

} // namespace eng::disk
