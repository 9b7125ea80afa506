#pragma once

#include "rules/LevelParams.h"

namespace game {

/// Turns one entry of the level file into the typed fields of a description. This is the one place where an entry is
/// checked: what is unsound is logged and left out, or brought to the nearest sound value.
class LevelReader {
public:
    LevelReader(LevelParams& level, Value entry) : _level(level), _entry(std::move(entry)) {}
    void read();

private:
    void readRules();
    void readMaps();
    void readElements();
    void readDoors();
    void readIces();
    void readPlatforms();
    void readBallDrops();
    void readChances();
    void readQuotas();
    void readCombinationGoals();
    void readCollectGoals();
    void readTutorial();
    void checkChances() const;

    LevelMap readMap(const char* key, bool (*isKnown)(int code)) const;
    void mark(LevelMap& map, const char* key, const Value& indices, int code) const;
    std::vector<Slot> readSlots(const char* key, const Value& places) const;
    Slot readSlot(const char* key, const Value& place) const;
    std::optional<DoorLine> readDoorLine(int edge, const Value& line) const;
    template <class... Details>
    void complain(const char* key, const Details&... details) const;

    LevelParams& _level;
    const Value _entry;
};

} // namespace game
