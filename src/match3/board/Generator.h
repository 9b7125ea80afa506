#pragma once

#include "rules/ElementKind.h"
#include "rules/LevelRecords.h"

#include <array>
#include <span>
#include <vector>

namespace game {

class LevelParams;

/// Chooses what enters the board of one level, and keeps the counts that the choice depends on. What stands on the
/// board is counted on the running one. Nothing advances a period, so no "period" of the level ever fires.
class Generator {
public:
    explicit Generator(const LevelParams& level) : _level(level) {}

    // At level start, in this order: before the start fill, and after it.
    void calcStampSpawnRandom();
    void calcSpiritSpawnRandom();
    void resetCanAddStamp() { _canAddStamp = true; }
    void resetSpiritRandSpawn() { _spiritRandSpawn = 0; }

    // Draws. Each gives a type code, or 0 when nothing can be drawn.
    int getRandomFruitType(bool noTimeBulb = false, bool noAmulets = false) const;
    int getRandomStampFruitType(bool noAmulets = false) const;
    /// One of these runes or balls of which the board holds too few.
    int getRandomRuneType(std::span<const int> types) const;
    /// The colour of a chest of which the board holds too few.
    int getChestIfCan() const;

    // What the level allows.
    bool canAddButterfly() const;
    bool canAddSpirit() const;
    bool canAddVoodoo() const;
    /// How many pieces a chest of that colour converts.
    int dropOfChest(int color) const;

    // Counts. The element base reports its own; `color` matters for chests only.
    struct Count {
        int made = 0;
        int onBoard = 0;
    };
    Count& count(Counted what, int color = COLOR_NONE);
    void incStampCount() { ++_stampsMade; }
    void decStampCount() { --_stampsMade; }

private:
    bool isEnabled(int type) const;
    bool isChestDue(int color) const;
    bool isDue(const Quota* quota, Count count) const;
    int getTimeElementIfNeed(int type) const;
    int getStampElementIfNeed(int type) const;

    const LevelParams& _level;
    Count _butterflies, _spirits, _dolls;
    std::array<Count, COLOR_COUNT + 1> _chests;
    int _stampsMade = 0;
    bool _canAddStamp = false;
    /// Cells whose piece becomes a stamp or a spirit after the start fill; until then they count as one.
    int _stampRandSpawn = 0, _spiritRandSpawn = 0;
};

} // namespace game
