#include "maps/first/scenery/MapCloud.h"

#include "assets/TesselAssets.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/log/Log.h"
#include "core/text/LangEvent.h"
#include "engine/tween/Scheduler.h"
#include "maps/first/scenery/MapPoints.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserLevels.h"
#include "widgets/map/MapParts.h"

namespace game {
namespace {

constexpr const char* PACK = "Clouds";
constexpr int LOCATION_3_CLOUD_CUP_LEVEL = 30; ///< a world that ends here gets the sign
constexpr double PUSH = 50;

/// What opening a location does to the clouds.
struct Opening {
    int location;
    const char* piece;
    const char* alsoHidden = nullptr;
    const char* pushedRight = nullptr;

    int firstLevel() const { return LocationList::LEVELS_PER_LOCATION * (location - 1) + 1; }
    /// The clouds stay over what the catalog does not have.
    bool isInCatalog() const {
        return (location == 3 ? LOCATION_3_CLOUD_CUP_LEVEL : firstLevel()) < LocationList::maxlevel();
    }
};

constexpr Opening OPENINGS[] = {
    {2, "CloudsPart5"},
    {4, "CloudsPart6"},
    {5, "CloudsPart7", nullptr, "CloudsPart8"},
    {6, "CloudsPart8"},
    {7, "CloudsPart10"},
    {8, "CloudsPart11"},
    {9, "CloudsPart14", "CloudsPart12"},
    {10, "CloudsPart15"},
    {11, "CloudsPart3"},
    {12, "CloudsPart17"},
    {13, "CloudsPart18", "CloudsPart1"},
    {3, "CloudsPart4"},
    {14, "CloudsPart19"},
    {15, "CloudsPart22"},
    {16, "CloudsPart20"},
};

constexpr const char* NEVER_SHOWN[] = {"CloudsPart0", "CloudsPart5_2", "CloudsPart8_2", "CloudsPart4_2",
                                       "CloudsPart22_2"};

} // namespace

MapCloud::MapCloud(std::function<void()> onLoaded) : GUIView(nullptr, PACK), _onLoaded(std::move(onLoaded)) {
    _mode.isScale = false;
}

void MapCloud::dispose() {
    _isLoad = false;
    const Ref<AssetManagerZip> assets = _assetManager;
    GUIView::dispose();
    if (assets)
        assets->purge();
}

void MapCloud::load() {
    const std::function<void()> onPackLoaded = [this] {
        call(
            0, [this] { build(); }, this);
    };
    _assetManager = TesselAssets::loadNewAssets({PACK}, onPackLoaded, this);
}

void MapCloud::build() {
    try {
        construct();
    } catch (const std::exception& error) {
        Log::e("MapClouds::onConstructComplete - ERROR", error);
    }
    _isLoad = true;
    std::exchange(_onLoaded, nullptr)();
}

void MapCloud::onConstructComplete() {
    Log::add("MapClouds.onConstructComplete");
    setPosition(MapPoints::originOf(_assetManager->getObject(PACK)));
    hideIfThere("ComingSoon");
    if (findNode("ComingSoon.txt")) {
        const auto label = [this] { setToken("ComingSoon.txt", "coming_soon_text"); };
        LangManager::eventDispatcher().on(LangEvent::CHANGE_LANG, this, label);
        label();
    }
    for (const char* piece : NEVER_SHOWN)
        hideIfThere(piece);
    coverLocations();
    // The map stays through a login, whose player has come to another level.
    EventManager::add(ApplicationEvents::SOCIAL_NETWORK_CHANGED, this, [this] { coverLocations(); });
    showSignWhenDue();
}

void MapCloud::coverLocations() {
    if (DisplayObject* piece = find("CloudsHome"))
        piece->setVisible(player().level() < HomeLocationFace::LEVEL_TO_OPEN);
    for (const Opening& opening : OPENINGS) {
        const bool isCovered = player().level() < opening.firstLevel() || !opening.isInCatalog();
        if (node(opening.piece).visible() == isCovered)
            continue;
        node(opening.piece).setVisible(isCovered);
        if (opening.alsoHidden)
            node(opening.alsoHidden).setVisible(isCovered);
        if (opening.pushedRight) {
            DisplayObject& piece = node(opening.pushedRight);
            piece.setX(piece.x() + (isCovered ? -PUSH : PUSH) * MapPoints::scaleCoef());
        }
    }
}

void MapCloud::showSignWhenDue() {
    if (LocationList::maxlevel() != LOCATION_3_CLOUD_CUP_LEVEL || player().level() < LOCATION_3_CLOUD_CUP_LEVEL)
        return;
    if (const auto last = UserLevels::getLevelRecord(LOCATION_3_CLOUD_CUP_LEVEL); last && last->win_count > 0)
        node("ComingSoon").setVisible(true);
}

void MapCloud::hideIfThere(std::string_view name) {
    if (DisplayObject* piece = find(name))
        piece->setVisible(false);
}

} // namespace game
