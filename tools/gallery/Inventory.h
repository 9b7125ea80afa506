#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <map>
#include <string>
#include <vector>

namespace game {

/// What the lists of the content folder say should be in the packs.
class Inventory {
public:
    explicit Inventory(std::string contentFolder) : _folder(std::move(contentFolder)) {}

    /// The entries of "packs", "skeletons" or "sequences" by name; a pattern counts once for each of its names.
    std::map<std::string, Value> entries(const std::string& list) const;
    /// The lists of pictures by family.
    std::map<std::string, Value> families() const;

private:
    std::string _folder;
};

} // namespace game
