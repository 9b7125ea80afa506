/*
 * Turns the booster shop's layout into a window with a single paged list. initList must come
 * first, since showItems and turnToPage use the list that it makes. The dots are brought in line
 * with the list after each scroll, step and change of data.
 */
#include "mines/build/sets/CraftListDialog.h"

#include "core/screen/DimensionManager.h"
#include "ui/controls/UIControlEvent.h"
#include "ui/lists/TileList.h"

#include <cmath>

namespace game {
namespace {

constexpr int TILES = 2; ///< in landscape, each way
constexpr double TILE_GAP = 2;
constexpr double WITCH_DROP = 44; ///< the shop has a third tab, without which she would float

} // namespace

void CraftListDialog::initList(RendererFactory rows, std::initializer_list<const char*> unusedNodes) {
    const auto shopNodes = {"ShopPages1",     "ShopPages2",     "ShopPages3",    "BtnExitShop",
                            "ContainerIcon1", "ContainerIcon2", "ContainerIcon3"};
    for (const auto& names : {shopNodes, unusedNodes})
        for (const char* name : names)
            if (DisplayObject* unused = findNode(name))
                unused->setVisible(false);

    if (DisplayObject* witch = find("DialogWitch"))
        witch->setY(witch->y() + WITCH_DROP);

    Sprite* place = &sprite("ContainerItems");
    if (DimensionManager::isPortrait())
        _list = make<List>(place, std::move(rows), List::VERTICAL);
    else
        _list = make<TileList>(place, TILES, TILES, std::move(rows), TILE_GAP);
    _list->setUseTouchScroll(true);
    _list->on(UIControlEvent::SCROLL_COMPLETE, this, [this] { _dots.select(_list->pageIndex()); });
    _dots = PageDots(findNode("ContainerDots"));
}

/// A column's rows are spread over its height, so that none of the next page shows.
void CraftListDialog::layOut() {
    // With a list 500 high and rows of 120, four fit, and the gap becomes 500 / 4 − 120 = 5, so a
    // page fills the height exactly. If not even one fits, the gap is left alone, which also
    // avoids a division by zero.
    if (const double rows = std::floor(_list->height() / _list->itemHeight());
        rows > 0 && _list->direction() == List::VERTICAL)
        _list->setVgap(_list->height() / rows - _list->itemHeight());
    // Follows the gap, so that the pages counted for the dots are those of the final spacing.
    _list->updateDataProvider();
    _dots.show(_list->pageCount(), _list->pageIndex());
}

void CraftListDialog::turnToPage(int page) {
    _list->stepTo(page);
    // Takes the page from the list and not from the argument, so the dots agree with it even if it
    // stopped elsewhere.
    _dots.select(_list->pageIndex());
}

} // namespace game
