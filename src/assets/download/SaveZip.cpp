/*
 * Checks a downloaded pack and writes it to the storage under a shortened path. `saveZip` settles
 * the path first and hands the bytes to a worker, where `examine` compares the digest and walks
 * the archive; `store` then writes those same bytes. A refused path, a fault found by the worker
 * and the outcome of the write all end in the one `finish` callback.
 */
#include "assets/download/SaveZip.h"

#include "assets/loading/PackLimits.h"
#include "core/log/Log.h"
#include "engine/base/Callback.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Zip.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"
#include "engine/time/Worker.h"

#include <algorithm>
#include <cctype>

namespace game {

namespace {

constexpr std::string_view PACK_FOLDERS[] = {"art", "config", "sounds"};

// No slash passes, and the ban on a leading dot rules out "..", so the name cannot lead out of its
// folder.
bool isPlainFileName(std::string_view name) {
    const auto fits = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-' || c == '.' || c == ' '; };
    return !name.empty() && !name.starts_with('.') && std::all_of(name.begin(), name.end(), fits);
}

struct Examined {
    Bytes archive;
    std::vector<std::string> entries;
    // An empty text means that the pack has passed, so a result that nobody filled in counts as
    // refused.
    std::string fault = "The pack could not be examined";
};

/// On a worker: it takes as long as unpacking all.
Examined examine(Bytes archive, const std::string& digest) try {
    if (md5(archive) != digest)
        throw Error("It is not the pack that was listed");
    const Zip pack(archive);
    PackLimits::checkWhole(pack);
    Examined sound = {.archive = std::move(archive), .fault = ""};
    for (size_t index = 0; index < pack.count(); ++index)
        sound.entries.push_back(pack.name(index));
    return sound;
} catch (const Error& error) {
    // The failure travels back from the worker as text, without archive or entries.
    return {.fault = error.message()};
}

void store(const std::string& path, Examined pack, const std::function<void(bool)>& finish) {
    for (size_t index = 0; index < pack.entries.size(); ++index)
        Log::add("[SaveZip]::onFileLoaded -", index + 1, "|", index + 1 < pack.entries.size(), "|",
                 pack.entries[index]);
    files().writeLater(path, std::move(pack.archive), [finish, path](bool written) {
        if (!written)
            Log::add("[SaveZip]::onIOError - cannot write", path);
        finish(written);
    });
}

} // namespace

/// The path comes from the server, and must not reach the player's saves.
std::optional<std::string> storagePathOf(const std::string& filePath) {
    // Without a slash, "art" would come out as both folder and name and pass both checks; only the
    // `npos` test refuses it.
    const size_t firstSlash = filePath.find('/');
    const std::string folder = filePath.substr(0, firstSlash);
    const std::string name = filePath.substr(filePath.rfind('/') + 1);
    const bool knownFolder =
        std::find(std::begin(PACK_FOLDERS), std::end(PACK_FOLDERS), folder) != std::end(PACK_FOLDERS);
    if (firstSlash == filePath.npos || !knownFolder || !isPlainFileName(name))
        return std::nullopt;
    return folder + "/" + name;
}

void saveZip(const std::string& filePath, const std::string& digest, Bytes archive, std::function<void(bool)> onDone,
             Object* owner) {
    // The owner is bound to the report alone, not to the examination or the write.
    const auto finish = [report = Callback<bool>(std::move(onDone), owner)](bool stored) {
        Log::add("[SaveZip]::clear");
        report(stored);
    };
    const std::optional<std::string> path = storagePathOf(filePath);
    if (!path) {
        Log::add("[SaveZip]::Error Save ZIP!" + filePath);
        // Put off even though the answer is known, so that the caller hears nothing before
        // `saveZip` has returned.
        after(0, [finish] { finish(false); });
        return;
    }
    // Without an owner: a pack that has arrived is stored, whoever still waits for it.
    const auto onExamined = [finish, filePath, path](Examined pack) {
        if (pack.fault.empty())
            return store(*path, std::move(pack), finish);
        Log::add("[SaveZip]::onParseError -", filePath, "Error:", pack.fault);
        finish(false);
    };
    computeOnWorker(
        Lane::Decode, [archive = std::move(archive), digest]() mutable { return examine(std::move(archive), digest); },
        onExamined);
}

} // namespace game
