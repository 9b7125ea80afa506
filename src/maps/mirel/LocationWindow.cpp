#include "maps/mirel/LocationWindow.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/util/Texts.h"
#include "engine/base/RunState.h"
#include "engine/display/Image.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"

#include <cmath>

namespace game {
namespace {

constexpr double EDGE_MARGIN = 10; ///< screen pixels
constexpr int UP = 1, DOWN = -1;
constexpr Color GROUND_COLOR = 0x6FC054; ///< at the edges of most pictures

struct Art {
    double locationWidth = 1200;
};

Value entryOf(const AssetStores& assets, int location) {
    return assets.getObject("MW_Config")[LocationWindow::backgroundName(location)];
}

double scaled(const Value& length) {
    return length.toNumber() * TesselAssets::getConstructorArtScale();
}

} // namespace

std::string LocationWindow::backgroundName(int location) {
    return concat("MW_Location", location, "Bg");
}

double LocationWindow::locationWidth() {
    return runState<Art>().locationWidth;
}

LocationWindow::LocationWindow(AssetManagerZip& assets, int openCount)
    : _assets(&assets), _openCount(openCount), _low(std::max(1, openCount - MAX_LOCATIONS + 1)), _high(openCount) {
    setName("backgrounds");
}

LocationWindow::~LocationWindow() = default;

LocationWindow::Locations LocationWindow::firstLocations() const {
    Locations locations;
    for (int location = _low; location <= _openCount + 1; ++location)
        locations.push_back(location);
    return locations;
}

std::optional<LocationWindow::Place> LocationWindow::placeOf(int location) const {
    const Value entry = entryOf(*_assets, location);
    if (!entry.isObject())
        return std::nullopt;
    return Place{scaled(entry["y"]), scaled(entry["y"]) + scaled(entry["height"])};
}

// Sliding

LocationWindow::Locations LocationWindow::slideTo(double mapY, double mapScale) {
    const int wanted = locationAt(mapY, mapScale);
    const int halfSpan = std::max(_high - _low, 1) / 2;
    Locations entered;
    if (wanted > _high)
        for (const int goal = std::min(_openCount, wanted + halfSpan); _high < goal;)
            entered.push_back(slide(UP));
    else if (wanted < _low)
        for (const int goal = std::max(1, wanted - halfSpan); _low > goal;)
            entered.push_back(slide(DOWN));
    std::erase_if(entered, [this](int location) { return location < _low || location > _high; });
    return entered;
}

LocationWindow::Locations LocationWindow::slideAtEdge(double mapY, double mapScale) {
    const std::optional<Place> below = placeOf(std::max(_low - 1, 1));
    const std::optional<Place> highest = placeOf(_high);
    if (isFetching() || !below || !highest)
        return {};
    if (_low > 1 && mapY - stage().height() - EDGE_MARGIN <= -below->top * mapScale)
        return {slide(DOWN)};
    if (_high < _openCount && toInt32(std::abs(highest->top * mapScale)) - EDGE_MARGIN <= mapY)
        return {slide(UP)};
    return {};
}

/// The one at the top of the screen; above all open ones, the next.
int LocationWindow::locationAt(double mapY, double mapScale) const {
    int location = 1;
    for (; location <= _openCount; ++location)
        if (const std::optional<Place> place = placeOf(location); place && place->top * mapScale - EDGE_MARGIN <= -mapY)
            break;
    return location;
}

/// Returns the location that came in.
int LocationWindow::slide(int step) {
    release(step == UP ? _low : _high);
    _low += step;
    _high += step;
    return step == UP ? _high : _low;
}

// The pictures

LocationWindow::Locations LocationWindow::placeLoaded(const Locations& locations) {
    Locations loaded, absent;
    for (const int location : locations)
        (_assets->getTexture(backgroundName(location)) ? loaded : absent).push_back(location);
    placeAll(loaded);
    return absent;
}

void LocationWindow::fetch(const Locations& locations, std::function<void()> onPlaced) {
    ++_fetches;
    for (const int location : locations)
        layGround(location);
    flatten();
    const auto onProgress = [this, locations, onPlaced = std::move(onPlaced)](double ratio) {
        if (ratio < 1)
            return;
        // A jump may have moved the window on meanwhile.
        for (const int location : locations)
            location<_low || location> _high ? release(location) : place(location);
        flatten();
        --_fetches;
        onPlaced();
    };
    const auto load = [this, locations, onProgress] {
        for (const int location : locations)
            _assets->enqueue(TesselAssets::packPath(backgroundName(location)));
        _assets->loadQueue(onProgress, this);
    };
    after(0, load, this);
}

void LocationWindow::placeAll(const Locations& locations) {
    for (const int location : locations)
        place(location);
    flatten();
}

void LocationWindow::place(int location) {
    const std::string name = backgroundName(location);
    const Ref<Texture> texture = _assets->getTexture(name);
    const Value entry = entryOf(*_assets, location);
    if (!texture || !entry.isObject()) {
        _missing = location;
        return Log::w("[MirelWorldMap]", "::addBgTexture - texture [" + name + "] not found");
    }
    remove(find(name), true);
    const auto picture = make<Image>(texture);
    picture->setName(name);
    picture->setY(scaled(entry["y"]));
    runState<Art>().locationWidth = scaled(entry["width"]);
    addAt(picture, location == _low ? 0 : count());
}

/// Until the picture takes its place. A quick drag may show some of it.
void LocationWindow::layGround(int location) {
    const std::optional<Place> place = placeOf(location);
    if (!place)
        return;
    const auto ground = make<Quad>(locationWidth(), place->bottom - place->top, GROUND_COLOR);
    ground->setName(backgroundName(location));
    ground->setY(place->top);
    addAt(ground, 0);
}

void LocationWindow::release(int location) {
    const std::string name = backgroundName(location);
    remove(find(name), true);
    flatten();
    _assets->removeTexture(name);
    _assets->removeTextureAtlas(name);
    _assets->removeXml(name);
}

} // namespace game
