#include "maps/mirel/MapScroller.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "maps/mirel/CloudCover.h"
#include "maps/mirel/LevelRoad.h"
#include "player/catalog/LocationList.h"
#include "ui/root/BackLoading.h"

namespace game {
namespace {

constexpr double CLOUD_RETRY_MS = 1000;

/// Unlike std::clamp it bears limits that cross, as those of a map without its table do.
double within(double value, double least, double most) {
    return std::max(least, std::min(value, most));
}

} // namespace

MapScroller::MapScroller(Sprite& map, AssetManagerZip& assets, LocationWindow& window, CloudCover& clouds,
                         LevelRoad& road)
    : _map(map), _assets(assets), _window(window), _clouds(clouds), _road(road) {}

// The limits

void MapScroller::updateLimits() {
    _upperLimit = _window.placeOf(_window.high()).value_or(LocationWindow::Place()).top * _map.scale();
    _lowerLimit =
        _window.placeOf(_window.low()).value_or(LocationWindow::Place()).bottom * _map.scale() - stage().height();
    placeClouds();
}

void MapScroller::placeClouds() {
    const Value points = _assets.getObject("MW_Points");
    if (points.isNone()) {
        Log::w("[MirelWorldMap]", "::updateClouds - not pointsConfig");
        if (!pending(_cloudRetry))
            _cloudRetry = after(
                CLOUD_RETRY_MS, [this] { updateLimits(); }, this);
        return;
    }
    if (!std::exchange(_isSignPlaced, true)) {
        const int lastNumber = LocationList::finalLevelMirelWorld() - LocationList::LEVELS_OFFSET;
        if (const Value last = LevelRoad::getPointConfig(lastNumber, points["c"]); !last.isNone())
            _clouds.updateComingSoon(toInt32(last["m"]["tx"].toNumber() * TesselAssets::getConstructorArtScale()));
    }
    _upperLimit = _clouds.place({.top = _upperLimit / _map.scale(),
                                 .bottom = (_lowerLimit + stage().height()) / _map.scale(),
                                 .nothingAbove = _window.isPictureMissingAbove(),
                                 .moreBelow = _window.low() > 1},
                                _map.scale());
}

void MapScroller::fitToScreen() {
    _map.setScale(std::max(1.0, DimensionManager::W() / std::max(LocationWindow::locationWidth(), 1.0)));
    updateLimits();
}

// Moving

void MapScroller::centerOn(Point point) {
    scrollTo(Point{stage().width() / 2, stage().height() / 2} - point * _map.scale());
}

void MapScroller::drag(Point step) {
    if (!_window.isFetching())
        scrollTo(_map.position() + step);
}

void MapScroller::scrollTo(Point target) {
    const LocationWindow::Locations entered = _window.slideTo(target.y, _map.scale());
    updateLimits();
    loadBackgrounds(entered);

    const double spareWidth = LocationWindow::locationWidth() * _map.scale() - DimensionManager::W();
    _map.setPosition(within(target.x, -spareWidth, 0), within(target.y, -_lowerLimit, -_upperLimit));
    _road.showButtonsOnScreen(_map.y(), _map.scale());
    checkWindowEdges();
}

void MapScroller::checkWindowEdges() {
    loadBackgrounds(_window.slideAtEdge(_map.y(), _map.scale()));
}

void MapScroller::loadBackgrounds(const LocationWindow::Locations& locations) {
    if (locations.empty())
        return;
    const LocationWindow::Locations absent = _window.placeLoaded(locations);
    if (absent.empty())
        return updateLimits();
    BackLoading::addSpinner(1.5, 0.5, "MirelWorldMap::loadBackgrounds");
    _window.fetch(absent, [this] {
        updateLimits();
        if (!_window.isFetching())
            BackLoading::removeSpinner();
    });
}

} // namespace game
