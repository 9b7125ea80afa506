#pragma once

#include "ui/lists/BaseList.h"
#include "ui/lists/Container.h"

#include <map>

namespace eng {
class Quad;
class TouchEvent;
struct Touch;
} // namespace eng

namespace game {

/// Shows items in a layout's container, one whole page at a time: as many rows as fit, and at least one. Only the pages
/// in sight and their neighbours have rows. Each step or jump raises SCROLL_START and SCROLL_COMPLETE. A swipe presses
/// no row, and neither does the second half of a double tap whose first half has changed or moved them.
///
///     _list = make<List>(node, rowsOf<MailItem>(assets()), List::VERTICAL);
///     _list->setUseTouchScroll(true);
///     _list->setDataProvider(letters);
///     _list->updateDataProvider();
class List : public BaseList {
public:
    static constexpr const char* LOG_CH = "[List]";

    enum Direction { VERTICAL = 1, HORIZONTAL = 2 };

    List(DisplayObject* host, RendererFactory itemRenderer, Direction direction = HORIZONTAL);
    ~List() override;

    void updateDataProvider() override;
    void refreshDataProvider(bool force = false) override;

    // The window and the area that takes swipes. Both begin as the host; setSize() makes them one gap smaller than the
    // size given, and move() moves the window only.
    void setMaskMargin(int left = 0, int extraWidth = 0, int top = 0, int extraHeight = 0);
    void setTouchArea(double x, double y, double width, double height);
    void moveTouchArea(double x, double y);
    bool useTouchScroll() const { return _useTouchScroll; } ///< nothing here calls it
    void setUseTouchScroll(bool use);

    // Turning pages; ignored while one is turning. A step onto a short last page keeps the end of the page before in
    // sight, a jump does not.
    void scrollNext(bool immediate = false);
    void scrollPrev();
    /// At once, and as that many swipes would: for a player who is to find the list where it was.
    void stepTo(int page);
    void scrollToPage(int index, bool immediate = true); ///< nothing here calls it
    void scrollToStart();                                ///< nothing here calls it
    void scrollToEnd();                                  ///< nothing here calls it
    bool isScrolling() const { return _isScrolling; }
    bool canScrollPrev() const { return _pageIndex > 0; }
    bool canScrollNext() const { return _pageIndex < pageCount() - 1; }

    // The pages, counted from 0.
    int pageCount() const { return static_cast<int>(_pages.size()); }
    int pageIndex() const { return _pageIndex; }
    Container* currentPage() const { return getPageFromIndex(_pageIndex); }
    /// None when there is no such page.
    Container* getPageFromIndex(int index) const;
    /// The first page with an item that is `wanted`; −1 when there is none.
    int getPageIndex(const std::function<bool(const std::any&)>& wanted) const; ///< nothing here calls it
    Direction direction() const { return _direction; }

protected:
    void initialize() override;
    void destroy() override;
    void invalidateSize() override;
    void invalidateMovement() override;

    // What a grid does otherwise.
    virtual void logProvider() const;
    virtual int rowsPerPage() const;
    virtual Point pageSize() const;
    /// The `x` and `y` of the descriptor for that place of a page, and where its row then lies.
    virtual Point placeOfSlot(int slot) const;
    virtual Point positionOf(const Container::Descriptor& item, const IItemRenderer& row) const;
    /// Where the pane goes in a step.
    virtual double calcNextScroll() const;
    virtual double calcPrevScroll(const Container& pageLeft) const;

    /// The one of the two that lies in the list's direction.
    double along(double x, double y) const { return _direction == HORIZONTAL ? x : y; }
    double scrollPosition() const { return _scrollPosition; }
    double scrollSize() const { return _scrollSize; }
    /// That position, or a nearer one when the rows and `gap` would end before a whole page is shown.
    double alignedToEnd(double position, double gap = 0) const;

private:
    double rowStep() const;
    void dropPages();
    void makePages();
    void build(int page);
    bool isShort(int page) const;
    /// That the pane lacks behind its last row; a full last page stands like the others with it.
    double gapAtEnd() const;
    void prepareStep(int by);
    void prepareJump(int page);
    void slide(double seconds);
    void finishStep();
    void onTouch(TouchEvent& event);
    void follow(const Touch& finger);

    Direction _direction;
    Ref<Quad> _touchArea;
    Ref<Sprite> _window;
    Ref<Sprite> _scrollPane;
    std::vector<Ref<Container>> _pages;
    int _maxVisibleItems = 0; ///< rows of a page
    int _pageIndex = 0;
    double _scrollSize = 0;          ///< of one step
    double _scrollPosition = 0;      ///< that the last step aimed at; further pages lie below 0
    std::map<int, Point> _pressedAt; ///< by each finger
    bool _hasSwiped = false;         ///< since the last touch began
    bool _isScrolling = false;
    bool _useTouchScroll = false;
};

} // namespace game
