#pragma once

#include "tools/server/Exchange.h"

#include <filesystem>
#include <optional>

namespace backend {

/// None for what is missing, unreadable or no plain file.
std::optional<std::string> readFile(const std::filesystem::path& file);

/// The folder in which the servers keep what they are sent, a sub-folder for each kind. No name in it comes from a
/// client, and a file is there whole or not at all. Writing throws when it fails.
class Shelf {
public:
    explicit Shelf(std::filesystem::path folder) : _folder(std::move(folder)) {}

    // Records: JSON objects under any key.
    /// An empty object for one that is missing or damaged.
    Value record(std::string_view kind, std::string_view key) const;
    void keep(std::string_view kind, std::string_view key, const Value& record);

    // Uploads: numbered files, of which only the newest stay.
    static constexpr size_t MOST_UPLOADS = 20;
    /// Gives the path of the new file.
    std::string addUpload(std::string_view kind, std::string_view extension, std::string_view bytes);
    /// Their paths, the oldest first.
    std::vector<std::filesystem::path> uploads(std::string_view kind) const;

private:
    std::filesystem::path placeOf(std::string_view kind, std::string_view key) const;

    std::filesystem::path _folder;
};

} // namespace backend
