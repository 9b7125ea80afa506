/*
 * Chooses a tile picture for each seen cell from its four straight neighbours, then mirrors or
 * turns it to fit. White cells and holes count as no neighbour. A flying cell gets no tile, yet
 * still counts as a neighbour.
 */
#include "match3/board/BackTiles.h"

#include "core/log/Log.h"
#include "match3/animations/BoardArt.h"
#include "match3/board/BoardGrid.h"

namespace game {
namespace {

struct Tile {
    const char* image;
    double scaleX = 1, scaleY = 1, rotation = 0;
};

/// The art shows an end with its neighbour on the left, and a corner with neighbours above and on the left.
Tile tileFor(bool left, bool right, bool top, bool bottom) {
    const double mirror = right ? -1 : 1;
    switch (left + right + top + bottom) {
    case 0: return {"cell_rounded"};
    // With a neighbour only above, a quarter turn of +PI / 2 brings the joined left side to the
    // top.
    case 1: return {"cell_2coner", mirror, 1, (top - bottom) * PI / 2};
    // Left and bottom give a corner flipped upside down; two opposite neighbours give the plain
    // square.
    case 2: return left != right ? Tile{"cell_1coner", mirror, bottom ? -1.0 : 1.0} : Tile{"cell_square"};
    default: return {"cell_square"};
    }
}

} // namespace

void drawBackTiles(const BoardGrid& grid, Sprite& layer) {
    const auto isSeen = [&grid](Slot slot) { return !grid.isNoneCell(slot) && !grid.isWhiteCell(slot); };
    for (Slot slot : ALL_SLOTS) {
        if (!isSeen(slot) || grid.getCellAt(slot)->isFlying())
            continue;
        const Tile tile = tileFor(isSeen(slot + NEAR_LEFT), isSeen(slot + NEAR_RIGHT), isSeen(slot + NEAR_TOP),
                                  isSeen(slot + NEAR_BOTTOM));
        const Ref<Image> image = findImage(tile.image);
        if (!image) {
            Log::w(concat("[FruitField]::addRect - img == null, name: ", tile.image));
            continue;
        }
        // Mirroring and turning act around the pivot, so it must be the middle, which is also why
        // half a tile is added below.
        image->centerPivot();
        image->setPosition((slot.x() + 0.5) * image->width(), (slot.y() + 0.5) * image->height());
        image->setScaleX(tile.scaleX);
        image->setScaleY(tile.scaleY);
        image->setRotation(tile.rotation);
        layer.add(image);
    }
}

} // namespace game
