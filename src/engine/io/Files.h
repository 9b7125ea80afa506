#pragma once

#include "engine/base/Bytes.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace eng {

class Object;

enum class Root {
    Storage,   ///< private and writable
    Documents, ///< writable
    Install,   ///< what came with the program; read only
};

/// The files of the application, by relative paths with "/". An empty or absolute path, and one with "..", a backslash
/// or a NUL, is refused: reading finds nothing, writing fails. "." is the root itself, which can only be looked at.
class Files {
public:
    using ReadHandler = std::function<void(std::optional<Bytes>)>;
    using ProgressHandler = std::function<void(double loaded, double total)>;
    using WriteHandler = std::function<void(bool written)>;

    // Looking. What is missing gives false, 0 or nothing.
    bool exists(std::string_view path, Root root = Root::Storage) const;
    bool isFolder(std::string_view path, Root root = Root::Storage) const;
    int64_t size(std::string_view path, Root root = Root::Storage) const;
    /// The names of files and folders, sorted, without those that begin with ".".
    std::vector<std::string> list(std::string_view folder, Root root = Root::Storage) const;
    int64_t freeBytes(Root root = Root::Storage) const;

    // Reading.
    std::optional<Bytes> read(std::string_view path, Root root = Root::Storage) const;
    /// Without a byte-order mark.
    std::optional<std::string> readText(std::string_view path, Root root = Root::Storage) const;
    void readLater(std::string_view path, ReadHandler onDone, ProgressHandler onProgress = {}, Object* owner = nullptr,
                   Root root = Root::Storage) const;

    // Writing. Folders are made on the way, and the old content stays until the new one is complete. Except for what is
    // appended, that outlasts a power cut; so do copies.
    [[nodiscard]] bool write(std::string_view path, ByteView content, Root root = Root::Storage);
    /// The file is written even when the owner is gone by then.
    void writeLater(std::string_view path, Bytes content, WriteHandler onDone = {}, Object* owner = nullptr,
                    Root root = Root::Storage);
    [[nodiscard]] bool append(std::string_view path, ByteView text, Root root = Root::Storage);

    // Arranging files and folders. A target that is there is replaced. False on failure.
    [[nodiscard]] bool copy(std::string_view from, std::string_view to, Root root = Root::Storage);
    [[nodiscard]] bool copy(std::string_view from, std::string_view to, Root fromRoot, Root toRoot);
    [[nodiscard]] bool move(std::string_view from, std::string_view to, Root root = Root::Storage);
    [[nodiscard]] bool makeFolder(std::string_view path, Root root = Root::Storage);
    /// True as well for what is missing.
    bool remove(std::string_view path, Root root = Root::Storage);

    /// For tests: `freeBytes` gives this from now on, and writing more than that at once fails.
    void setFreeBytes(int64_t bytes) { _pretendedFreeBytes = bytes; }

private:
    friend class Store;

    bool hasRoomFor(int64_t bytes) const { return !_pretendedFreeBytes || bytes <= *_pretendedFreeBytes; }

    std::optional<int64_t> _pretendedFreeBytes;
};

Files& files();

} // namespace eng
