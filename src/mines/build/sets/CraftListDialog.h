#pragma once

#include "ui/lists/List.h"
#include "widgets/dialog/KitDialog.h"
#include "widgets/shop/PageDots.h"

namespace game {

/// What the craft window and the window of a set share: the booster shop's layout, with one paged list and its dots.
class CraftListDialog : public KitDialog {
public:
    CraftListDialog() : KitDialog({.pack = DialogPacks::SHOPS, .node = oriented("PopupShopCraft")}) {}

protected:
    /// Hides the shop's own nodes and those that are named, and makes the list.
    void initList(RendererFactory rows, std::initializer_list<const char*> unusedNodes);
    /// From the first page.
    template <class Item>
    void showItems(const std::vector<Item>& items) {
        _list->setDataProvider(items);
        layOut();
    }
    /// By steps, as a player gets there.
    void turnToPage(int page);

    Ref<List> _list;

private:
    void layOut();

    PageDots _dots;
};

} // namespace game
