/*
 * Chooses the types of new pieces from the level's chances and quotas. A draw weighs the types
 * that are enabled at the moment, and a plain colour may then become a time piece or a stamp.
 * Quotas are checked against what lies on the current board or against the running counts handed
 * out by `count`. Random stamp and spirit spawns are counted beforehand by the two calc methods
 * and treated as pieces already on the board.
 */
#include "match3/board/Generator.h"

#include "core/log/Log.h"
#include "engine/formats/Numbers.h"
#include "match3/board/FruitField.h"
#include "match3/play/PlayedLevel.h"
#include "rules/LevelParams.h"

namespace game {
namespace {

template <class Test>
int countOnBoard(Test test) {
    // Without a board the count is 0, as on an empty one.
    const FruitField* field = FruitField::current();
    return field ? field->countFruits(test) : 0;
}

const Quota* quotaOf(const std::map<int, Quota>& quotas, int key) {
    const auto found = quotas.find(key);
    return found != quotas.end() ? &found->second : nullptr;
}

/// Time pieces come only until the first star is reached.
bool areTimePiecesWanted() {
    const PlayedLevel* game = PlayedLevel::instance();
    return game && !game->hasFirstStar();
}

} // namespace

void Generator::calcStampSpawnRandom() {
    _canAddStamp = false;
    _stampRandSpawn = _level.spawns.count(SPAWN_STAMP_RAND);
}

void Generator::calcSpiritSpawnRandom() {
    _spiritRandSpawn = _level.spawns.count(SPAWN_SPIRIT_RAND);
}

int Generator::getRandomFruitType(bool noTimeBulb, bool noAmulets) const {
    // Both passes use this same weight, so that the sum can reach the total. It is 0 for a type
    // that may not come now.
    const auto weightOf = [&](int type, double weight) {
        const bool barred = noAmulets && isOneOf(type, AMULET_1, AMULET_2);
        return weight > 0 && !barred && isEnabled(type) ? weight : 0;
    };
    double total = 0;
    for (const auto& [type, weight] : _level.elementsChances)
        total += weightOf(type, weight);

    const double mark = random() * total;
    double sum = 0;
    for (const auto& [type, weight] : _level.elementsChances) {
        sum += weightOf(type, weight);
        // Weights 3 and 1 make a total of 4: a mark of 2.5 takes the first type, 3.2 the second.
        // The strict comparison keeps a type of weight 0 from being taken, even at mark 0.
        if (sum > mark)
            return noTimeBulb ? type : getTimeElementIfNeed(type);
    }
    // Reached when no type has any weight.
    return FRUIT_NONE;
}

/// Butterflies and chests that have a generator of their own come only from there.
bool Generator::isEnabled(int type) const {
    if (isFruitTypeBomb(type))
        return _level.bombsConfig && countOnBoard([](Fruit& f) { return f.isBomb(); }) < _level.bombsConfig->maxBomb;
    if (rankFromType(type) == BUTTERFLY)
        return canAddButterfly() && !_level.spawns.holds(SPAWN_BUTTERFLY);
    if (isTypeChest(type))
        return isChestDue(type - CHEST) && !_level.spawns.holds(SPAWN_CHEST);
    return true;
}

/// A plain piece becomes the time piece of its colour with that colour's share of all "min".
int Generator::getTimeElementIfNeed(int type) const {
    const int timeType = RANK_TIME + type;
    const Quota* quota = isColor(type) ? quotaOf(_level.timeElements, timeType) : nullptr;
    if (!quota || quota->min == 0 || !areTimePiecesWanted())
        return type;
    double total = 0;
    for (const auto& entry : _level.timeElements)
        total += entry.second.min;
    // Here `min` is both weight and limit. With 2 of a total of 8, the colour's time piece is
    // chosen for random values up to 0.25, and then only while fewer than 2 of them are on the
    // board.
    const bool chosen = quota->min >= random() * total;
    return chosen && countOnBoard([&](Fruit& f) { return f.fruitType() == timeType; }) < quota->min ? timeType : type;
}

int Generator::getRandomStampFruitType(bool noAmulets) const {
    return getStampElementIfNeed(getRandomFruitType(false, noAmulets));
}

int Generator::getStampElementIfNeed(int type) const {
    const std::optional<Quota>& quota = _level.stampElements;
    if (!isColor(type) || !quota || _stampsMade >= quota->max)
        return type;
    // Unless `_canAddStamp` is set, stamps of every colour and the random spawns together must
    // stay below `min`.
    if (!_canAddStamp && _stampRandSpawn + countOnBoard([](Fruit& f) { return f.isStamp(); }) >= quota->min)
        return type;
    // This count leaves out stamps whose colour has no chance in the level. With a `min` of 3, two
    // stamps of drawn colours and one of another still leave room for one.
    const int ofDrawnColors = countOnBoard([this](Fruit& fruit) {
        const auto chance = _level.elementsChances.find(fruit.fruitType() - RANK_STAMP);
        return chance != _level.elementsChances.end() && chance->second > 0;
    });
    return ofDrawnColors < quota->min ? RANK_STAMP + type : type;
}

int Generator::getRandomRuneType(std::span<const int> types) const {
    if (types.empty()) {
        Log::w("LevelParams.getRandomRune(): No enabled Types!");
        return RUNE_AIR;
    }
    const auto wanted = [this](int type) {
        const Quota* quota = quotaOf(_level.ingridients, type);
        return quota ? quota->min : 0;
    };
    double total = 0;
    for (int type : types)
        total += wanted(type);

    const double mark = random() * total;
    double sum = 0;
    for (int type : types) {
        sum += wanted(type);
        // A type with enough runes on the board passes the draw on to the next in the list. With 2
        // and 3 wanted, a mark of 1.5 means the first type, but the second if two of the first are
        // there. None is returned when the later ones are full too.
        if (sum >= mark && countOnBoard([type](Fruit& f) { return f.isRune() && f.id() == type; }) < wanted(type))
            return type;
    }
    return FRUIT_NONE;
}

/// Rounding gives the first and the last of the due colours half the chance of those between them.
int Generator::getChestIfCan() const {
    std::array<int, COLOR_COUNT> due;
    int count = 0;
    for (int color = COLOR_RED; color <= COLOR_VIOLET; ++color)
        if (isChestDue(color))
            due[count++] = color;
    // With three due colours, the random value times 2 is rounded to 0, 1 or 2 with chances of a
    // quarter, a half and a quarter.
    return count > 0 ? due[toInt32(roundHalfUp(random() * (count - 1)))] : COLOR_NONE;
}

bool Generator::isChestDue(int color) const {
    const Quota* quota = _level.chestConfig && isColor(color) ? quotaOf(*_level.chestConfig, color) : nullptr;
    // Only `min` limits chests, by how many are on the board; `max` in this table is what
    // `dropOfChest` returns. The colour is checked before it is used as an index.
    return quota && _chests[color].onBoard < quota->min;
}

int Generator::dropOfChest(int color) const {
    const Quota* quota = _level.chestConfig ? quotaOf(*_level.chestConfig, color) : nullptr;
    return quota ? quota->max : 1;
}

bool Generator::isDue(const Quota* quota, Count count) const {
    // `max` limits how many are ever made, `min` how many are there at once. With 2 and 10, one on
    // the board and nine made is due; two on the board or ten made is not.
    return quota && count.made < quota->max && count.onBoard < quota->min;
}

bool Generator::canAddButterfly() const {
    return isDue(quotaOf(_level.ingridients, BUTTERFLY), _butterflies);
}

bool Generator::canAddSpirit() const {
    return isDue(quotaOf(_level.ingridients, SPIRIT), {_spirits.made, _spirits.onBoard + _spiritRandSpawn});
}

bool Generator::canAddVoodoo() const {
    return _level.voodooParams && isDue(&*_level.voodooParams, _dolls);
}

Generator::Count& Generator::count(Counted what, int color) {
    switch (what) {
    case Counted::Butterfly: return _butterflies;
    case Counted::Spirit: return _spirits;
    case Counted::Voodoo: return _dolls;
    // The reference lets callers change the counts that the checks above read. A value that is no
    // colour goes to the entry for none, out of the way of the real ones.
    default: return _chests[isColor(color) ? color : COLOR_NONE];
    }
}

} // namespace game
