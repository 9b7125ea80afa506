#include "app/update/VersionList.h"

#include "assets/download/SaveZip.h"
#include "core/log/Log.h"
#include "engine/formats/FormatError.h"
#include "engine/formats/Unicode.h"
#include "engine/formats/Xml.h"

#include <algorithm>

namespace game {
namespace {

std::optional<VersionList> listOf(const XmlNode& root) {
    const XmlNode* version = root.child("version");
    if (!version)
        return std::nullopt;
    VersionList list{version->attr("v"), version->attr("build")};
    for (const XmlNode& file : version->children()) {
        if (file.name() != "file")
            continue;
        const std::optional<std::string> path = storagePathOf(file.attr("name"));
        if (!path)
            return std::nullopt;
        list.packs.push_back({file.attr("name"), *path, lower(file.attr("v")), std::max(file.numberAttr("s"), 0.0)});
    }
    return list.packs.empty() ? std::nullopt : std::optional(list);
}

} // namespace

std::optional<VersionList> VersionList::parse(std::string_view text) {
    try {
        return listOf(parseXml(text));
    } catch (const FormatError& error) {
        Log::w("[VersionList]::parse -", error.message());
        return std::nullopt;
    }
}

const VersionList::Pack* VersionList::find(std::string_view name) const {
    const auto found = std::ranges::find(packs, name, &Pack::name);
    return found == packs.end() ? nullptr : &*found;
}

std::vector<VersionList::Pack> VersionList::changedSince(const VersionList& stored) const {
    std::vector<Pack> changed;
    for (const Pack& pack : packs) {
        const Pack* known = stored.find(pack.name);
        if (!known || known->digest != pack.digest)
            changed.push_back(pack);
    }
    return changed;
}

bool VersionList::namesArt(std::string_view fileName) const {
    const std::string ending = concat("/", fileName);
    return std::ranges::any_of(
        packs, [&](const Pack& pack) { return pack.name.starts_with("art/") && pack.name.ends_with(ending); });
}

} // namespace game
