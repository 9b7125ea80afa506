/*
 * Reads one file through a deferred read, keeps its text and then emits COMPLETE, after a failed
 * read as well.
 */
#include "assets/download/FileLoader.h"

#include "core/log/Log.h"
#include "engine/io/Files.h"

namespace game {

FileLoader::FileLoader(std::string path) : _filePath(std::move(path)) {
    Log::add("[FileLoader]::FileLoader -", _filePath);
}

void FileLoader::load() {
    const auto onRead = [this](std::optional<Bytes> bytes) {
        holdSelf(false);
        if (!bytes)
            Log::w("[FileLoader]::load - cannot read", _filePath);
        Log::add("[FileLoader]::onComplete -", _filePath);
        _content = bytes ? textOf(*bytes) : "";
        emit(COMPLETE);
    };
    // Must come before the read: until `onRead` runs, the caller need not keep the loader.
    holdSelf(true);
    files().readLater(_filePath, onRead, {}, this);
}

} // namespace game
