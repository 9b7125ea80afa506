#include "widgets/shop/PageDots.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "engine/formats/Numbers.h"

namespace game {
namespace {

constexpr double PITCH = 1.5; ///< of a dot's width

} // namespace

PageDots::PageDots(DisplayObject* place) : _place(place ? place->asSprite() : nullptr) {
    if (!_place) {
        Log::e("[PageDots]", "No ContainerDots");
        return;
    }
    const Rect own = _place->boundsIn(_place);
    _room = {own.width, own.height};
}

void PageDots::show(int pages, int current) {
    if (!_place)
        return;
    _lit.clear();
    while (_place->count() > 1)
        _place->removeAt(1, true);
    if (pages < 2)
        return;

    const bool isColumn = _room.y > _room.x;
    for (int page = 0; page < pages; ++page) {
        const Ref<DisplayObject> unlit = TesselAssets::instance().getImage("PageActive1");
        const Ref<DisplayObject> lit = _lit.emplace_back(TesselAssets::instance().getImage("PageActive"));
        const double side = unlit->width();
        const int pitch = toInt32(side * PITCH);
        const double first = ((isColumn ? _room.y : _room.x) - side - pitch * (pages - 1)) / 2;
        const double way = first + pitch * page;
        for (const Ref<DisplayObject>& dot : {unlit, lit}) {
            dot->setPosition(isColumn ? 0 : way, isColumn ? way : 0);
            _place->add(dot);
        }
    }
    select(current);
}

void PageDots::select(int current) {
    for (int page = 0; page < std::ssize(_lit); ++page)
        _lit[page]->setVisible(page == current);
}

} // namespace game
