#include "maps/first/scenery/MapLocation.h"

#include "assets/TesselAssets.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/text/LangEvent.h"
#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "maps/common/MapLevelPool.h"
#include "maps/first/MapScene.h"
#include "maps/first/scenery/MapLocationAnim.h"
#include "maps/first/scenery/MapPortal.h"
#include "player/User.h"
#include "player/catalog/CraftResources.h"
#include "widgets/map/FirstMapFace.h"

#include <algorithm>

namespace game {
namespace {

constexpr double LEVEL_DROP = 48; ///< a level's button stands so much lower than its node

struct PortalSite {
    int location;
    Point offset;
    bool isMirrored;
};

constexpr PortalSite PORTALS[] = {{4, {-168, -214}, false}, {16, {0, -220}, true}};
// In low-resolution art.
constexpr Point PORTAL_LABEL_SIZE{90, 30};
constexpr double PORTAL_FONT_SIZE = 18;

/// Its ruin is drawn further to the right than its restored picture.
constexpr std::string_view SHIFTED_RUIN = "Build5";
constexpr double RUIN_SHIFT = 85;

} // namespace

MapLocation::MapLocation(int id, Location record, MapScene& scene)
    : GUIView(nullptr, record.entry["texture"].toText()), _id(id), _record(std::move(record)), _scene(scene) {
    _mode.isScale = false;
    if (!_record.entry.has("mines"))
        Log::w("[MapLocation]", "no configData or mines");
}

MapLocation::~MapLocation() = default;

void MapLocation::dispose() {
    Log::add("[MapLocation]::dispose", _id);
    discard(_animMap);
    _mines.clear();
    const Ref<AssetManagerZip> assets = _assetManager;
    GUIView::dispose();
    if (assets)
        assets->purge();
}

Value MapLocation::configLoc() const {
    return _assetManager ? _assetManager->getObject(viewClassName()) : Value();
}

void MapLocation::show() {
    for (const ScreenRef<MapMineFace>& mine : _mines)
        mine->addClickListener();
}

// Becoming ready

void MapLocation::load() {
    if (_record.from <= player().level() || _id == 1)
        addLevelButtons();
    if (!_record.entry.has("bg")) {
        Log::e("[MapLocation]::load - ERROR: Empty config data", _id);
        return onProgress(1);
    }
    const AssetManagerZip::Progress report = [this](double ratio) { onProgress(ratio); };
    _assetManager = TesselAssets::loadNewAssets({viewClassName(), viewClassName() + "Bg"}, report, this);
}

void MapLocation::addLevelButtons() {
    for (int level = _record.from; level <= _record.to; ++level) {
        const std::string number = std::to_string(level);
        if (const Value point = _scene.points.getPointConfig(number); !point.isNone())
            _scene.levels.push_back(addButton(number, point, LEVEL_DROP));
        else
            Log::w("[MapLocation]", "No point config. Skip", level);
    }
}

Ref<MapLevel> MapLocation::addButton(const std::string& id, const Value& point, double drop) {
    const Ref<MapLevel> button = MapLevelPool::getButton(id, point, _scene.mapLevelsAnimatedLayer, _scene.assets);
    const Point corner = _scene.points.placeOf(point, drop);
    button->setPosition(toInt32(corner.x), toInt32(corner.y));
    _scene.mapLevelsLayer->add(button);
    return button;
}

void MapLocation::onProgress(double ratio) {
    _percent = ratio;
    if (FirstMapFace* map = FirstMapFace::current())
        map->updateLocationsProgress();
    if (ratio == 1)
        call(
            0, [this] { build(); }, this);
}

/// What cannot be built is logged, and the map goes on without it.
void MapLocation::build() {
    if (_assetManager)
        guarded([this] { construct(); });
    Log::add("[MapLocation]::onLocationLoaded - ", _id);
    emit(LOCATION_READY);
    TesselAssets::instance().emit(TesselAssetsEvent::LOCATIONS_COMPLETE);
}

void MapLocation::onConstructComplete() {
    Log::add("[MapLocation]", "::onConstructComplete", _id);
    const Value size = _assetManager->getObject(viewClassName() + "Bg");
    _originalSize = {size["width"].toNumber(), size["height"].toNumber()};
    setPosition(cut(MapPoints::originOf(configLoc())));
    placeMines();
    try {
        updatePortals();
    } catch (const std::exception& error) {
        Autolog::sendLogToServer("updatePortals", error);
    }
    if (holds(player().level()))
        _animMap = make<MapLocationAnim>(_scene, _id);
    addBackground();
}

// What stands in it

void MapLocation::placeMines() {
    if (!mapParts().mine || _id > LocationList::MAX_MOBILE_LOCATION + 1)
        return;
    const std::vector<Ref<DisplayObject>> nodes = children();
    const auto holder = make<Sprite>();
    holder->setName("minesHolder");
    add(holder);
    for (DisplayObject* node : nodes)
        if (MineData* model = CraftResources::getMineDataByName(node->name()))
            guarded([&] { placeMine(*node, *model, *holder); });
}

void MapLocation::placeMine(DisplayObject& node, MineData& model, Sprite& holder) {
    if (!_assetManager->getTexture(node.name()))
        return;
    std::vector<Ref<DisplayObject>> states;
    for (const std::string& name : {node.name() + "_Bad", node.name()})
        if (Ref<Texture> texture = _assetManager->getTexture(name))
            states.push_back(make<Image>(std::move(texture)));

    const ScreenRef<MapMineFace> mine = mapParts().mine(*this, model);
    mine->addStateImgs(std::move(states));
    mine->addObjectAbove();
    _mines.push_back(mine);
    _scene.mines.push_back(mine);
    const double ruinShift = node.name() == SHIFTED_RUIN ? RUIN_SHIFT : 0;
    const auto update = [place = Point{node.x(), node.y()}, ruinShift, mine = mine.get(), sprite = mine.sprite()] {
        const bool isRuin = player().level() <= mine->levelToUnlock();
        mine->setState(isRuin ? 0 : mine->statesNum() - 1);
        mine->updateHintState();
        sprite->setPosition(place.x - (isRuin ? ruinShift : 0), place.y);
    };
    update();
    EventManager::add(ApplicationEvents::SOCIAL_NETWORK_CHANGED, mine.sprite(), update);
    holder.add(mine.sprite());
    // The layout has given the node the picture of its name.
    node.setVisible(false);
}

void MapLocation::updatePortals() {
    const auto site = std::ranges::find(PORTALS, _id, &PortalSite::location);
    DisplayObject* anchor = find("Portal_loc_" + std::to_string(_id));
    if (site == std::end(PORTALS) || !anchor)
        return;
    const auto portal =
        make<MapPortal>(*anchor, _scene.assets, site->offset * MapPoints::scaleCoef(), site->isMirrored);
    portal->point = addPortalButton();
}

MapLevel* MapLocation::addPortalButton() {
    const Value point = _scene.points.getPointConfig("Portal_" + std::to_string(_id));
    if (point.isNone()) {
        Log::w("[MapLocation]", "No point Portal_", _id, " config. Skip");
        return nullptr;
    }
    MapLevel* button = addButton(LangManager::get("qw_btn"), point, 0);
    TextField& text = button->textField();
    const auto label = [&text] { text.setText(LangManager::get("qw_btn")); };
    LangManager::eventDispatcher().on(LangEvent::CHANGE_LANG, &text, label);
    label();
    text.setFontSize(PORTAL_FONT_SIZE * DimensionManager::scaleFactor());
    text.setAutoScale(true);
    text.setWidth(PORTAL_LABEL_SIZE.x * DimensionManager::scaleFactor());
    text.setHeight(PORTAL_LABEL_SIZE.y * DimensionManager::scaleFactor());
    text.centerPivot();
    // Unlike the gate, it asks nothing about a drag.
    button->on(TouchEvent::TOUCH, this, [button](TouchEvent& event) {
        if (const Touch* touch = event.touch(button, TouchPhase::Ended); touch && touch->isAlone)
            Display::switchScreen(MIRELWORLD_SCREEN);
    });
    return button;
}

void MapLocation::addBackground() {
    if (Ref<Texture> picture = _assetManager->getTexture(viewClassName() + "Bg"))
        addAt(make<Image>(std::move(picture)), 0);
}

} // namespace game
