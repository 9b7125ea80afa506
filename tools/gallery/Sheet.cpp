/*
 * Lays tiles out from left to right and top to bottom on a sprite, which write() renders into a
 * PNG and then empties. The count of tiles is the only cursor. A caption goes to the next free
 * place without moving on, so it has to be added before its tile.
 */
#include "Sheet.h"

#include "engine/base/Error.h"
#include "engine/display/Quad.h"
#include "engine/display/Snapshot.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/io/Files.h"
#include "engine/text/TextField.h"

#include <algorithm>
#include <iostream>

namespace game {
namespace {

constexpr double CAPTION_SIZE = 15;

} // namespace

// Whole-number division picks the row: with 3 columns, 7 tiles lead to column 1 of row 2, both
// counted from 0.
Point Sheet::nextPlace() const {
    return {static_cast<double>(_tiles % _columns * _tileWidth),
            static_cast<double>(_tiles / _columns * (_tileHeight + CAPTION_HEIGHT))};
}

void Sheet::addTile(Ref<DisplayObject> picture) {
    const auto tile = make<Quad>(_tileWidth - GAP, _tileHeight - GAP, CELL);
    tile->setPosition(nextPlace());
    picture->centerPivot();
    // The 1.0 keeps small pictures from being enlarged. One of 400 by 100 on a tile of 200 by 200
    // is halved.
    picture->setScale(1 / std::max({1.0, picture->width() / tile->width(), picture->height() / tile->height()}));
    picture->setPosition(tile->bounds().center());
    _content->add(tile);
    _content->add(picture);
    ++_tiles;
}

void Sheet::addCaption(const std::string& text, int tiles) {
    const auto caption = make<TextField>(_tileWidth * tiles - GAP, CAPTION_HEIGHT, text, "", CAPTION_SIZE, WHITE);
    caption->setHAlign("left");
    caption->setAutoScale(true);
    caption->setPosition(nextPlace() + Point{0, static_cast<double>(_tileHeight - GAP)});
    _content->add(caption);
}

void Sheet::write(const std::string& name) {
    if (_tiles == 0)
        return;
    const int width = _columns * _tileWidth;
    const int height = rows() * (_tileHeight + CAPTION_HEIGHT);
    // Made last, when the number of rows is known, but put beneath everything else.
    _content->addAt(make<Quad>(width, height, GROUND), 0);
    if (!files().write(name + ".png", encodePng(snapshot(_content, width, height))))
        throw Error("Cannot write " + name + ".png");
    std::cout << name << ".png\n";
    _content->removeAll(true);
    _tiles = 0;
}

} // namespace game
