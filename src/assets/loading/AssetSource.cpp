/*
 * Resolves a source to a web address, a stored file or an installed one, and reads it into a
 * `RawAsset`. `read` picks between `download` and `readFile`, which report both success and
 * failure through the same callback. Local paths go through `placeOf` at the time of each use, so
 * a file that has been stored or dropped since the last read is found where it lies now.
 */
#include "assets/loading/AssetSource.h"

#include "assets/AssetName.h"
#include "core/screen/DimensionManager.h"
#include "core/util/Printable.h"
#include "engine/formats/Unicode.h"
#include "engine/io/Files.h"
#include "engine/net/HttpRequest.h"

#include <set>

namespace game {

namespace {

// Anything with a scheme counts as an address; all else is a local path.
bool isAddress(std::string_view source) {
    return source.find("://") != source.npos;
}

struct Place {
    Root root;
    std::string path;
};

/// In storage, or else among the installed files, which have the art for small screens apart.
Place placeOf(const std::string& path) {
    constexpr std::string_view ART = "art/", SMALL_ART = "art_SD/";
    if (files().exists(path))
        return {Root::Storage, path};
    // Only installed art is redirected: without HD, "art/Boosters.zip" becomes
    // "art_SD/Boosters.zip", while a stored file keeps its path.
    if (path.starts_with(ART) && !DimensionManager::HD())
        return {Root::Install, concat(SMALL_ART, path.substr(ART.size()))};
    return {Root::Install, path};
}

void collectFiles(const std::string& path, std::vector<std::string>& found) {
    const Place place = placeOf(path);
    if (!files().exists(place.path, place.root) || AssetName(path).name.starts_with('.'))
        return;
    if (!files().isFolder(place.path, place.root))
        return found.push_back(path);
    // Merges both roots, so a file that lies in both is listed once, and the names come in sorted
    // order.
    std::set<std::string> names;
    for (const Root root : {Root::Storage, Root::Install})
        for (std::string& name : files().list(path, root))
            names.insert(std::move(name));
    for (const std::string& name : names)
        collectFiles(path + "/" + name, found);
}

/// "png" of "image/png".
std::string extensionOfType(std::string_view contentType) {
    // Parameters are cut off and case is evened out: "image/PNG; q=1" gives "png". A type such as
    // "application/zip" gives an empty text.
    const std::string type = lower(trimmed(contentType.substr(0, contentType.find(';'))));
    return type.starts_with("audio/") || type.starts_with("image/") ? type.substr(type.rfind('/') + 1) : "";
}

void readFile(const std::string& path, std::function<void(RawAsset)> onDone, Files::ProgressHandler onProgress,
              Object* owner) {
    const auto report = [path, onDone](std::optional<Bytes> bytes) {
        if (bytes)
            onDone({std::move(*bytes), AssetName(path).extension});
        else
            onDone({.failure = RawAsset::Failure::Io, .error = "cannot read " + path});
    };
    const Place place = placeOf(path);
    files().readLater(place.path, report, std::move(onProgress), owner, place.root);
}

void download(const std::string& address, std::function<void(RawAsset)> onDone, Files::ProgressHandler onProgress,
              Object* owner) {
    const auto failWith = [onDone](RawAsset::Failure failure) {
        return [onDone, failure](HttpEvent& event) { onDone({.failure = failure, .error = event.message}); };
    };
    const auto request = make<HttpRequest>(address);
    request->on(HttpEvent::PROGRESS, owner, [onProgress](HttpEvent& event) { onProgress(event.loaded, event.total); });
    request->on(HttpEvent::IO_ERROR, owner, failWith(RawAsset::Failure::Io));
    request->on(HttpEvent::SECURITY_ERROR, owner, failWith(RawAsset::Failure::Security));
    request->on(HttpEvent::COMPLETE, owner, [address, onDone](HttpEvent& event) {
        // The address has the first word; the server's type is asked only when the address shows
        // no extension.
        const std::string extension = AssetName(address).extension;
        onDone({event.body, extension.empty() ? extensionOfType(event.headers["Content-Type"]) : extension});
    });
    request->send();
}

} // namespace

std::vector<std::string> AssetSource::filesOf(const std::string& source) {
    // Returned without a check, so a missing address shows only when it is read.
    if (isAddress(source))
        return {source};
    std::vector<std::string> found;
    collectFiles(source, found);
    return found;
}

void AssetSource::read(const std::string& source, std::function<void(RawAsset)> onDone,
                       std::function<void(double)> onProgress, Object* owner) {
    const auto reportBytes = [onProgress](double loaded, double total) {
        // A total of 0 means there is no ratio to tell, so nothing is reported until the size is
        // known.
        if (onProgress && total > 0)
            onProgress(loaded / total);
    };
    (isAddress(source) ? download : readFile)(source, std::move(onDone), reportBytes, owner);
}

bool AssetSource::hidesInstalled(const std::string& source) {
    return files().exists(source) && files().exists(source, Root::Install);
}

bool AssetSource::dropStored(const std::string& source) {
    // Must be asked before the removal, since afterwards the file is no longer in the storage and
    // the answer would be false.
    const bool hasOther = hidesInstalled(source);
    // A failed removal gives false; otherwise `AssetLoad` would read the same damaged pack over
    // and over.
    return files().remove(source) && hasOther;
}

} // namespace game
