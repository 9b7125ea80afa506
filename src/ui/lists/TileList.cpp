#include "ui/lists/TileList.h"

#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/formats/Numbers.h"

namespace game {

TileList::TileList(DisplayObject* host, int cols, int rows, RendererFactory itemRenderer, double gap,
                   Direction direction)
    : List(host, std::move(itemRenderer), direction), _cols(std::max(1, cols)), _rows(std::max(1, rows)) {
    setHgap(gap);
    setVgap(gap);
}

void TileList::spreadRowsOver(double height) {
    Log::add("[TileList]::create item");
    setVgap(height / (DimensionManager::isPortrait() ? 4 : 2) - itemHeight());
}

void TileList::logProvider() const {
    Log::add("_________________-_dataProvider-= ", dataProvider().size(), "items");
}

Point TileList::pageSize() const {
    return {(itemWidth() + hgap()) * _cols, (itemHeight() + vgap()) * _rows};
}

Point TileList::placeOfSlot(int slot) const {
    return {double(slot % _cols), double(slot / _cols)};
}

Point TileList::positionOf(const Container::Descriptor& item, const IItemRenderer& row) const {
    return {item.x * (row.w() + hgap()), item.y * (row.h() + vgap())};
}

double TileList::calcNextScroll() const {
    const double position = scrollPosition() - scrollSize();
    return useGaps ? alignedToEnd(position, along(hgap(), vgap())) : position;
}

double TileList::calcPrevScroll(const Container& pageLeft) const {
    int shift = 0;
    if (direction() == HORIZONTAL && useGaps) {
        const int unused = toInt32(pageSize().x - (pageLeft.width() + hgap()));
        shift = unused < itemWidth() ? 0 : unused;
    }
    return std::min(0.0, scrollPosition() + scrollSize() - shift);
}

} // namespace game
