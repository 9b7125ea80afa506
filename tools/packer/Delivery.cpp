/*
 * Writes the version lists and the shipped folder, once for HD and once for SD. Each time the
 * packs are read and digested, the full list goes into the data folder, and then the shipped packs
 * go below SHIPPED_FOLDER with a list of their own. Each shipped path is noted, and at the end the
 * files there that were not noted are removed, apart from hidden ones.
 */
#include "packer/Delivery.h"

#include <glib.h>
#include <set>

namespace packer {

namespace fs = std::filesystem;

namespace {

/// Only a list that names the game's own build lets it start offline. The shipped ones name none: most art is missing.
constexpr const char* BUILD_ATTRIBUTE = R"( build="4")";
constexpr size_t STAMP_DIGITS = 10;
const std::set<std::string> SHIPPED_ART = {"PreloaderMob.zip", "BannerPromoPV.zip"};

struct Pack {
    Path source;
    std::string folder; ///< in the lists
    std::string file;
    std::string digest;
    size_t size;

    bool isArt() const { return folder.starts_with("art/"); }
    // Config and sounds are shipped whole, but of the art only what SHIPPED_ART names.
    bool isShipped() const { return !isArt() || SHIPPED_ART.contains(file); }
};

std::string digestOf(std::string_view bytes) {
    g_autofree gchar* digest = g_compute_checksum_for_string(G_CHECKSUM_MD5, bytes.data(), std::ssize(bytes));
    return digest;
}

std::string stampOf(const std::string& content) {
    constexpr size_t HEX_DIGITS = 15;
    // The 1 in front makes it 16 hex digits whatever the digest begins with: a number from 2^60 to
    // just below 2^61. That fits into 64 bits and has 19 decimal digits, so there are enough to
    // take the last ten.
    const std::string digits = std::to_string(std::stoull("1" + digestOf(content).substr(0, HEX_DIGITS), nullptr, 16));
    return digits.substr(digits.size() - STAMP_DIGITS);
}

// Only the art depends on the quality: for SD it is read from `art_SD` and listed under
// `art/AND_SD`.
std::vector<Pack> packsOf(const std::string& quality, const Path& data) {
    const std::pair<std::string, std::string> folders[] = {
        {quality == "SD" ? SMALL_ART_FOLDER : ART_FOLDER, "art/AND_" + quality},
        {"config", "config"},
        {"sounds", "sounds"}};
    std::vector<Pack> packs;
    for (const auto& [source, folder] : folders) {
        for (const Path& file : listFolder(data / source)) {
            const std::string bytes = readFile(file);
            packs.push_back({file, folder, file.filename(), digestOf(bytes), bytes.size()});
        }
    }
    return packs;
}

// The stamp covers the attributes too, so the same packs get another stamp with another attribute.
// The order of the packs counts as well; listFolder() keeps it steady.
std::string versionList(const std::vector<Pack>& packs, const std::string& attributes) {
    std::string files;
    for (const Pack& pack : packs) {
        const std::string name = pack.folder + "/" + pack.file;
        files += "  <file name=\"" + name + "\" v=\"" + pack.digest + "\" s=\"" + std::to_string(pack.size) + "\"/>\n";
    }
    return "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<data>\n <version v=\"" + stampOf(attributes + files) + "\"" +
           attributes + ">\n" + files + " </version>\n</data>\n";
}

// Paths are compared as they are spelt, so both sides must start from the same `data`. Folders
// stay, even when they end up empty.
void removeUnshipped(const std::set<Path>& wanted, const Path& folder) {
    for (const Path& entry : listFolder(folder)) {
        if (fs::is_directory(entry))
            removeUnshipped(wanted, entry);
        else if (!wanted.contains(entry))
            fs::remove(entry);
    }
}

} // namespace

void writeDelivery(const Path& data) {
    std::set<Path> written;
    // Notes the path even if writeFile() finds nothing to change; otherwise a file that is up to
    // date would be removed at the end.
    const auto ship = [&](const Path& file, std::string_view bytes) {
        writeFile(*written.insert(data / SHIPPED_FOLDER / file).first, bytes);
    };
    for (const std::string quality : {"HD", "SD"}) {
        std::vector<Pack> packs = packsOf(quality, data);
        const std::string listName = "version_AND_" + quality + ".xml";
        writeFile(data / listName, versionList(packs, BUILD_ATTRIBUTE));
        // The full list must be written before this, as only the shipped packs are left
        // afterwards.
        std::erase_if(packs, [](const Pack& pack) { return !pack.isShipped(); });
        ship(listName, versionList(packs, ""));
        // Art lands in `HD` or `SD`, the rest in `config` or `sounds`. The latter come by once for
        // each quality, and the second time writeFile() finds the same bytes.
        for (const Pack& pack : packs)
            ship(Path(pack.isArt() ? quality : pack.folder) / pack.file, readFile(pack.source));
    }
    removeUnshipped(written, data / SHIPPED_FOLDER);
}

} // namespace packer
