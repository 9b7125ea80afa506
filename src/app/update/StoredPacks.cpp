#include "app/update/StoredPacks.h"

#include "core/config/VersionGame.h"
#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "core/screen/Device.h"
#include "core/util/FileUtil.h"
#include "engine/base/Error.h"
#include "engine/formats/Checksums.h"
#include "engine/io/Files.h"

namespace game {
namespace {

constexpr int64_t COPY_MARGIN = 1024 * 1024;

/// The size of the file that found no room, if any.
using Lack = std::optional<double>;

Lack copyFile(const std::string& source, const std::string& target) {
    if (files().exists(target))
        return std::nullopt;
    const int64_t size = files().size(source, Root::Install);
    if (files().freeBytes() + COPY_MARGIN <= size)
        return static_cast<double>(size);
    FileUtil::copyInstalled(source, target);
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

/// Empty when there is none.
VersionList readList(const std::string& name, Root root) {
    const std::optional<std::string> text = files().readText(name, root);
    return text ? VersionList::parse(*text).value_or(VersionList()) : VersionList();
}

/// The list of that text; the last one of this build when it is damaged.
VersionList readStored(const std::string& text) {
    VersionList list = VersionList::parse(text).value_or(VersionList());
    if (list.build == VersionGame::build)
        return list;
    VersionList backup = readList(FileUtil::backupOf(StoredPacks::versionXMLFileName()), Root::Storage);
    if (list.packs.empty()) {
        backup.stamp.clear(); // so the server's is stored anew
        return backup;
    }
    // The server may be a build ahead. The game has had all packs of its own, and goes on with what has replaced them.
    if (backup.build == VersionGame::build)
        list.build = backup.build;
    return list;
}

/// Of the file that the game would load for the pack; "" for none. One of the right size counts as the right one:
/// reading them all would hold up every start, and damage inside shows when the pack is loaded.
std::string digestInUse(const VersionList::Pack& pack, const VersionList& installed) {
    if (static_cast<double>(files().size(pack.path)) == pack.size)
        return pack.digest;
    if (const std::optional<Bytes> file = files().read(pack.path))
        return md5(*file);
    const VersionList::Pack* original = installed.find(pack.name);
    return original ? original->digest : "";
}

void remove(const std::string& folder, const std::string& name) {
    Log::add(concat(StoredPacks::LOG_CH, "::deleteOldAssets - delete file.name=", name));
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
    FileUtil::copyInstalled(versionXMLFileName(), versionXMLFileName());
}

VersionList StoredPacks::listOfUsable(const std::string& text) {
    VersionList list = readStored(text);
    const VersionList installed = readList(versionXMLFileName(), Root::Install);
    for (VersionList::Pack& pack : list.packs) {
        const std::string digest = digestInUse(pack, installed);
        if (digest == pack.digest)
            continue;
        Log::w(LOG_CH, "The pack is not the one that was stored", pack.path);
        pack.digest = digest;
        list.stamp.clear();
    }
    return list;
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
