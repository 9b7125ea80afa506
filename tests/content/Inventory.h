#pragma once

#include "engine/formats/Value.h"

#include <set>
#include <string>
#include <vector>

namespace content {

/// The bytes of a file of the checkout.
std::string readSource(const std::string& path);

/// The entries of one file of content/inventory, such as "textures", with every member of a family written out.
std::vector<eng::Value> inventory(const std::string& kind);
/// The members of one entry's family. The game is always upright, so the landscape ones are left out.
std::vector<eng::Value> familyOf(const eng::Value& entry);
/// What no player can reach need not exist.
bool neverShown(const eng::Value& entry);

/// The names in the first column of the tables of content/art/missing.md.
std::set<std::string> knownGaps();

} // namespace content
