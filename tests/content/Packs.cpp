#include "content/Packs.h"

#include "content/Inventory.h"
#include "engine/formats/Json.h"
#include "engine/formats/Zip.h"
#include "kit/Folders.h"

#include <filesystem>

namespace content {

namespace fs = std::filesystem;

namespace {

const std::string DATA = "build/data/";

Pack readPack(const std::string& name, const std::string& file) {
    Pack pack;
    const fs::path data = fs::path(kit::sourceFolder()) / DATA;
    if (file.empty()) {
        for (const auto& loose : fs::directory_iterator(data / name))
            pack.files[loose.path().filename()] = readSource(fs::path(DATA) / name / loose.path().filename());
    } else if (fs::exists(data / file)) {
        const eng::Zip zip(eng::toBytes(readSource(DATA + file)));
        for (size_t i = 0; i < zip.count(); ++i)
            pack.files[fs::path(zip.name(i)).filename()] = eng::asText(zip.bytes(i));
    }
    for (const auto& [entry, bytes] : pack.files)
        if (entry.ends_with(".xml") && bytes.starts_with("<TextureAtlas"))
            pack.atlases[fs::path(entry).stem()] = eng::parseXml(bytes);
    return pack;
}

} // namespace

eng::Value Pack::document(const std::string& name) const {
    const auto file = files.find(name + ".json");
    return file == files.end() ? eng::Value() : eng::parseJson(file->second);
}

std::multiset<std::string> Pack::textures() const {
    std::multiset<std::string> names;
    for (const auto& [file, bytes] : files)
        if (const std::string name = fs::path(file).stem(); file.ends_with(".png") && !atlases.contains(name))
            names.insert(name);
    for (const auto& [name, atlas] : atlases)
        for (const eng::XmlNode& region : atlas.children())
            names.insert(region.attr("name"));
    return names;
}

Packs::Packs() {
    for (const eng::Value& entry : inventory("packs"))
        _packs[entry["name"].toText()] = readPack(entry["name"].toText(), entry["file"].toText());
}

std::map<std::string, eng::XmlNode> Packs::regions(const std::string& atlas) const {
    std::map<std::string, eng::XmlNode> regions;
    for (const auto& [name, pack] : _packs)
        if (pack.atlases.contains(atlas))
            for (const eng::XmlNode& region : pack.atlases.at(atlas).children())
                regions[region.attr("name")] = region;
    return regions;
}

} // namespace content
