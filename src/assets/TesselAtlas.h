#pragma once

#include <string>
#include <vector>

// The names that the registry and the animations share: of packs, of the atlases in them and of skeletons. Most packs
// hold one atlas of their own name. Names are compared letter for letter, so the odd spellings have to stay.
namespace game::TesselAtlas {

// The packs that are loaded at the start and kept, and those with which the list of every level ends.
std::vector<std::string> getStartGameAtlas();
std::vector<std::string> getGameAtlas();

// Start packs, interface and maps.
inline constexpr char INGRIDIENDS_ATLAS_NAME[] = "Ingridients";
inline constexpr char CRYSTALLS_ATLAS_NAME[] = "Crystalls";
inline constexpr char COMMON_ATLAS_NAME[] = "CommonElements";
inline constexpr char MATCHS_ICONS_ATLAS_NAME[] = "MatchsIcons";
inline constexpr char SPINNER_ATLAS_NAME[] = "spiner";
inline constexpr char POINTS_ATLAS_NAME[] = "Points";
inline constexpr char TUTORIAL_ATLAS_NAME_MOB[] = "Tutorial";
inline constexpr char ANIM_POINT_ATLAS_NAME[] = "AnimPoint";
inline constexpr char ATLAS_PORTAL_ANIM[] = "AnimPortal";

// Dialogs of the game screen.
inline constexpr char POPUP_MAGIFICATION[] = "PopupMagification";
inline constexpr char POPUP_WIN[] = "PopupWin";
inline constexpr char LOCALES[] = "Locales";

// Animations of maps and dialogs.
inline constexpr char ATLAS_WITCH[] = "BroomFlyWave";
inline constexpr char ATLAS_FLY_WAVE[] = "BroomStandWave";
inline constexpr char ATLAS_BUILD_ANIMATION[] = "BuildAnimation";
inline constexpr char SKELETON_BUILD_ANIMATION[] = "BuildAnimation";
inline constexpr char ATLAS_BUFF_POPUP_ANIM[] = "AnimBuffPopup";
inline constexpr char SKELETON_BUFF_POPUP_ANIM[] = "AnimBuffPopup";

// Matches.
inline constexpr char FOLDER_MATCH3[] = "AnimMatch";
inline constexpr char ANIM_SUPER_BOTTLE_MATCH45[] = "AnimSuperBottleMatch45";
inline constexpr char ATLAS_BOTTLES_GRADATION[] = "AnimBottlesGradation";
inline constexpr char ATLAS_BOTTLES_SMOKE[] = "AnimBottlesSmoke";
inline constexpr char ATLAS_BOTTLES_L_T_COLLECTED_NUMBERS[] = "AnimBottlesLTCollectedNumbers";
inline constexpr char ATLAS_MATCH_L[] = "AnimMatchL";
inline constexpr char ATLAS_GRID_ANIM[] = "GridAnimation";
inline constexpr char SKELETON_MATCH4[] = "Match4";
inline constexpr char SKELETON_MATCH5_IDLE[] = "Match5Idle";
inline constexpr char BIEGE_5_ANIMATION_SHORT[] = "Biege5AnimationShort";

// Super elements.
inline constexpr char SKELETON_BLUE5_METEOR[] = "Blue5ActionMeteor";
inline constexpr char SKELETON_BLUE5_CURSOR[] = "Blue5ActionCursor";
inline constexpr char SKELETON_FLOURISHES[] = "Flourishes";
inline constexpr char SKELETON_RED5_EXPLOSION[] = "Red5Explosion";
inline constexpr char SKELETON_SUPER_PURPPLE_START[] = "Purpple5Start";
inline constexpr char SKELETON_SUPER_PURPPLE_ACTION[] = "Purpple5Action";
inline constexpr char SKELETON_SUPER_PURPPLE_LIGHT[] = "Purpple5LightingAnimation";
inline constexpr char SKELETON_SUPER_YELLOW[] = "Yellow5Action";
inline constexpr char SKELETON_SUPER_GREEN_LEAFS[] = "Green5ActionLeafs";
inline constexpr char SKELETON_SUPER_GREEN_LIGHT[] = "Green5LightAnimation";
inline constexpr char SKELETON_SUPER_GREEN_TOP_RIGHT[] = "Green5Top_Right";

// Obstacles and creatures.
inline constexpr char ATLAS_BOMBS[] = "AnimBombAll";
inline constexpr char ATLAS_FROGS[] = "AnimFrogs";
inline constexpr char ATLAS_FLOWERS[] = "AnimFlowers";
inline constexpr char ATLAS_BALL[] = "AnimBall";
inline constexpr char ATLAS_PUZZLE[] = "AnimMosaic";
inline constexpr char ATLAS_MAPLE[] = "AnimLeafsTarget";
inline constexpr char ATLAS_CLOUD_COLORED[] = "AnimCloudsAll";
inline constexpr char ATLAS_BUTTERFLY[] = "AnimButterflyAll";
inline constexpr char ATLAS_CHEST[] = "AnimBox";
inline constexpr char ATLAS_SPIRIT[] = "AnimSpirit";
inline constexpr char ATLAS_JEWEL[] = "AnimJewel";
inline constexpr char ATLAS_VOODOO[] = "AnimVoodooDoll";
inline constexpr char ATLAS_BEE_ANIMATION[] = "BeeAnimation";
inline constexpr char ATLAS_BEEHIVE_ANIM[] = "AnimBeehive";
inline constexpr char ATLAS_WITCH_GUN[] = "AnimWitchVineGun";
inline constexpr char ATLAS_FIELD_CLOUDS_ANIM[] = "AnimFieldCloud";
inline constexpr char ATLAS_AMULET_ANIMATION[] = "AnimAmuletAll";
inline constexpr char SKELETON_AMULET_ANIMATION[] = "AnimAmuletAll";
inline constexpr char ATLAS_FOG_ANIMATION[] = "AnimFogAll";

// Ice and frost.
inline constexpr char ATLAS_FROST_VINE[] = "FrostVine";
inline constexpr char SKELETON_ICE_SNOW_EXPLOSION[] = "SnowExplosion";
inline constexpr char SKELETON_ICE_FROST_VINE[] = "FrostVine";
inline constexpr char SKELETON_ICE_VINE_EXPLOSION[] = "VineExplosion";

// Doors.
inline constexpr char FOLDER_DOOR_EFFECTS[] = "DoorsEffect";
inline constexpr char ATLAS_MAGIC_BUTTONS[] = "MagcButtonsAnim";
inline constexpr char ATLAS_MAGIC_SPIRAL[] = "MagicSpiral";
inline constexpr char ATLAS_MAGIC_BUTTONS_EXPLOSIONS_SPIRAL_FLY[] = "MagicFlyExplosionsSpiralButtonsAnim";

// The boss.
inline constexpr char ATLAS_BOSS_ANIMATION[] = "BossAnimation";
inline constexpr char ATLAS_BOSS_MAGIC_ANIMATION[] = "WitchMagic";
inline constexpr char SKELETON_BOSS_MAGIC[] = "WitchMagic";
inline constexpr char ATLAS_BOSS_SPLASH_ANIMATION[] = "WitchSplash";
inline constexpr char ATLAS_BOSS_SPELL_ANIMATION[] = "AnimWitchField";
inline constexpr char SKELETON_BOSS_SPLASH[] = "WitchSplash";
inline constexpr char SKELETON_BOSS_SPELL[] = "AnimWitchField";

// Boosters.
inline constexpr char FOLDER_BOOSTERS[] = "Boosters";
inline constexpr char ATLAS_BOOSTER_FIREBALL[] = "Boosters-1";
inline constexpr char ATLAS_BOOSTER_FROZEN_AND_LIGHTNING[] = "Boosters-2";
inline constexpr char ATLAS_BOOSTER_TORNADO[] = "Boosters-3";
inline constexpr char SKELETON_BOOSTER_FIREBALL_CURSOR[] = "BoosterFireCursor";
inline constexpr char SKELETON_BOOSTER_FIREBALL_HIGHLITE[] = "BoosterFireYellow";
inline constexpr char SKELETON_BOOSTER_FROZEN_ARROW[] = "BoosterFrostArrowAnimation";
inline constexpr char SKELETON_BOOSTER_FROZEN_CURSOR[] = "BoosterFrostCursor";
inline constexpr char SKELETON_BOOSTER_FROZEN_CURSOR_SNOW[] = "BoosterFrostCursorSnow";
inline constexpr char SKELETON_BOOSTER_FROZEN_SNOW_FLOW[] = "SnowFlow";
inline constexpr char SKELETON_BOOSTER_FROZEN_HIGHLITE[] = "BoosterFrostLighting";
inline constexpr char SKELETON_BOOSTER_LIGHTNING_CURSOR[] = "BoosterThunderCursor";
inline constexpr char SKELETON_BOOSTER_LIGHTNING_HIGHLITE[] = "BoosterThunderLighting";
inline constexpr char SKELETON_BOOSTER_TORNADO_CURSOR[] = "BoosterTornadoCursor";
inline constexpr char SKELETON_BOOSTER_TORNADO[] = "BoosterTornado";
inline constexpr char SKELETON_BOOSTER_TORNADO_HIGHLITE[] = "BoosterTornadoLighting";

} // namespace game::TesselAtlas
