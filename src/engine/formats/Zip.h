#pragma once

#include "engine/base/Bytes.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace eng {

/// A zip archive in memory. Entries are unpacked when they are asked for. It may be handed to a worker, but only one
/// thread uses it at a time.
class Zip {
public:
    static constexpr size_t MAX_ENTRY_BYTES = size_t{256} << 20;

    /// Throws `FormatError` when the bytes are no archive.
    explicit Zip(Bytes archive);
    Zip(Zip&&) noexcept;
    Zip& operator=(Zip&&) noexcept;
    ~Zip();

    // The table of contents, in the archive's order. The name of a folder ends in "/".
    size_t count() const;
    std::string name(size_t index) const;
    /// What the entry says that it unpacks to. One that unpacks to anything else is damaged.
    size_t size(size_t index) const;
    bool has(std::string_view path) const;

    // Reading. A damaged, encrypted or over-large entry throws `FormatError`; a missing path gives none.
    Bytes bytes(size_t index) const;
    std::optional<Bytes> bytes(std::string_view path) const;
    /// Without a byte-order mark.
    std::optional<std::string> text(std::string_view path) const;

private:
    struct Archive;
    std::unique_ptr<Archive> _archive;
};

} // namespace eng
