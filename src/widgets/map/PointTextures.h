#pragma once

#include <string_view>

namespace game {

/// The pictures of a level's place on a map or in a mine. "Passed" means open, won or not.
struct PointTextures {
    static constexpr const char* POINT_BOSS_PASSED = "point_boss_passed";
    static constexpr const char* POINT_BOSS_NOT_PASSED = "point_boss_not_passed";
    static constexpr const char* POINT_TIME_PASSED = "point_time_passed";
    static constexpr const char* POINT_TIME_NOT_PASSED = "point_time_not_passed";
    static constexpr const char* POINT_SPRINT_PASSED = "point_sprint_passed";
    static constexpr const char* POINT_SPRINT_NOT_PASSED = "point_sprint_not_passed";
    static constexpr const char* POINT_INGRIDIENT_PASSED = "point_ingredient_passed";
    static constexpr const char* POINT_INGRIDIENT_NOT_PASSED = "point_ingredient_not_passed";
    static constexpr const char* POINT_FREESTEP_PASSED = "point_freeStep_passed";
    static constexpr const char* POINT_FREESTEP_NOT_PASSED = "point_freeStep_not_passed";

    /// For a level's game type; an unknown one looks like a level of moves.
    static const char* textureOf(std::string_view gameType, bool open);
};

} // namespace game
