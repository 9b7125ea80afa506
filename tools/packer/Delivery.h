#pragma once

#include "packer/Files.h"

namespace packer {

/// The folder of the data that comes with the program. The game copies it into its storage at the first start.
constexpr const char* SHIPPED_FOLDER = "AND";
/// The packs of art, and the same for small screens.
constexpr const char* ART_FOLDER = "art";
constexpr const char* SMALL_ART_FOLDER = "art_SD";

/// Adds to a data folder what the game's updater needs to bring the packs into its storage: the version lists of all
/// packs, for the asset server, and the shipped folder, with the few packs that a start needs before any download and
/// lists of just those. A list's stamp is made of its digests, so it changes when, and only when, a pack does.
void writeDelivery(const Path& data);

} // namespace packer
