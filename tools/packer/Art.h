#pragma once

#include "packer/Json.h"
#include "packer/Track.h"

#include <map>

namespace packer {

/// What one group of a source does in a sequence.
struct GroupMove {
    std::string name;   ///< an id, or "." and a class
    int first, last;    ///< the pictures that show it, counted from 1
    double phase;       ///< how far into its loop it begins
    Track x, y, r;      ///< shift in the source's units, turn in degrees
    Track s, sx, sy, a; ///< size, width, height and alpha as factors
};

/// How a sequence moves: an entry of moves.json.
struct Move {
    int pictures;
    int each; ///< frames for which a picture stays
    std::vector<GroupMove> groups;
};

/// All that decides one drawn picture.
struct Picture {
    Path source;
    std::string colour; ///< classes for the root; empty: the source's own
    std::string part;   ///< empty: the whole
    std::string view;   ///< a section, written like a viewBox; empty: all
    int width = 0;
    int height = 0;             ///< 0: in proportion
    const Move* move = nullptr; ///< none for a still
    int moment = 0;             ///< which picture of the move, from 0
};

/// A picture under the name and in the place where the game looks for it.
struct Texture {
    std::string name;
    std::string atlas; ///< empty when it is a file of its own
    std::string pack;  ///< where that file lies
    Picture picture;
    bool isOnPanel = false; ///< though its pack belongs to the board
};

/// The art folder: its palette, its moves, and the lists that tell which source becomes which texture.
class Art {
public:
    explicit Art(const Path& folder);

    const std::string& palette() const { return _palette; }
    /// Every texture of every list; a sequence gives one for each frame, from NAME0001 on.
    std::vector<Texture> textures() const;
    /// The picture that an entry of a list describes; of a sequence, the first.
    Picture picture(const Json& entry) const;

private:
    void addTextures(const Json& entry, std::vector<Texture>& textures) const;

    Path _folder;
    std::string _palette;
    std::map<std::string, Move> _moves;
};

} // namespace packer
