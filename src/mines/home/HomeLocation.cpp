#include "mines/home/HomeLocation.h"

#include "assets/TesselAssets.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "engine/formats/Unicode.h"
#include "engine/time/Clock.h"
#include "mines/home/Buildings.h"
#include "mines/home/MapBuilding.h"
#include "player/User.h"
#include "player/model/UserCraftItems.h"
#include "state/Dispatchers.h"
#include "widgets/map/FirstMapFace.h"

#include <algorithm>

namespace game {
namespace {

constexpr const char* NAME = "HomeLocation";
constexpr const char* LOWER_LAYER = "HomeLocElements2";
constexpr const char* UPPER_LAYER = "HomeLocElements1";

constexpr std::string_view UNBUILT = "State1"; ///< ends the name of a building's first state
constexpr std::string_view GARDEN = "Garden";
constexpr std::string_view GARDEN_SECOND_PART = "FenceTrees3";

struct SharedIcons {
    Ref<AssetManagerZip> assets;
    int homes = 0; ///< that use them
};

/// A building that the catalog does not sell is scenery: it stands finished, without its site and its sign.
void finishIfSite(Sprite& node) {
    if (node.count() > 1 && node.at(0)->name().ends_with(UNBUILT))
        for (int state = 0; state < node.count() - 1; ++state)
            node.at(state)->setVisible(false);
}

} // namespace

HomeLocation* HomeLocation::current() {
    const FirstMapFace* map = FirstMapFace::current();
    return map ? dynamic_cast<HomeLocation*>(map->homeLocation().get()) : nullptr;
}

AssetManagerZip* HomeLocation::iconAssets() {
    return runState<SharedIcons>().assets;
}

HomeLocation::HomeLocation(Value locationData) : _locationData(std::move(locationData)) {
    _mode.isScale = false;
    setName(NAME);
}

HomeLocation::~HomeLocation() = default;

void HomeLocation::dispose() {
    _isLoad = false;
    for (MapBuilding* building : std::exchange(_buildings, {}))
        building->dispose();
    const Ref<AssetManagerZip> assets = _assetManager;
    GUIView::dispose();
    if (assets)
        assets->purge();
    if (SharedIcons& icons = runState<SharedIcons>(); std::exchange(_usesIcons, false) && --icons.homes == 0)
        std::exchange(icons.assets, nullptr)->purge();
}

Value HomeLocation::configLoc() const {
    return _assetManager ? _assetManager->getObject(NAME) : Value();
}

void HomeLocation::show() {
    Log::i("[HomeLocation]::show");
}

// Becoming ready

void HomeLocation::load() {
    if (_assetManager)
        return;
    if (_locationData.isNone()) {
        Log::e(LOG_CH, "No Location Data");
        return onProgress(1);
    }
    for (const Value& entry : Buildings::all())
        _buildingNames.push_back(entry["name"].toText());

    const std::string background = _locationData["bg"].toText();
    Log::add(concat(LOG_CH, " locationData.bg: ", background, " "));
    const AssetManagerZip::Progress report = [this](double ratio) { onProgress(ratio); };
    _assetManager = TesselAssets::loadNewAssets({UPPER_LAYER, LOWER_LAYER, background}, report, this);

    _usesIcons = !_buildingNames.empty();
    if (SharedIcons& icons = runState<SharedIcons>(); _usesIcons && icons.homes++ == 0)
        icons.assets = TesselAssets::loadNewAssets(Buildings::iconPacks());
}

void HomeLocation::onProgress(double ratio) {
    _percent = ratio;
    if (FirstMapFace* map = FirstMapFace::current())
        map->updateLocationsProgress();
    if (ratio < 1)
        return;
    Log::add("[HomeLocation]::onLoadData");
    after(
        0, [this] { build(); }, this);
}

/// What cannot be built is reported, and the map goes on without it.
void HomeLocation::build() {
    try {
        if (_assetManager) {
            constructLayers();
            makeBuildings();
            addBackground();
            Log::add(concat(LOG_CH, " - size: ", width(), "x", height()));
            GLOBAL_DISPATCHER().on(UserCraftItems::UDATE_CRAFT_ITEMS, this, &HomeLocation::updateBuildingsStates);
            // The map stays through a login, whose items arrive before its level.
            EventManager::add(ApplicationEvents::SOCIAL_NETWORK_CHANGED, this, &HomeLocation::updateBuildingsStates);
            _isLoad = true;
            updateBuildingsStates();
        }
    } catch (const std::exception& error) {
        Log::e(LOG_CH, error);
        Autolog::sendLogToServer(NAME, error);
    }
    emit(LOCATION_READY);
    TesselAssets::instance().emit(TesselAssetsEvent::LOCATIONS_COMPLETE);
}

void HomeLocation::constructLayers() {
    Log::add(LOG_CH, "runConstruct");
    _layout = _assetManager->getObject(UPPER_LAYER);
    for (const char* layer : {LOWER_LAYER, UPPER_LAYER}) {
        _viewClassName = layer;
        if (!construct())
            throw Error(concat("the layout ", layer, " is missing"));
    }
    setName(NAME);
}

void HomeLocation::makeBuildings() {
    const std::vector<Ref<DisplayObject>> nodes = children();
    DisplayObject* secondPart = find(GARDEN_SECOND_PART);
    for (DisplayObject* node : nodes) {
        const std::string name = node->name();
        Sprite* container = node->asSprite();
        if (container && name != Buildings::BRIDGE && std::ranges::count(_buildingNames, name) > 0) {
            _buildings.push_back(
                make<MapBuilding>(*container, name == GARDEN && secondPart ? secondPart->asSprite() : nullptr));
        } else {
            node->setTouchable(false);
            if (container)
                finishIfSite(*container);
        }
    }
    if (secondPart && buildingNamed(GARDEN))
        secondPart->setTouchable(true);
}

void HomeLocation::addBackground() {
    const std::string name = _locationData["bg"].toText();
    const Ref<Texture> texture = _assetManager->getTexture(name);
    if (!texture)
        return Log::w("[HomeLocation] bg not found!", name);
    try {
        Sprite& holder = sprite("ContainerLocationEmpty");
        holder.add(make<Image>(texture));
        holder.setTouchable(true);
    } catch (const std::exception& error) {
        Log::e("[HomeLocation] -- ", error);
    }
}

// Its buildings

MapBuilding* HomeLocation::buildingNamed(std::string_view exactName) const {
    const auto found = std::ranges::find(_buildings, exactName, [](const auto& one) { return one->buildingName(); });
    return found == _buildings.end() ? nullptr : found->get();
}

MapBuilding* HomeLocation::mainHouse() const {
    return buildingNamed(Buildings::HOUSE);
}

MapBuilding* HomeLocation::getBuildingByName(std::string_view name) const {
    const auto found =
        std::ranges::find(_buildings, lower(name), [](const auto& one) { return lower(one->buildingName()); });
    return found == _buildings.end() ? nullptr : found->get();
}

DisplayObject* HomeLocation::buildingNode(std::string_view name) const {
    MapBuilding* building = getBuildingByName(name);
    return building ? &building->building() : nullptr;
}

Point HomeLocation::getHomePosition() const {
    return getBuildPosition(Buildings::HOUSE);
}

Point HomeLocation::getBuildPosition(std::string_view name) const {
    const MapBuilding* building = buildingNamed(name);
    return building ? building->position() : Point();
}

Rect HomeLocation::getHomeBounds() const {
    return mainHouse() ? mainHouse()->bounds() : Rect();
}

void HomeLocation::updateBuildingsStates() {
    for (MapBuilding* building : _buildings)
        building->setState(UserCraftItems::getCountById(Buildings::entryOf(building->buildingName())["id"]));
    if (DisplayObject* benches = find(Buildings::BENCHS))
        benches->setVisible(player().level() >= LEVEL_TO_OPEN);
}

} // namespace game
