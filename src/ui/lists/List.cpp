#include "ui/lists/List.h"

#include "core/log/Log.h"
#include "engine/display/Quad.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Value.h"
#include "engine/input/Input.h"
#include "engine/input/TouchEvent.h"
#include "engine/tween/Scheduler.h"
#include "ui/view/GUIHelper.h"

#include <algorithm>

namespace game {

namespace {

/// While the last page has fewer rows built than this, a step back builds two pages: it may show a piece of both.
constexpr int FULL_LAST_PAGE = 8;

} // namespace

List::List(DisplayObject* host, RendererFactory itemRenderer, Direction direction)
    : BaseList(host, std::move(itemRenderer)), _direction(direction), _touchArea(make<Quad>(1, 1, 0, 0)),
      _window(make<Sprite>()), _scrollPane(make<Sprite>()) {}

List::~List() = default;

void List::initialize() {
    setTouchArea(0, 0, width(), height());
    setMaskMargin();
    _window->add(_scrollPane);
    getParent()->add(_touchArea);
    getParent()->add(_window);
    getParent()->on(TouchEvent::TOUCH, this, &List::onTouch);
    BaseList::initialize();
}

void List::destroy() {
    BaseList::destroy();
    offAll();
    if (getParent())
        getParent()->off(TouchEvent::TOUCH, this, &List::onTouch);
    dropPages();
    _window->dispose();
    forgetContainer();
}

// The window

void List::invalidateSize() {
    Rect clip = _window->clip().value_or(Rect());
    clip.width = width() - hgap();
    clip.height = height() - vgap();
    _window->setClip(clip);
    setTouchArea(_touchArea->x(), _touchArea->y(), clip.width, clip.height);
}

void List::invalidateMovement() {
    _window->setPosition(x(), y());
}

void List::setMaskMargin(int left, int extraWidth, int top, int extraHeight) {
    _window->setClip(Rect{double(left), double(top), width() + extraWidth, height() + extraHeight});
}

void List::setTouchArea(double x, double y, double width, double height) {
    moveTouchArea(x, y);
    _touchArea->setScaleX(std::max(0.0, width));
    _touchArea->setScaleY(std::max(0.0, height));
}

void List::setUseTouchScroll(bool use) {
    _useTouchScroll = use;
    const Scrolling along = _direction == HORIZONTAL ? Scrolling::Horizontal : Scrolling::Vertical;
    getParent()->setScrolling(use ? along : Scrolling::None);
}

void List::moveTouchArea(double x, double y) {
    _touchArea->setPosition(x, y);
}

// Pages

void List::updateDataProvider() {
    if (ended() || !takeChange())
        return;
    dropPages();
    logProvider();
    makePages();
    build(0);
    GUIHelper::ignoreDoubleTap(*_scrollPane);
}

void List::refreshDataProvider(bool force) {
    if (takeChange())
        GUIHelper::ignoreDoubleTap(*_scrollPane);
    else if (!force)
        return;
    for (Container* page : _pages) {
        // Pages that are built later must show the new items too.
        page->refreshItems(dataProvider());
        for (IItemRenderer* row : page->rows<IItemRenderer>())
            if (row->index() < std::ssize(dataProvider()))
                row->setData(dataProvider()[row->index()]);
    }
}

void List::logProvider() const {
    Log::add(std::string(LOG_CH) + "::updateDataProvider - _dataProvider-= ", dataProvider().size(), "items");
}

void List::dropPages() {
    scheduler().removeTweens(_scrollPane);
    _scrollPane->setPosition(0, 0);
    _scrollPosition = 0;
    _pageIndex = 0;
    _isScrolling = false;
    for (Container* page : std::exchange(_pages, {}))
        page->dispose();
}

void List::makePages() {
    _maxVisibleItems = rowsPerPage();
    const Point size = pageSize();
    _scrollSize = along(size.x, size.y);
    for (int index = 0; index < std::ssize(dataProvider()); ++index) {
        const int slot = index % _maxVisibleItems;
        if (slot == 0) {
            const auto page = make<Container>(_scrollPane, size.x, size.y);
            const double origin = pageCount() * _scrollSize;
            page->move(along(origin, 0), along(0, origin));
            page->setName("page_" + std::to_string(pageCount() + 1));
            _pages.push_back(page);
        }
        const Point place = placeOfSlot(slot);
        _pages.back()->addItem({dataProvider()[index], toInt32(place.x), toInt32(place.y), index});
    }
}

double List::rowStep() const {
    return along(itemWidth() + hgap(), itemHeight() + vgap());
}

int List::rowsPerPage() const {
    return std::max(1, toInt32(along(width(), height()) / rowStep()));
}

Point List::pageSize() const {
    const double length = rowStep() * _maxVisibleItems;
    return {along(length, width()), along(height(), length)};
}

Point List::placeOfSlot(int slot) const {
    return Point{along(1, 0), along(0, 1)} * (rowStep() * slot);
}

Point List::positionOf(const Container::Descriptor& item, const IItemRenderer&) const {
    return {double(item.x), double(item.y)};
}

void List::build(int index) {
    Container* page = getPageFromIndex(index);
    if (!page || page->childCount() > 0 || !hasItemRenderer())
        return;
    page->buildItems([this](const Container::Descriptor& item) {
        const Ref<DisplayObject> view = makeRow();
        auto& row = dynamic_cast<IItemRenderer&>(*view);
        view->setPosition(positionOf(item, row));
        row.setItemIndex(item.index);
        row.setData(item.data);
        return view;
    });
}

bool List::isShort(int page) const {
    return _pages[page]->itemsCount() < _maxVisibleItems;
}

Container* List::getPageFromIndex(int index) const {
    return index >= 0 && index < pageCount() ? _pages[index].get() : nullptr;
}

int List::getPageIndex(const std::function<bool(const std::any&)>& wanted) const {
    for (int index = 0; index < pageCount(); ++index)
        if (std::ranges::any_of(_pages[index]->items(), wanted, &Container::Descriptor::data))
            return index;
    return -1;
}

// Steps

void List::scrollNext(bool immediate) {
    if (_pages.empty() || _isScrolling)
        return;
    prepareStep(1);
    _scrollPosition = calcNextScroll();
    slide(immediate ? 0 : scrollDuration);
}

void List::scrollPrev() {
    if (_pages.empty() || _isScrolling)
        return;
    const Container& pageLeft = *currentPage();
    prepareStep(-1);
    _scrollPosition = calcPrevScroll(pageLeft);
    slide(scrollDuration);
}

void List::stepTo(int page) {
    for (int step = _pageIndex; step < page && canScrollNext(); ++step)
        scrollNext(true);
}

void List::prepareStep(int by) {
    const int left = _pageIndex;
    if (!getPageFromIndex(left + by))
        return;
    _pageIndex += by;
    if (by < 0 && _pages.back()->childCount() < FULL_LAST_PAGE)
        build(_pageIndex - 1);
    build(_pageIndex);

    _pages[left]->canClear = by < 0;
    if (by > 0 && left > 0 && !isShort(_pageIndex))
        _pages[left - 1]->canClear = true;
}

double List::calcNextScroll() const {
    return alignedToEnd(_scrollPosition - _scrollSize, gapAtEnd());
}

double List::calcPrevScroll(const Container& pageLeft) const {
    const int emptySlots = _maxVisibleItems - pageLeft.itemsCount();
    return std::min(0.0, _scrollPosition + _scrollSize - toInt32(emptySlots * rowStep()));
}

double List::gapAtEnd() const {
    return isShort(_pageIndex) ? 0 : along(hgap(), vgap());
}

double List::alignedToEnd(double position, double gap) const {
    const Rect pane = _scrollPane->bounds();
    const double extent = along(pane.width, pane.height);
    return extent < std::abs(position) + _scrollSize ? -(extent + gap - _scrollSize) : position;
}

// Jumps

void List::scrollToPage(int index, bool immediate) {
    if (!getPageFromIndex(index) || index == _pageIndex || _isScrolling)
        return;
    prepareJump(index);
    slide(immediate ? 0 : scrollDuration / 2);
}

void List::scrollToStart() {
    scrollToPage(0, false);
}

void List::scrollToEnd() {
    if (!canScrollNext() || _isScrolling)
        return;
    Container& pageLeft = *currentPage();
    prepareJump(pageCount() - 1);
    pageLeft.canClear = false;
    _scrollPosition = alignedToEnd(_scrollPosition, gapAtEnd());
    slide(scrollDuration / 2);
}

void List::prepareJump(int page) {
    const int left = std::exchange(_pageIndex, page);
    build(page);
    if (isShort(page) && page > 1)
        build(page - 1);
    _pages[left]->canClear = true;
    _scrollPosition = -along(_pages[page]->x(), _pages[page]->y());
}

// Moving

void List::slide(double seconds) {
    const Ref<List> held = this;
    const char* axis = _direction == HORIZONTAL ? "x" : "y";
    _isScrolling = true;
    GUIHelper::ignoreDoubleTap(*_scrollPane);
    if (seconds > 0)
        tween(_scrollPane, seconds, "easeOut")
            ->to(axis, _scrollPosition)
            ->onDone([this] { finishStep(); })
            ->owner(this);
    else
        _scrollPane->setProp(axis, _scrollPosition);
    raise(UIControlEvent::SCROLL_START);
    if (seconds <= 0)
        finishStep();
}

void List::finishStep() {
    _isScrolling = false;
    for (Container* page : _pages)
        if (std::exchange(page->canClear, false))
            page->removeAll(true);
    raise(UIControlEvent::SCROLL_COMPLETE);
}

/// Each finger for itself: one may rest on the list while another taps.
void List::onTouch(TouchEvent& event) {
    if (!_useTouchScroll)
        return;
    for (const Touch* finger : event.touches(getParent())) {
        if (finger->phase == TouchPhase::Began) {
            _pressedAt[finger->id] = pos(*finger, getParent());
            _hasSwiped = false;
        } else if (finger->phase == TouchPhase::Moved) {
            follow(*finger);
        }
    }
}

void List::follow(const Touch& finger) {
    const Point way = pos(finger, getParent()) - _pressedAt[finger.id];
    // Until it loses the row. The wheel never has one.
    const bool holdsRow = finger.isOn(_scrollPane) && finger.target != _scrollPane && finger.isOn(finger.target);
    if (way.length() >= TOUCH_SCROLL_THRESHOLD && holdsRow)
        GUIHelper::ignoreDoubleTap(*_scrollPane); // what swipes presses no row, also where there is no page to turn
    if (_isScrolling)
        return;

    // A finger flicks. A mouse glides in small steps, so for it the whole way since the press counts, once.
    const Point swipe = finger.id == Input::MOUSE && !_hasSwiped ? way : movement(finger, getParent());
    const double length = along(swipe.x, swipe.y);
    if (std::abs(length) < touchScrollThreshold)
        return;
    _hasSwiped = true;
    if (length < 0 && canScrollNext())
        scrollNext();
    else if (length > 0 && canScrollPrev())
        scrollPrev();
}

} // namespace game
