#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <string>

namespace game {

/// Tiles with captions, row by row, that end up in one PNG file.
class Sheet {
public:
    static constexpr Color GROUND = 0x22154A;
    static constexpr Color CELL = 0x43336D;
    static constexpr int CAPTION_HEIGHT = 20;
    static constexpr int GAP = 2; ///< is taken from each tile

    Sheet(int columns, int tileSize) : Sheet(columns, tileSize, tileSize) {}
    Sheet(int columns, int tileWidth, int tileHeight)
        : _columns(columns), _tileWidth(tileWidth), _tileHeight(tileHeight) {}

    /// Fills the next tile; what is larger is shrunk to fit.
    void addTile(Ref<DisplayObject> picture);
    /// Under the next tile, and under as many of its neighbours.
    void addCaption(const std::string& text, int tiles = 1);
    int rows() const { return (_tiles + _columns - 1) / _columns; }

    /// Writes <name>.png into the storage and is empty again. An empty sheet writes nothing.
    void write(const std::string& name);

private:
    Point nextPlace() const;

    int _columns;
    int _tileWidth;
    int _tileHeight;
    int _tiles = 0;
    Ref<Sprite> _content = make<Sprite>();
};

} // namespace game
