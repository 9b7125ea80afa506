#include "BoardScenes.h"

#include "assets/TesselAssets.h"
#include "match3/animations/CollectBulbAnimations.h"
#include "match3/animations/ColorWords.h"
#include "match3/animations/Match3Animation.h"
#include "match3/board/fruit/looks/HotspotAnimation.h"
#include "match3/board/fruit/looks/HotspotAnimation4HV.h"
#include "match3/board/fruit/looks/HotspotAnimationL.h"
#include "match3/board/fruit/looks/HotspotAnimationSuper.h"
#include "match3/board/fruit/looks/HotspotAnimationT.h"
#include "match3/board/fruit/looks/Match5Animation.h"
#include "match3/board/fruit/looks/MatchLStartAnimation.h"
#include "match3/board/fruit/looks/MatchTFinishAnimation.h"
#include "match3/board/fruit/looks/MatchTStartAnimation.h"
#include "match3/cascade/match/NumberAnimation.h"
#include "match3/specials/pieces/Match4ExplosionAnimation.h"
#include "rules/FruitConstants.h"
#include "ui/effects/SafeBlendMode.h"

namespace game {
namespace {

constexpr ColorWords BOTTLE_WORDS = {"red", "biege", "yellow", "green", "blue", "purple"};
constexpr int IDLE_FRAMES = 150;

Ref<DisplayObject> bottle(int color) {
    auto picture = TesselAssets::instance().getImage("bottle_full_" + colorWord(color, COLOR_NONE, BOTTLE_WORDS));
    picture->centerPivot();
    return picture;
}

/// A flash that lies under its piece.
template <class Flash, class... Arguments>
Film flash(const char* title, int color, Arguments... arguments) {
    return {title, [=](Sprite& layer, OnComplete ended) {
                layer.add(make<Flash>(color, arguments..., ended));
                layer.add(bottle(color));
            }};
}

/// A standing piece: its pictures and glows from back to front.
Film idle(const char* title, std::function<std::vector<Ref<DisplayObject>>()> makeParts) {
    const auto start = [makeParts](Sprite& layer, OnComplete) {
        for (const Ref<DisplayObject>& part : makeParts())
            layer.add(part);
    };
    return {title, start, IDLE_FRAMES};
}

std::vector<Film> glows(int color) {
    using Parts = std::vector<Ref<DisplayObject>>;
    const auto bulb = [color](int bonus = 0) { return make<HotspotAnimation>(color, bonus); };
    const auto bombPiece = [=] {
        const auto glow = make<HotspotAnimationT>(color);
        glow->setBlend(SafeBlendMode::ADD);
        return Parts{glow->getBackLight(), bottle(color), bulb(), glow};
    };
    const auto plainPiece = [color](Sprite& layer, OnComplete ended) {
        layer.add(bottle(color));
        layer.add(make<HotspotAnimation>(color, 0, 3, ended));
    };
    return {
        {"plain piece", plainPiece},
        idle("bonus 2",
             [=] {
                 return Parts{bottle(color), bulb(2)};
             }),
        idle("cross piece",
             [=] {
                 return Parts{bottle(color), bulb(), make<HotspotAnimationL>(color)};
             }),
        idle("bomb piece", bombPiece),
        idle("line piece",
             [=] {
                 return Parts{make<HotspotAnimation4HV>(RANK_4V, color), bulb(), bottle(color)};
             }),
        idle("super piece",
             [=] {
                 return Parts{make<HotspotAnimationSuper>(color, HotspotAnimationSuper::STATE_IDLE), bulb(),
                              bottle(color)};
             }),
    };
}

std::vector<Film> removals(int color) {
    const auto match = [color](Sprite& layer, OnComplete ended) {
        const auto light = make<Match3Animation>(RANK_NONE, color, ended);
        light->setY(-HALF_CELL);
        light->setScale(1.5);
        layer.add(light);
    };
    const auto explosion = [color](Sprite& layer, OnComplete ended) {
        const auto light = make<MatchTFinishAnimation>(color, ended);
        light->setBlend(SafeBlendMode::ADD);
        layer.add(light);
    };
    const auto number = [color](Sprite& layer, OnComplete) {
        const auto score = make<NumberAnimation>(12, COLOR_NAMES[color]);
        score->play();
        layer.add(score);
    };
    const auto flight = [color](Sprite& layer, OnComplete) {
        layer.add(make<CollectBulbAnimations>(color, color, layer.toGlobal({CELL_WIDTH, -2 * CELL_WIDTH})));
    };
    return {
        {"match", match},
        flash<Match4Animation>("four", color, Point{1, 0}),
        flash<Match4ExplosionAnimation>("line explosion", color, Point{1, 0}),
        flash<Match5Animation>("five, target below", color, Point{0, CELL_WIDTH}),
        flash<MatchLStartAnimation>("L, arms up and right", color, 0.0),
        flash<MatchTStartAnimation>("T, stem up", color, 0.0),
        {"bomb piece explodes", explosion},
        {"score", number, 63},
        {"flight to a goal", flight, 60},
    };
}

} // namespace

std::vector<Film> boardScenes(int color) {
    std::vector<Film> films = glows(color);
    for (Film& film : removals(color))
        films.push_back(std::move(film));
    return films;
}

} // namespace game
