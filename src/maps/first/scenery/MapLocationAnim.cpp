#include "maps/first/scenery/MapLocationAnim.h"

#include "assets/TesselAssets.h"
#include "core/util/Texts.h"
#include "maps/first/MapScene.h"
#include "maps/first/scenery/BaseMapAnim.h"
#include "player/User.h"
#include "state/ScreenState.h"

#include <algorithm>

namespace game {
namespace {

constexpr double CRACK_SCALE = 0.3;
constexpr double THORN_SCALE = 0.5;

int numberAfter(std::string_view word, std::string_view part) {
    return Value(part.substr(word.size())).toInt();
}

} // namespace

MapLocationAnim::MapLocationAnim(const MapScene& scene, int location) : _scene(scene) {
    for (const MapPoints::Anchor& anchor : scene.points.decayAnchors(location))
        addSite(anchor);
    std::ranges::stable_sort(_sites, {}, &Site::kind);
}

MapLocationAnim::~MapLocationAnim() = default;

void MapLocationAnim::made() {
    const auto buildAll = [this] {
        for (const Site& site : _sites)
            build(site);
    };
    TesselAssets::instance().loadMapAnim(buildAll, this);
}

void MapLocationAnim::dispose() {
    _sites.clear();
    for (BaseMapAnim* decoration : std::exchange(_decorations, {}))
        decoration->dispose();
    Object::dispose();
}

void MapLocationAnim::addSite(const MapPoints::Anchor& anchor) {
    const auto parts = split(anchor.name, '_');
    Site site{Kind::Crack, std::string(parts.empty() ? "" : parts[0]), 1, anchor.place};
    if (site.variant.starts_with("Web")) {
        site.kind = Kind::Web;
    } else if (site.variant.starts_with("Tentacles")) {
        site.kind = Kind::Tentacles;
        site.variant += "_" + std::string(parts.size() > 1 ? parts[1] : "");
    } else if (!site.variant.starts_with("Crack")) {
        return;
    }

    // The decay at a mine that the last win has opened is there once more, to vanish as the avatar walks.
    bool isJustHealed = false;
    for (const std::string_view part : parts) {
        if (part.starts_with("lvl")) {
            site.level = numberAfter("lvl", part);
            isJustHealed = false;
        } else if (part.starts_with("mine")) {
            const ScreenRef<MapMineFace> mine = _scene.getMineByID(numberAfter("mine", part));
            site.level = mine ? mine->levelToUnlock() : 0;
            isJustHealed = mine && screenState().old == GAME_SCREEN && player().level() == site.level + 1;
        }
    }
    if (site.level >= player().level() || isJustHealed)
        _sites.push_back(std::move(site));
}

void MapLocationAnim::build(const Site& site) {
    Ref<BaseMapAnim> decoration;
    if (site.kind == Kind::Web) {
        decoration = make<WebMapAnim>(site.variant, site.level);
        decoration->setScale(MapPoints::scaleCoef());
        decoration->setPosition(site.place);
    } else if (site.kind == Kind::Crack) {
        decoration = make<CrackMapAnim>(site.variant, site.level);
        decoration->setScale(CRACK_SCALE);
        decoration->setPosition(site.place + (site.variant == "CrackThree" ? Point{19, 15} : Point{49, 40}));
    } else {
        decoration = make<ThornMapAnim>(site.variant, site.level);
        decoration->setScale(THORN_SCALE);
        decoration->setPosition(site.place + Point{15, 0});
    }
    _scene.decayLayer->add(decoration);
    site.kind == Kind::Web ? decoration->show() : decoration->idle();
    _decorations.push_back(decoration);
}

void MapLocationAnim::hideAnimationPart(int level, bool atOnce) {
    for (BaseMapAnim* decoration : _decorations) {
        if (decoration->level() >= level || std::exchange(decoration->needRemove, true))
            continue;
        if (atOnce)
            decoration->dispose();
        else
            decoration->vanish();
    }
    std::erase_if(_sites, [level](const Site& site) { return site.level < level; });
}

} // namespace game
