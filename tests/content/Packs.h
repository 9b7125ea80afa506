#pragma once

#include "engine/formats/Value.h"
#include "engine/formats/Xml.h"

#include <map>
#include <set>
#include <string>

namespace content {

/// One pack as it was built, read with the engine's own readers.
struct Pack {
    /// The bytes by file name, without the folder.
    std::map<std::string, std::string> files;
    /// The descriptions of its atlases, by name.
    std::map<std::string, eng::XmlNode> atlases;

    /// Undefined when there is no such JSON file.
    eng::Value document(const std::string& name) const;
    /// The names of its plain pictures and of the regions of all its atlases.
    std::multiset<std::string> textures() const;
};

/// The data folder of the game.
class Packs {
public:
    /// Reads every pack that the inventory names.
    Packs();

    const std::map<std::string, Pack>& all() const { return _packs; }
    /// Empty when it was not built.
    const Pack& operator[](const std::string& name) const { return _packs.at(name); }
    /// The regions of an atlas, in whichever pack it lies; none when it was not built.
    std::map<std::string, eng::XmlNode> regions(const std::string& atlas) const;

private:
    std::map<std::string, Pack> _packs;
};

} // namespace content
