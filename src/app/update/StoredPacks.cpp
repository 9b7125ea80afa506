#include "app/update/StoredPacks.h"

#include "app/update/VersionList.h"
#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "core/screen/Device.h"
#include "engine/base/Error.h"
#include "engine/io/Files.h"

namespace game {
namespace {

constexpr const char* LOG_CH = StoredPacks::LOG_CH;
constexpr int64_t COPY_MARGIN = 1024 * 1024;

/// The size of the file that found no room, if any.
using Lack = std::optional<double>;

Lack copyFile(const std::string& source, const std::string& target) {
    if (files().exists(target))
        return std::nullopt;
    const int64_t size = files().size(source, Root::Install);
    if (files().freeBytes() + COPY_MARGIN <= size)
        return static_cast<double>(size);
    if (!files().copy(source, target, Root::Install, Root::Storage))
        throw Error("Cannot copy " + source);
    return std::nullopt;
}

Lack copyFolder(const std::string& folder, const std::string& targetPrefix) {
    for (const std::string& name : files().list(folder, Root::Install)) {
        const std::string source = folder + "/" + name;
        const bool isArt = targetPrefix.empty() && (name == "HD" || name == "SD");
        Lack lack;
        if (!files().isFolder(source, Root::Install))
            lack = copyFile(source, targetPrefix + name);
        else if (!isArt)
            lack = copyFolder(source, targetPrefix + name + "/");
        else if (name == StoredPacks::quality())
            lack = copyFolder(source, concat(StoredPacks::artDir, "/"));
        if (lack)
            return lack;
    }
    return std::nullopt;
}

void remove(const std::string& folder, const std::string& name) {
    Log::add(concat(LOG_CH, "::deleteOldAssets - delete file.name=", name));
    if (!files().remove(folder + "/" + name))
        throw Error("Cannot delete " + name);
}

} // namespace

std::string StoredPacks::quality() {
    return Device::type();
}

std::string StoredPacks::versionXMLFileName() {
    return concat("version_", PLATFORM, "_", quality(), ".xml");
}

std::optional<double> StoredPacks::copyShipped() {
    if (!files().isFolder(PLATFORM, Root::Install))
        Log::add(concat(LOG_CH, "::init - syncFolder: empty"));
    try {
        return copyFolder(PLATFORM, "");
    } catch (const Error& error) {
        Autolog::sendLogToServer("update_manager_mob", error);
        return std::nullopt;
    }
}

void StoredPacks::adoptInstalled() {
    files().copy(versionXMLFileName(), versionXMLFileName(), Root::Install, Root::Storage);
}

void StoredPacks::deleteOldAssets(const VersionList& list) {
    Log::add(concat(LOG_CH, "::deleteOldAssets"));
    try {
        for (const std::string& name : files().list(artDir))
            if (files().isFolder(concat(artDir, "/", name)) || !list.namesArt(name))
                remove(artDir, name);
        for (const std::string& name : files().list("config"))
            if (files().isFolder("config/" + name))
                remove("config", name);
    } catch (const Error& error) {
        Log::e(concat(LOG_CH, "::deleteOldAssets - error: ", error.message()));
    }
}

} // namespace game
