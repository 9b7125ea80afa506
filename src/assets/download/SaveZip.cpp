#include "assets/download/SaveZip.h"

#include "core/log/Log.h"
#include "engine/base/Callback.h"
#include "engine/formats/Zip.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"

#include <algorithm>
#include <cctype>
#include <optional>

namespace game {

namespace {

constexpr std::string_view PACK_FOLDERS[] = {"art", "config", "sounds"};

bool isPlainFileName(std::string_view name) {
    const auto fits = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-' || c == '.' || c == ' '; };
    return !name.empty() && !name.starts_with('.') && std::all_of(name.begin(), name.end(), fits);
}

/// The path comes from the server, and must not reach the player's saves.
std::optional<std::string> storagePathOf(const std::string& filePath) {
    const size_t firstSlash = filePath.find('/');
    const std::string folder = filePath.substr(0, firstSlash);
    const std::string name = filePath.substr(filePath.rfind('/') + 1);
    const bool knownFolder =
        std::find(std::begin(PACK_FOLDERS), std::end(PACK_FOLDERS), folder) != std::end(PACK_FOLDERS);
    if (firstSlash == filePath.npos || !knownFolder || !isPlainFileName(name))
        return std::nullopt;
    return folder + "/" + name;
}

/// Every entry is read through, so that damage shows in its checksum.
bool isSoundArchive(const std::string& filePath, const Bytes& archive) {
    try {
        const Zip zip(archive);
        for (size_t index = 0; index < zip.count(); ++index) {
            zip.bytes(index);
            Log::add("[SaveZip]::onFileLoaded -", index + 1, "|", index + 1 < zip.count(), "|", zip.name(index));
        }
        return true;
    } catch (const Error& error) {
        Log::add("[SaveZip]::onParseError -", filePath, "Error:", error.message());
        return false;
    }
}

} // namespace

void saveZip(const std::string& filePath, Bytes archive, std::function<void(bool)> onDone, Object* owner) {
    const auto finish = [report = Callback<bool>(std::move(onDone), owner)](bool stored) {
        Log::add("[SaveZip]::clear");
        report(stored);
    };
    const std::optional<std::string> path = storagePathOf(filePath);
    if (!path)
        Log::add("[SaveZip]::Error Save ZIP!" + filePath);
    if (!path || !isSoundArchive(filePath, archive)) {
        after(0, [finish] { finish(false); });
        return;
    }
    files().writeLater(*path, std::move(archive), [finish, path](bool written) {
        if (!written)
            Log::add("[SaveZip]::onIOError - cannot write", path);
        finish(written);
    });
}

bool isPackPath(const std::string& filePath) {
    return storagePathOf(filePath).has_value();
}

} // namespace game
