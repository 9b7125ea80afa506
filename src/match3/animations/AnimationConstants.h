#pragma once

// Frame rates and scales of the animations on the board.
namespace game::AnimationConstants {

inline constexpr int FPS_MAIN = 20;
inline constexpr int FPS_MATCH3 = 20;
inline constexpr int FPS_HOTSPOT_4HV = 30;
inline constexpr int FPS_HOTSPOT_T = 30;
inline constexpr int FPS_HOTSPOT_GRADATION = 30;
inline constexpr int FPS_HOTSPOT_L = 30;
inline constexpr int FPS_HOTSPOT_BULB = 30;
inline constexpr int FPS_HOTSPOT_SMOKE = 30;
inline constexpr int FPS_BOSS_ANIMATION = 10;
inline constexpr int FPS_EXPLOSION_L = 24;
inline constexpr int FPS_GRID = 30; ///< nothing here uses it
inline constexpr int FPS_CHANGE_SET = 45;

inline constexpr double SCALE_MAIN = 1;
inline constexpr double SCALE_HOTSPOT_BULB = SCALE_MAIN;
inline constexpr double SCALE_HOTSPOT_T = 1;
inline constexpr double SCALE_HOTSPOT_L = SCALE_MAIN;
inline constexpr double SCALE_HOTSPOT_4HV = SCALE_MAIN;
inline constexpr double SCALE_HOTSPOT_SMOKE = SCALE_MAIN;
inline constexpr double SCALE_HOTSPOT_GRADATION = SCALE_MAIN;
inline constexpr double SCALE_HOTSPOT_SUPER = SCALE_MAIN + 0.2;
inline constexpr double SCALE_MATCH3 = SCALE_MAIN;
inline constexpr double SCALE_MATCH5 = SCALE_MAIN;
inline constexpr double SCALE_MATCH_L = SCALE_MAIN;
inline constexpr double SCALE_MATCH_T = SCALE_MAIN;
inline constexpr double SCALE_BLUE_CURSOR = 1;

// What the figure of the boss can be asked to play.
inline constexpr char TYPE_IDLE_BOSS[] = "bossIdleAnimation";
inline constexpr char TYPE_DAMAGE_BOSS[] = "bossDamageAnimation";
inline constexpr char TYPE_ATTACK_BOSS[] = "bossAttackAnimation";

} // namespace game::AnimationConstants
