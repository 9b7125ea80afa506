/*
 * Builds a zip archive in memory from two growing strings, the entries with their data and the
 * directory that points to them. add extends both, and finish joins them with the end record
 * without changing either. All dates are one constant, so the time of the run leaves no trace.
 */
#include "packer/ZipWriter.h"

#include <stdexcept>
#define ZLIB_CONST
#include <zlib.h>

namespace packer {

namespace {

constexpr unsigned ENTRY_MARK = 0x04034B50, DIRECTORY_MARK = 0x02014B50, END_MARK = 0x06054B50;
constexpr unsigned FORMAT_VERSION = 20, NAMES_IN_UTF8 = 0x800, STORED = 0, DEFLATED = 8;
constexpr unsigned MIDNIGHT = 0, FIRST_DAY_OF_1980 = 0x21;

std::string u16(std::size_t value) {
    // The low byte comes first, so 0x0102 becomes 02 01. Higher bits are dropped, which u32 relies
    // on for its lower half.
    return {char(value), char(value >> 8)};
}

std::string u32(std::size_t value) {
    return u16(value) + u16(value >> 16);
}

std::string zeros(std::size_t count) {
    return std::string(count, '\0');
}

std::string deflated(const std::string& bytes) {
    z_stream stream{};
    // Negative window bits give a raw deflate stream, as zip wants it, without zlib's own header
    // and checksum.
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, -MAX_WBITS, MAX_MEM_LEVEL, Z_DEFAULT_STRATEGY);
    // With room for the worst case a single call finishes the stream, so any result but
    // Z_STREAM_END is a failure.
    std::string packed = zeros(deflateBound(&stream, bytes.size()));
    stream.next_in = reinterpret_cast<const Bytef*>(bytes.data());
    stream.avail_in = uInt(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = uInt(packed.size());
    const int result = deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    if (result != Z_STREAM_END)
        throw std::runtime_error("deflating failed");
    return packed;
}

} // namespace

void ZipWriter::add(const std::string& name, const std::string& bytes) {
    // These formats are compressed already, so deflating them would gain next to nothing.
    const bool stored = name.ends_with(".png") || name.ends_with(".mp3");
    const std::string data = stored ? bytes : deflated(bytes);
    // Zip wants the checksum of the bytes before compression.
    const auto checksum = crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
    // These 26 bytes are the same in the entry and in the directory.
    const std::string header = u16(FORMAT_VERSION) + u16(NAMES_IN_UTF8) + u16(stored ? STORED : DEFLATED) +
                               u16(MIDNIGHT) + u16(FIRST_DAY_OF_1980) + u32(checksum) + u32(data.size()) +
                               u32(bytes.size()) + u16(name.size()) + u16(0);
    const std::string noCommentDiskOrAttributes = zeros(10);
    // Has to come before _entries grows, as its size is still the offset at which this entry
    // begins.
    _directory +=
        u32(DIRECTORY_MARK) + u16(FORMAT_VERSION) + header + noCommentDiskOrAttributes + u32(_entries.size()) + name;
    _entries += u32(ENTRY_MARK) + header + name + data;
    ++_count;
}

std::string ZipWriter::finish() const {
    const std::string firstDisk = zeros(4), noComment = zeros(2);
    return _entries + _directory + u32(END_MARK) + firstDisk + u16(_count) + u16(_count) + u32(_directory.size()) +
           u32(_entries.size()) + noComment;
}

} // namespace packer
