/*
 * Makes the home and the world's locations, starts their loading, and counts their ready events
 * until the last one sets off the callback. Only then are their layouts and sizes combined into
 * the area to scroll over. Each entry holds one object twice, as a location to ask and as a sprite
 * to own and listen to, so the plain pointer lasts as long as the reference beside it.
 */
#include "maps/first/MapLocations.h"

#include "core/log/Log.h"
#include "maps/first/scenery/MapLocation.h"
#include "player/User.h"

#include <algorithm>

namespace game {
namespace {

/// The art of this location runs on below its picture.
constexpr int DEEP_LOCATION = 8;
constexpr double DEEP_LOCATION_EXTRA = 120;

/// The first that reaches furthest by `measure`. The last location lies apart, and never counts.
const IMapLocation* furthest(const std::vector<const IMapLocation*>& locations, double (*measure)(const Value&)) {
    const IMapLocation* pick = nullptr;
    for (const IMapLocation* location : locations) {
        const Value layout = location->configLoc();
        // The first location with a layout is taken without a look at its id, so there is
        // something to compare with. On a tie the earlier one stays.
        if (!layout.isNone() && (!pick || (location->id() <= LocationList::MAX_MOBILE_LOCATION &&
                                           measure(layout) > measure(pick->configLoc()))))
            pick = location;
    }
    return pick;
}

double leftEdge(const Value& layout) {
    return layout["m"]["tx"].toNumber();
}

double lowerEdge(const Value& layout) {
    return layout["m"]["ty"].toNumber() + layout["height"].toNumber();
}

} // namespace

MapLocations::MapLocations(MapScene& scene, std::function<void()> onAllReady)
    : _scene(scene), _onAllReady(std::move(onAllReady)) {}

void MapLocations::dispose() {
    // The list is emptied before the first sprite goes, so a call back into this object meanwhile
    // finds no half-disposed entries.
    for (const Entry& entry : std::exchange(_entries, {}))
        entry.sprite->dispose();
    Object::dispose();
}

void MapLocations::load() {
    if (const Value entry = LocationList::homelocation(); !entry.isNone() && mapParts().homeLocation) {
        _scene.home = mapParts().homeLocation(entry);
        append(*_scene.home.get(), *_scene.home.sprite());
    }
    // An index, and included: if levelOfLocation gives 4 and the other two are larger, indexes 0
    // to 5 make the locations with ids 1 to 6. A maxLocation of 0 gives -1, and none is made.
    const int last = std::min({LocationList::levelOfLocation(player().level()) + 1, LocationList::MAX_MOBILE_LOCATION,
                               LocationList::maxLocation() - 1});
    for (int index = 0; index <= last; ++index) {
        const auto location = make<MapLocation>(index + 1, LocationList::locations()[index], _scene);
        append(*location, *location);
    }
    // A loop of its own, because a location may be ready at once. Loaded while the list still
    // grew, the first would count as 1 of 1 and set off the callback too early.
    for (const Entry& entry : _entries)
        entry.location->load();
    // With no entries no ready event would come, and the callback would be left out.
    if (_entries.empty())
        _onAllReady();
}

void MapLocations::append(IMapLocation& location, Sprite& sprite) {
    _entries.push_back({&location, &sprite});
    sprite.on(IMapLocation::LOCATION_READY, this, &MapLocations::onLocationReady);
}

void MapLocations::onLocationReady() {
    // The count goes up inside this call, so the line can't be dropped as mere logging.
    Log::i("[Map]", "Locations Ready", ++_locationsCount, "Of", _entries.size());
    if (_locationsCount == _entries.size())
        _onAllReady();
}

double MapLocations::percent() const {
    double sum = 0;
    for (const Entry& entry : _entries)
        sum += entry.location->percent();
    // Four entries at 1, 1, 0.5 and 0 give 0.625. The test for an empty list avoids dividing by
    // zero.
    return _entries.empty() ? 0 : sum / double(_entries.size());
}

void MapLocations::show() {
    for (const Entry& entry : _entries) {
        entry.location->show();
        _scene.locationsLayer->add(entry.sprite);
    }
}

IMapLocation* MapLocations::getLocation(int id) const {
    const auto found = std::ranges::find(_entries, id, [](const Entry& entry) { return entry.location->id(); });
    return found == _entries.end() ? nullptr : found->location;
}

MapLocation* MapLocations::getMapLocationBylevel(int level) const {
    for (const Entry& entry : _entries)
        if (auto* location = dynamic_cast<MapLocation*>(entry.location); location && location->holds(level))
            return location;
    return nullptr;
}

Rect MapLocations::extent() const {
    // The left edge starts at a real sprite and may end up positive, but the top starts at 0 and
    // can only go up: sprites at (40, 30) and (25, 50) give (25, 0).
    Point leftTop{_entries.empty() ? 0 : _entries.front().sprite->x(), 0};
    std::vector<const IMapLocation*> world;
    for (const Entry& entry : _entries) {
        leftTop = {std::min(leftTop.x, entry.sprite->x()), std::min(leftTop.y, entry.sprite->y())};
        // The home counts for the left and upper edges above, but not for the right and lower
        // ones.
        if (entry.location != _scene.home.get())
            world.push_back(entry.location);
    }

    Point rightBottom;
    if (const IMapLocation* right = furthest(world, leftEdge))
        rightBottom.x = MapPoints::originOf(right->configLoc()).x + right->originalWidth() * MapPoints::scaleCoef();
    else
        Log::w("[Map]", "Map mSize - no rightLoc!!!");
    // The extra is added after scaling: an origin of 900, a height of 400 and a scaleCoef of 1.5
    // give 1500, and 1620 for the deep location.
    if (const IMapLocation* bottom = furthest(world, lowerEdge))
        rightBottom.y = MapPoints::originOf(bottom->configLoc()).y + bottom->originalHeight() * MapPoints::scaleCoef() +
                        (bottom->id() == DEEP_LOCATION ? DEEP_LOCATION_EXTRA : 0);
    else
        Log::w("[Map]", "Map mSize - no bottomLoc!!!");
    return {leftTop.x, leftTop.y, rightBottom.x - leftTop.x, rightBottom.y - leftTop.y};
}

} // namespace game
