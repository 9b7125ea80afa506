#include "widgets/map/PointTextures.h"

#include "rules/LevelRecords.h"

namespace game {

const char* PointTextures::textureOf(std::string_view gameType, bool open) {
    static constexpr struct {
        std::string_view gameType;
        const char* open;
        const char* locked;
    } KINDS[] = {
        {LevelType::GAME_TYPE_BOSS, POINT_BOSS_PASSED, POINT_BOSS_NOT_PASSED},
        {LevelType::GAME_TYPE_TIME, POINT_TIME_PASSED, POINT_TIME_NOT_PASSED},
        {LevelType::GAME_TYPE_DOMINO, POINT_SPRINT_PASSED, POINT_SPRINT_NOT_PASSED},
        {LevelType::GAME_TYPE_RUNES, POINT_INGRIDIENT_PASSED, POINT_INGRIDIENT_NOT_PASSED},
    };
    for (const auto& kind : KINDS)
        if (kind.gameType == gameType)
            return open ? kind.open : kind.locked;
    return open ? POINT_FREESTEP_PASSED : POINT_FREESTEP_NOT_PASSED;
}

} // namespace game
