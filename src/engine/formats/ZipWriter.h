#pragma once

#include "engine/base/Bytes.h"

#include <string>
#include <vector>

namespace eng {

/// Makes a zip archive in memory. The same entries always give the same bytes: no time is recorded.
class ZipWriter {
public:
    /// `Stored` is for what is compressed already (PNG, MP3): quicker to write and to read, and no larger.
    enum class Packing { Deflated, Stored };

    /// A later entry of the same name replaces the earlier one.
    void add(std::string name, ByteView content, Packing packing = Packing::Deflated);
    /// The archive; the writer is empty again. Throws `FormatError` when it cannot be made.
    Bytes finish();

private:
    struct Entry {
        std::string name;
        Bytes content;
        Packing packing;
    };
    std::vector<Entry> _entries;
};

} // namespace eng
