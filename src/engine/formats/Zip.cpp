#include "engine/formats/Zip.h"

#include "engine/formats/FormatError.h"

#include <zip.h>

namespace eng {

struct Zip::Archive {
    Bytes bytes;
    zip_t* handle = nullptr;

    ~Archive() { zip_discard(handle); }

    /// The index of the entry, or -1.
    zip_int64_t locate(std::string_view path) const {
        return path.find('\0') == path.npos ? zip_name_locate(handle, std::string(path).c_str(), 0) : -1;
    }
};

namespace {

/// No deflated data unpacks to more than this many times its size.
constexpr size_t BEST_DEFLATE_RATIO = 1032;

/// Why an entry is not even tried, or none. Sizes are only claims: memory is given to those that can be true.
const char* objectionTo(const zip_stat_t& entry, size_t archiveSize) {
    if (entry.encryption_method != ZIP_EM_NONE)
        return "is encrypted";
    if (entry.size > Zip::MAX_ENTRY_BYTES)
        return "is too large";
    if (entry.comp_method != ZIP_CM_STORE && entry.comp_method != ZIP_CM_DEFLATE)
        return "is packed in an unknown way";
    if (entry.comp_size > archiveSize || entry.size > entry.comp_size * BEST_DEFLATE_RATIO)
        return "is damaged";
    return nullptr;
}

bool unpack(zip_t* archive, size_t index, Bytes& content) {
    const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(archive, index, 0), zip_fclose);
    if (!file || zip_fread(file.get(), content.data(), content.size()) != std::ssize(content))
        return false;
    // The checksum is compared only when the end is met.
    uint8_t beyond = 0;
    return zip_fread(file.get(), &beyond, 1) == 0;
}

} // namespace

Zip::Zip(Bytes archive) : _archive(std::make_unique<Archive>()) {
    Bytes& bytes = _archive->bytes = std::move(archive);
    // The library takes no bytes at all for an archive without entries.
    zip_source_t* source = bytes.empty() ? nullptr : zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr);
    _archive->handle = source ? zip_open_from_source(source, ZIP_RDONLY, nullptr) : nullptr;
    if (!_archive->handle) {
        zip_source_free(source);
        throw FormatError("The bytes are no zip archive");
    }
}

Zip::Zip(Zip&&) noexcept = default;
Zip& Zip::operator=(Zip&&) noexcept = default;
Zip::~Zip() = default;

size_t Zip::count() const {
    return static_cast<size_t>(zip_get_num_entries(_archive->handle, 0));
}

std::string Zip::name(size_t index) const {
    const char* found = zip_get_name(_archive->handle, index, 0);
    return found ? found : "";
}

size_t Zip::size(size_t index) const {
    zip_stat_t entry;
    return zip_stat_index(_archive->handle, index, 0, &entry) == 0 ? entry.size : 0;
}

bool Zip::has(std::string_view path) const {
    return _archive->locate(path) >= 0;
}

Bytes Zip::bytes(size_t index) const {
    zip_stat_t entry;
    if (zip_stat_index(_archive->handle, index, 0, &entry) != 0)
        throw FormatError("The zip archive has no entry " + std::to_string(index));
    if (const char* objection = objectionTo(entry, _archive->bytes.size()))
        throw FormatError("The zip entry \"" + name(index) + "\" " + objection);
    Bytes content(entry.size);
    if (!unpack(_archive->handle, index, content))
        throw FormatError("The zip entry \"" + name(index) + "\" is damaged");
    return content;
}

std::optional<Bytes> Zip::bytes(std::string_view path) const {
    const zip_int64_t index = _archive->locate(path);
    return index < 0 ? std::nullopt : std::optional(bytes(static_cast<size_t>(index)));
}

std::optional<std::string> Zip::text(std::string_view path) const {
    const std::optional<Bytes> content = bytes(path);
    return content ? std::optional(textOf(*content)) : std::nullopt;
}

} // namespace eng
