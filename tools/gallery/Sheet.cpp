#include "Sheet.h"

#include "engine/base/Error.h"
#include "engine/display/Quad.h"
#include "engine/display/Snapshot.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/io/Files.h"
#include "engine/text/TextField.h"

#include <iostream>

namespace game {
namespace {

constexpr int GAP = 2;
constexpr double CAPTION_SIZE = 15;

} // namespace

Point Sheet::nextPlace() const {
    return {static_cast<double>(_tiles % _columns * _tileSize),
            static_cast<double>(_tiles / _columns * (_tileSize + CAPTION_HEIGHT))};
}

void Sheet::addTile(Ref<DisplayObject> picture) {
    const double side = _tileSize - GAP;
    const auto tile = make<Quad>(side, side, CELL);
    tile->setPosition(nextPlace());
    picture->centerPivot();
    picture->setScale(side / std::max({side, picture->width(), picture->height()}));
    picture->setPosition(tile->bounds().center());
    _content->add(tile);
    _content->add(picture);
    ++_tiles;
}

void Sheet::addCaption(const std::string& text, int tiles) {
    const auto caption = make<TextField>(_tileSize * tiles - GAP, CAPTION_HEIGHT, text, "", CAPTION_SIZE, WHITE);
    caption->setHAlign("left");
    caption->setAutoScale(true);
    caption->setPosition(nextPlace() + Point{0, static_cast<double>(_tileSize - GAP)});
    _content->add(caption);
}

void Sheet::write(const std::string& name) {
    if (_tiles == 0)
        return;
    const int width = _columns * _tileSize;
    const int height = rows() * (_tileSize + CAPTION_HEIGHT);
    _content->addAt(make<Quad>(width, height, GROUND), 0);
    if (!files().write(name + ".png", encodePng(snapshot(_content, width, height))))
        throw Error("Cannot write " + name + ".png");
    std::cout << name << ".png\n";
    _content->removeAll(true);
    _tiles = 0;
}

} // namespace game
