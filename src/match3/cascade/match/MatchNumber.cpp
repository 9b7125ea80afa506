#include "match3/cascade/match/MatchNumber.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"

namespace game {

namespace {

constexpr double PLUS_Y = 11;
constexpr double OVERLAP = 10;
constexpr double MISSING_SIZE = 4;

} // namespace

MatchNumber::MatchNumber(int score, std::string_view colorName) : _score(score), _colorName(colorName) {}

void MatchNumber::made() {
    const Ref<DisplayObject> plus = getSymbolView("plus");
    plus->setY(PLUS_Y);
    add(plus);
    for (const char digit : std::to_string(_score)) {
        const Ref<DisplayObject> view = getSymbolView({&digit, 1});
        view->setX(width() - OVERLAP);
        add(view);
    }
}

Ref<DisplayObject> MatchNumber::getSymbolView(std::string_view symbol) const {
    const std::string name = (_colorName.empty() ? "" : _colorName + "/") + "number_" + std::string(symbol);
    const Atlas* atlas = TesselAssets::instance().getAtlas(TesselAtlas::ATLAS_BOTTLES_L_T_COLLECTED_NUMBERS);
    if (Ref<Texture> texture = atlas ? atlas->get(name) : nullptr)
        return make<Image>(std::move(texture));
    Log::e("[MatchNumber]::getSymbolView - Not FOUND Texture -", name);
    return make<Quad>(MISSING_SIZE, MISSING_SIZE, 0, 0);
}

} // namespace game
