#pragma once

#include "packer/Files.h"

namespace packer {

/// A pack as the inventory names it.
struct PackPlan {
    std::string name;
    std::string file; ///< of its zip, in the data folder; empty when its files lie loose in a folder of its name
    std::vector<std::string> atlases;
    bool isBoard = false; ///< art of the board, whose cells are as large on every screen
};

/// Reads packs.json, with every member of a family such as "Location{n}" written out.
std::vector<PackPlan> readPackList(const Path& file);

} // namespace packer
