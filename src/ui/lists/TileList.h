#pragma once

#include "ui/lists/List.h"

namespace game {

/// A list whose pages are grids of a fixed size, filled row by row.
class TileList final : public List {
public:
    TileList(DisplayObject* host, int cols, int rows, RendererFactory itemRenderer, double gap = 0,
             Direction direction = HORIZONTAL);

    /// For the dialogs in which friends are picked: sets the vertical gap so that four rows fill that height, or two in
    /// landscape.
    void spreadRowsOver(double height);

    /// False shows a short last page from its own beginning, with empty cells; ask canScrollNext() before a step then.
    bool useGaps = true;

protected:
    void logProvider() const override;
    int rowsPerPage() const override { return _cols * _rows; }
    Point pageSize() const override;
    Point placeOfSlot(int slot) const override;
    Point positionOf(const Container::Descriptor& item, const IItemRenderer& row) const override;
    double calcNextScroll() const override;
    double calcPrevScroll(const Container& pageLeft) const override;

private:
    int _cols;
    int _rows;
};

} // namespace game
