#pragma once

#include <string>
#include <vector>

// What packs, atlases and skeletons are called. An atlas usually has its pack's name. Names are compared letter for
// letter, so the odd spellings have to stay.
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
inline constexpr char ATLAS_GUI_ANIM[] = "AtlasGuiAnim";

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
inline constexpr char SKELETON_MATCH_L_START_BIEGE[] = "BiegeMatchLStart";
inline constexpr char SKELETON_MATCH_L_START_BLUE[] = "BlueMatchLStart";
inline constexpr char SKELETON_MATCH_L_START_GREEN[] = "GreenMatchLStart";
inline constexpr char SKELETON_MATCH_L_START_PURPPLE[] = "PurppleMatchLStart";
inline constexpr char SKELETON_MATCH_L_START_RED[] = "RedMatchLStart";
inline constexpr char SKELETON_MATCH_L_START_YELLOW[] = "YellowMatchLStart";
inline constexpr char SKELETON_MATCH_T_BIEGE[] = "BiegeMatchT";
inline constexpr char SKELETON_MATCH_T_BLUE[] = "BlueMatchT";
inline constexpr char SKELETON_MATCH_T_GREEN[] = "GreenMatchT";
inline constexpr char SKELETON_MATCH_T_PURPPLE[] = "PurppleMatchT";
inline constexpr char SKELETON_MATCH_T_RED[] = "RedMatchT";
inline constexpr char SKELETON_MATCH_T_YELLOW[] = "YellowMatchT";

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
inline constexpr char SKELETON_SUPER_GREEN_MATCH_IDLE[] = "Green5Match_Idle";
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

// Names of art that nothing asks for at present.
inline constexpr char ATLAS_BUTTONS[] = "Buttons";
inline constexpr char ATLAS_BUTTONS_FIRST_LOAD[] = "BtnsFirstLoad";
inline constexpr char MATCHS_ATLAS_NAME[] = "Matchs";
inline constexpr char TUTORIAL_ATLAS_NAME[] = "TutorialSoc";
inline constexpr char MATCH_NUMBER_ATLAS_NAME[] = "CollectedNumbers";
inline constexpr char ATLAS_PARTICLES[] = "AtlasParticles";
inline constexpr char SKELETON_MAGIC_BUTTONS[] = "MagcButtonsAnim";
inline constexpr char ATLAS_BIEGE_BLUE_MATCH3[] = "BiegeBlueMatch";
inline constexpr char ATLAS_RED_YELLOW_MATCH3[] = "RedYellowMatch";
inline constexpr char ATLAS_GREEN_PURPPLE_MATCH3[] = "GreenPurppleMatch";
inline constexpr char SKELETON_MATCH3[] = "Match3";
inline constexpr char ATLAS_CLOUDS_ANIM[] = "AnimClouds";
inline constexpr char SCREEN_GAME_SOC[] = "ScreenGameSoc";
inline constexpr char SKELETON_CLOUDS_ANIM[] = "AnimClouds";
inline constexpr char POPUP_LEVEL_START[] = "PopupLevelStart";
inline constexpr char POPUP_SHOP[] = "PopupShop";
inline constexpr char POPUP_BUY_HARD_CURRENCY[] = "PopupBuyHardCurrency";
inline constexpr char POPUP_CONNECTION_LOST[] = "PopupConnectionLost";
inline constexpr char POPUP_DOUBLE_TAB[] = "PopupDoubleTab";
inline constexpr char SKELETON_BOSS_MAGIC[] = "WitchMagic";
inline constexpr char ATLAS_DOOR_EFFECTS_BEIGE_BLUE[] = "DoorsEffectBeigeBlue";
inline constexpr char ATLAS_DOOR_EFFECTS_GREEN_PURPLE[] = "DoorsEffectGreenPurple";
inline constexpr char ATLAS_DOOR_EFFECTS_RED_YELLOW[] = "DoorsEffectRedYellow";
inline constexpr char ATLAS_MAGIC_FLY[] = "MagicFly";
inline constexpr char ATLAS_MAGIC_EXPLOSIONS[] = "MagicExplosions";
inline constexpr char SKELETON_BOOSTER_FIREBALL_ICON[] = "BoosterFireIcon";
inline constexpr char SKELETON_BOOSTER_FROZEN_ICON[] = "BoosterFrostIcon";
inline constexpr char SKELETON_BOOSTER_LIGHTNING_ICON[] = "BoosterThunderIcon";
inline constexpr char SKELETON_BOOSTER_TORNADO_ICON[] = "BoosterTornadoIcon";
inline constexpr char ATLAS_HEART_POPUP[] = "AnimHeartPopup";
inline constexpr char SKELETON_HEART_POPUP[] = "AnimHeartPopup";
inline constexpr char ATLAS_MAIL_ANIMATION[] = "LetterAnim";
inline constexpr char SKELETON_MAIL_ANIMATION[] = "LetterAnim";
inline constexpr char FOLDER_FROST_VINE[] = "FrostVine";
inline constexpr char SKELETON_ICE_FIRST[] = "IceFirst";
inline constexpr char SKELETON_ICE_SECOND[] = "IceSecond";
inline constexpr char ATLAS_CHECK_DONE_ANIM[] = "AnimCheckDone";
inline constexpr char SKELETON_AMULET_ANIMATION[] = "AnimAmuletAll";
inline constexpr char SKELETON_FOG_ANIMATION[] = "AnimFogAll";
inline constexpr char PARTICLE_TESSEL_CONFIG_1[] = "ParticleTesselConfig1";

} // namespace game::TesselAtlas
