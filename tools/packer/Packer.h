#pragma once

#include "packer/Art.h"
#include "packer/Files.h"
#include "packer/PackList.h"

#include <map>

namespace packer {

class Cache;

/// Gathers what belongs into each pack of the inventory, and writes the data folder of the game. Each pack of art is
/// written twice, the second time for small screens: with pictures of half the size, but for the board. Whatever has no
/// place in the inventory, or comes twice, is refused with an exception. A pack for which nothing was made is not
/// written.
class Packer {
public:
    /// How much had to be done.
    struct Tally {
        int pictures = 0, atlases = 0, files = 0;
    };

    Packer(const Path& packList, const Cache& cache);

    /// Draws the textures of the art folder and builds their atlases.
    void addArt(const Path& folder);
    /// Takes finished files as they are: FOLDER/PACK/FILE goes into the pack PACK, and FILE.small takes its place there
    /// for small screens.
    void addFiles(const Path& folder);
    /// Cuts down the fonts of a list of {"pack", "file", "source", "letters"}.
    void addFonts(const Path& list);

    /// Makes the folder hold the packs, their version lists and nothing else. Files that are right already are not
    /// touched.
    void write(const Path& folder);
    const Tally& tally() const { return _tally; }

private:
    /// Names with the files that hold their bytes.
    using Contents = std::map<std::string, Path>;
    struct Pack {
        PackPlan plan;
        Contents contents;
        Contents small; ///< what is otherwise for small screens
    };

    void add(const std::string& pack, const std::string& name, const Path& file,
             Contents Pack::*contents = &Pack::contents);
    std::vector<Path> forSmallScreens(const std::vector<Texture>& textures, std::vector<Path> files) const;
    void addTextures(const std::vector<Texture>& textures, const std::vector<Path>& files, Contents Pack::*contents);
    void addAtlases(const std::map<std::string, Contents>& atlases, Contents Pack::*contents);
    const std::string& packOfAtlas(const std::string& atlas) const;

    const Cache& _cache;
    std::map<std::string, Pack> _packs;
    Tally _tally;
};

} // namespace packer
