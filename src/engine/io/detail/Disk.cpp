#include "engine/io/detail/Disk.h"

#include <cerrno>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>

namespace eng::disk {

namespace fs = std::filesystem;

namespace {

constexpr const char* DRAFT_SUFFIX = ".eng-draft";

class OpenFile {
public:
    OpenFile(const std::string& path, int flags)
        : _descriptor(::open(path.c_str(), flags | O_CLOEXEC, S_IRUSR | S_IWUSR)) {}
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
    const std::string temporary = draftOf(path);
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

bool reachDisk(const std::string& path) {
    std::error_code failure;
    if (!fs::is_directory(path, failure))
        return OpenFile(path, O_RDONLY).reachDisk();
    fs::directory_iterator entry(path, failure);
    for (; !failure && entry != fs::directory_iterator(); entry.increment(failure))
        if (!reachDisk(entry->path()))
            return false;
    return !failure;
}

bool makeFolders(const std::string& folder) {
    std::error_code ignored;
    if (folder.empty() || fs::is_directory(folder, ignored))
        return true;
    // Another thread may be making the same one.
    return makeFoldersFor(folder) && (mkdir(folder.c_str(), S_IRWXU) == 0 || fs::is_directory(folder, ignored));
}

bool makeFoldersFor(const std::string& path) {
    return makeFolders(fs::path(path).parent_path());
}

std::string draftOf(const std::string& path) {
    return std::string(path).insert(path.rfind('/') + 1, ".") + "." + std::to_string(gettid()) + DRAFT_SUFFIX;
}

void removeDrafts(const std::string& folder) {
    std::vector<fs::path> drafts;
    std::error_code failure;
    fs::recursive_directory_iterator entry(folder, failure);
    for (; !failure && entry != fs::recursive_directory_iterator(); entry.increment(failure))
        if (entry->path().extension() == DRAFT_SUFFIX)
            drafts.push_back(entry->path());
    for (const fs::path& draft : drafts)
        fs::remove_all(draft, failure);
}

} // namespace eng::disk
