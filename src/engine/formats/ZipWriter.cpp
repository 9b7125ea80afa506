#include "engine/formats/ZipWriter.h"

#include "engine/formats/FormatError.h"

#include <memory>
#include <utility>
#include <zip.h>

namespace eng {

namespace {

constexpr uint32_t DEFLATE_LEVEL = 6;
constexpr uint16_t FIRST_DAY_OF_1980 = 1 << 5 | 1;
constexpr size_t END_RECORD_SIZE = 22;

void require(bool succeeded, const std::string& step) {
    if (!succeeded)
        throw FormatError("A zip archive could not be made: " + step);
}

/// The library writes nothing at all for an archive without entries.
Bytes emptyArchive() {
    Bytes endRecord = {'P', 'K', 5, 6};
    endRecord.resize(END_RECORD_SIZE);
    return endRecord;
}

void addEntry(zip_t* archive, const std::string& name, const Bytes& content, ZipWriter::Packing packing) {
    zip_source_t* source = zip_source_buffer(archive, content.data(), content.size(), 0);
    const zip_int64_t added = zip_file_add(archive, name.c_str(), source, ZIP_FL_OVERWRITE | ZIP_FL_ENC_GUESS);
    if (added < 0)
        zip_source_free(source);
    require(added >= 0, "adding \"" + name + "\"");
    const auto index = static_cast<zip_uint64_t>(added);
    const bool deflated = packing == ZipWriter::Packing::Deflated;
    zip_set_file_compression(archive, index, deflated ? ZIP_CM_DEFLATE : ZIP_CM_STORE, DEFLATE_LEVEL);
    zip_file_set_dostime(archive, index, 0, FIRST_DAY_OF_1980, 0);
}

Bytes contentOf(zip_source_t* source) {
    zip_stat_t facts;
    require(zip_source_stat(source, &facts) == 0 && zip_source_open(source) == 0, "reading it back");
    Bytes bytes(facts.size);
    const zip_int64_t read = zip_source_read(source, bytes.data(), bytes.size());
    zip_source_close(source);
    require(read == std::ssize(bytes), "reading it back");
    return bytes;
}

} // namespace

void ZipWriter::add(std::string name, ByteView content, Packing packing) {
    _entries.push_back({std::move(name), toBytes(content), packing});
}

Bytes ZipWriter::finish() {
    const std::vector<Entry> entries = std::exchange(_entries, {});
    if (entries.empty())
        return emptyArchive();

    const std::unique_ptr<zip_source_t, decltype(&zip_source_free)> memory(
        zip_source_buffer_create(nullptr, 0, 0, nullptr), zip_source_free);
    std::unique_ptr<zip_t, decltype(&zip_discard)> archive(zip_open_from_source(memory.get(), ZIP_TRUNCATE, nullptr),
                                                           zip_discard);
    require(archive != nullptr, "opening");
    zip_source_keep(memory.get()); // the archive has taken the first reference
    for (const Entry& entry : entries)
        addEntry(archive.get(), entry.name, entry.content, entry.packing);
    require(zip_close(archive.get()) == 0, "packing");
    static_cast<void>(archive.release()); // closing has freed it
    return contentOf(memory.get());
}

} // namespace eng
