#include "maps/first/scenery/MapPortal.h"

#include "engine/display/Quad.h"
#include "engine/time/Clock.h"
#include "maps/first/scenery/AnimPortal.h"
#include "state/SharedManager.h"
#include "widgets/map/FirstMapFace.h"

namespace game {
namespace {

constexpr Point HIT_SIZE{160, 220};
constexpr double OPEN_DELAY_MS = 100;

} // namespace

MapPortal::MapPortal(DisplayObject& anchor, AssetStores* assets, Point offset, bool isMirrored)
    : _anchor(&anchor), _gate(make<AnimPortal>(assets)), _portalQuad(make<Quad>(HIT_SIZE.x, HIT_SIZE.y, 0, 0)) {
    setName("portal");
    const double side = isMirrored ? -1 : 1;
    _gate->setScaleX(side);
    _gate->setPosition(_gate->width() + side * offset.x, _gate->height() + offset.y);
}

void MapPortal::made() {
    Sprite& location = *_anchor->parent();
    setPosition(_anchor->position());
    _anchor->setPosition(0, 0);
    location.add(this);
    add(_anchor);
    add(_gate);

    _portalQuad->setName("portalQuad");
    _portalQuad->centerPivot();
    _portalQuad->setPosition(position() + _gate->position());
    _portalQuad->on(TouchEvent::TOUCH, this, &MapPortal::onTouch);
    location.add(_portalQuad);
}

void MapPortal::onTouch(TouchEvent& event) {
    if (FirstMapFace* map = FirstMapFace::current(); map && map->mapIsMoved()) {
        _tap = {};
        return map->setMapIsMoved(false);
    }
    const Touch* touch = event.touch(_portalQuad);
    // No owner: the way is open once it was tapped.
    if (_tap.follow(touch || !point ? touch : event.touch(point.get())))
        after(OPEN_DELAY_MS, [from = screenState().screen] { open(from); });
}

void MapPortal::open(int fromScreen) {
    // A double tap would find Mirel's map stored, and lead straight back.
    if (screenState().screen != fromScreen)
        return;
    const int lastMap = SharedManager::getSetting(SharedManager::KEY_COOKIES, SharedManager::KEY_MAP).toInt();
    Display::switchScreen(lastMap == MIRELWORLD_SCREEN ? MAIN_SCREEN : MIRELWORLD_SCREEN);
}

} // namespace game
