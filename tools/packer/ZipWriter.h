#pragma once

#include <string>

namespace packer {

/// Writes a zip archive that depends on nothing but its entries: no clock, no time zone, no owner.
class ZipWriter {
public:
    /// Pictures and sounds are stored as they are, everything else is deflated.
    void add(const std::string& name, const std::string& bytes);
    std::string finish() const;

private:
    std::string _entries;
    std::string _directory;
    std::size_t _count = 0;
};

} // namespace packer
