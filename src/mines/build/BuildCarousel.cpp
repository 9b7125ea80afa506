#include "mines/build/BuildCarousel.h"

#include "assets/TesselAssets.h"
#include "core/screen/DimensionManager.h"
#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "mines/build/BuildCraftController.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

constexpr std::string_view NEVER_SHOWN[] = {"Well", "Lake2", "Treehouse"};
constexpr double DOT_SCALE = 0.5;
constexpr double DOT_PITCH = 1.2;
constexpr int MOUSE = 0;

DisplayObject& partOf(Sprite& panel, const std::string& name) {
    DisplayObject* part = panel.find(name);
    if (!part || !part->asSprite())
        throw Error(concat("the carousel has no ", name));
    return *part;
}

} // namespace

std::vector<Value> BuildCarousel::buildings() {
    const auto levelOf = [](const Value& entry) { return entry["level"].toInt(); };
    std::vector<Value> entries = BuildCraftController::getProvider();
    std::erase_if(entries,
                  [](const Value& entry) { return std::ranges::count(NEVER_SHOWN, entry["name"].asText()) > 0; });
    std::ranges::stable_sort(entries, {}, levelOf);
    return entries;
}

int BuildCarousel::pageOf(int index, int count) {
    int page = 0;
    for (int end = 0; page < PAGES - 1; ++page) {
        end += count / PAGES + (page < count % PAGES ? 1 : 0);
        if (index < end)
            break;
    }
    return page;
}

BuildCarousel::BuildCarousel(Sprite& panel, std::function<void(const Value&)> onArrive)
    : _panel(&panel), _onArrive(std::move(onArrive)), _isRow(DimensionManager::isPortrait()) {}

void BuildCarousel::made() {
    Sprite& place = *partOf(*_panel, "ContainerItems").asSprite();
    const Rect room = place.boundsIn(&place);
    _area->setClip(room);
    _area->add(TesselAssets::createQuadRect(room.width, room.height, 0, 0));
    _area->add(_strip);
    _area->on(TouchEvent::TOUCH, this, &BuildCarousel::onTouch);
    _area->setScrolling(_isRow ? Scrolling::Horizontal : Scrolling::Vertical);
    place.add(_area);
    addCells();
    addDots();
    _strip->setPosition(along(offsetOf(_current)));
    showPage();
}

void BuildCarousel::addCells() {
    constexpr double CELL_PITCH = 1.03; ///< of a cell's width
    for (const Value& entry : buildings()) {
        const auto cell = make<BuildMobItemRenderer>();
        _itemWidth = cell->width() * CELL_PITCH;
        cell->init(entry);
        cell->setPosition(along(_itemWidth * std::ssize(_cells)));
        _strip->add(_cells.emplace_back(cell));
    }
}

void BuildCarousel::addDots() {
    for (int page = 1; page <= PAGES; ++page)
        partOf(*_panel, concat("PagePanelFriends", page)).setVisible(false);
    Sprite& place = *partOf(*_panel, "ContainerDots").asSprite();
    const Rect mark = partOf(*_panel, "PagePanelFriends1").boundsIn(&place);
    const double room = place.height();

    for (int page = 0; page < PAGES; ++page) {
        const Ref<DisplayObject> unlit = TesselAssets::instance().getImage("PageActive1");
        const Ref<DisplayObject> lit = _litDots.emplace_back(TesselAssets::instance().getImage("PageActive"));
        const double side = lit->width() * DOT_SCALE;
        const int pitch = toInt32(side * DOT_PITCH);
        const Point first =
            _isRow ? Point{mark.x - side, mark.y} : Point{mark.x, (room - side - pitch * (PAGES - 1)) / 2};
        for (const Ref<DisplayObject>& dot : {unlit, lit}) {
            dot->setScale(DOT_SCALE);
            dot->setPosition(first + along(pitch * page));
            place.add(dot);
        }
    }
}

// Moving

void BuildCarousel::jumpTo(const Value& buildingId) {
    for (int index = 0; index < std::ssize(_cells); ++index)
        if (_cells[index]->data()["id"].looseEquals(buildingId)) {
            _strip->setPosition(along(offsetOf(index)));
            return arrive(index);
        }
}

void BuildCarousel::onTouch(TouchEvent& event) {
    const Touch* touch = event.touch(_area);
    const bool isTap = _tap.follow(touch);
    if (!touch)
        return;
    if (touch->phase == TouchPhase::Began) {
        _hasSwiped = false;
        _mouseWay = 0;
    } else if (touch->phase == TouchPhase::Moved) {
        if (const double way = swipeOf(*touch); std::abs(way) >= SWIPE) {
            _hasSwiped = true;
            _mouseWay = 0;
            moveTo(_current + (way < 0 ? 1 : -1));
        }
    } else if (isTap && !_hasSwiped) {
        for (int index = 0; index < std::ssize(_cells); ++index)
            if (touch->isOn(_cells[index]))
                moveTo(index);
    }
}

/// A finger flicks. A mouse moves in small steps, so its whole way counts, once.
double BuildCarousel::swipeOf(const Touch& touch) {
    const double step = _isRow ? touch.x - touch.prevX : touch.y - touch.prevY;
    return touch.id == MOUSE && !_hasSwiped ? _mouseWay += step : step;
}

void BuildCarousel::moveTo(int index) {
    if (_isScrolling || index == _current || index < 0 || index >= std::ssize(_cells))
        return;
    _isScrolling = true;
    _cells[_current]->selectBuild(false);
    tween(_strip, MOVE_SECONDS, "easeOut")
        ->to(_isRow ? "x" : "y", offsetOf(index))
        ->onDone([this, index] { arrive(index); })
        ->owner(this);
}

void BuildCarousel::arrive(int index) {
    _isScrolling = false;
    _current = index;
    _cells[index]->selectBuild(true);
    showPage();
    _onArrive(_cells[index]->data());
}

void BuildCarousel::showPage() {
    const int current = _cells.empty() ? 0 : pageOf(_current, std::ssize(_cells));
    for (int page = 0; page < PAGES; ++page)
        _litDots[page]->setVisible(page == current);
}

} // namespace game
