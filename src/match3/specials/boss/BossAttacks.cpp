#include "match3/specials/boss/BossAttacks.h"

#include "core/log/Log.h"
#include "core/util/Utils.h"
#include "engine/formats/Numbers.h"
#include "match3/board/FruitField.h"
#include "match3/board/covers/TaskDelayAddEffects.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/search/FieldMath.h"

namespace game::BossAttacks {

namespace {

constexpr int MAX_BOMB_DRAWS = 20; ///< every colour may complete a match; the last one then does

bool replace(FruitField& field, Slot slot, const Ref<Fruit>& element) {
    if (!element)
        return false;
    field.delFruit(field.getFruitAt(slot));
    return field.addFruit(element, slot);
}

Ref<Fruit> elementFor(const LevelParams& level, Slot slot, int code) {
    const ElementEntry* entry = level.getElementDataAt(slot);
    return FruitFactory::create(code, entry ? entry->data : Value());
}

/// The codes of the coloured pieces that the level draws, its bombs aside.
std::vector<int> pieceCodes(const LevelParams& level) {
    std::vector<int> codes = level.getColors();
    std::erase_if(codes, [](int code) { return isFruitTypeBomb(code) || colorFromType(code) == COLOR_NONE; });
    return codes;
}

/// The first and the last come half as often as the others.
int drawColor(const std::vector<int>& codes) {
    if (codes.empty())
        return COLOR_NONE;
    return colorFromType(codes[toInt32(roundHalfUp(Utils::random() * static_cast<double>(codes.size() - 1)))]);
}

/// Of that colour, or of any; only in one that the player can match.
Ref<Fruit> bombEnabledForGeneration(const LevelParams& level, int color = COLOR_NONE) {
    const std::vector<int> codes = pieceCodes(level);
    if (codes.empty() || (color != COLOR_NONE && std::find(codes.begin(), codes.end(), color) == codes.end())) {
        Log::add(concat("level ", level.id(), " boss cant strike bomb"));
        return nullptr;
    }
    return FruitFactory::create(RANK_BOMB + (color != COLOR_NONE ? color : drawColor(codes)));
}

void plantAnyBomb(FruitField& field, Slot slot) {
    for (int draw = 0; draw < MAX_BOMB_DRAWS; ++draw)
        if (!replace(field, slot, bombEnabledForGeneration(field.level())) ||
            FieldMath::getOpenCombinations(field, FieldMath::FAST_SEARCH).empty())
            return;
}

/// The cloud over an amulet or a butterfly, which have no colour of their own, takes one of the level's.
void turnIntoCloud(FruitField& field, const Fruit& target) {
    const int color = isColor(target.color()) ? target.color() : drawColor(pieceCodes(field.level()));
    if (isColor(color))
        replace(field, target.slot(), elementFor(field.level(), target.slot(), COLORED_CLOUD + color));
}

} // namespace

void addSpecElement(FruitField& field, Fruit& target, int code) {
    const Slot slot = target.slot();
    if (isOneOf(code, FRUIT_EFFECT_CHAIN_2, FRUIT_EFFECT_CHAIN_3, FOG) || isTypeMaple(code))
        TaskDelayAddEffects::addEffect(field, code, slot);
    else if (code == RANK_BOMB)
        plantAnyBomb(field, slot);
    else if (isFruitTypeBomb(code))
        replace(field, slot, bombEnabledForGeneration(field.level(), colorFromType(code)));
    else if (code == COLORED_CLOUD)
        turnIntoCloud(field, target);
    else
        replace(field, slot, elementFor(field.level(), slot, code));
}

} // namespace game::BossAttacks
