/*
 * Gives compile-time names to sound files and gathers those that the game plays into one array,
 * `sounds`. The constants come in three groups: music, effects, and names that the packs may lack.
 * The array repeats the first two groups in their order of declaration. Its initializer can use
 * only constants declared above it, and a new constant does not enter it by itself. Two constants
 * must be compared as texts, since `==` on `const char*` compares addresses.
 */
#pragma once

#include <array>

namespace game {

/// The names that SoundManager plays. A sound is named after its file in the sound packs; several constants may share
/// one file. Some of them are not used here.
struct MSound {
    // Music.
    static constexpr const char* MUSIC_GAMEPLAY = "theme_field_2";
    static constexpr const char* MUSIC_BOSS = "boss_theme";
    // A remix cannot be derived from its plain theme. "boss_theme" plus "_remix" does give the
    // text of MUSIC_WINNERBONUS_BOSS, but "theme_field_2" plus "_remix" gives
    // "theme_field_2_remix", which is not the text here.
    static constexpr const char* MUSIC_WINNERBONUS = "theme_field_remix";
    static constexpr const char* MUSIC_WINNERBONUS_BOSS = "boss_theme_remix";
    // The last of the five music entries that open `sounds`. Only their position tells them from
    // the effects there, so a sixth piece of music would move the first effect from index 5 to 6.
    static constexpr const char* MUSIC_LOBBY = "map_theme_1";

    // Effects.
    static constexpr const char* BEEHIVE_DAMAGE = "hive_damage";
    // The text says "hive" where the constant says BEEHIVE, so texts cannot be had by putting a
    // constant's name in small letters. Search for both spellings when renaming a sound.
    static constexpr const char* BEEHIVE_DESTROY = "hive_destroy";
    static constexpr const char* AMULET_MATCH = "amulet_match";
    // The text has the longer word, "amulet_transformation", while AMULET_MATCH matches its text
    // word for word.
    static constexpr const char* AMULET_TRANSFORM = "amulet_transformation";
    static constexpr const char* FOG_DESTROY = "fog_destroy";
    static constexpr const char* FOG_APPEAR = "fog_appear";
    static constexpr const char* BASKET_DONE = "basket_done";
    static constexpr const char* BEE_MOVE = "bee_move";
    static constexpr const char* BOSS_LOSE = "boss_lose";
    // The text, "boss_shoot", decides which file is asked for; the constant's own spelling matters
    // only to the code that names it. Renaming the constant means changing its entry in `sounds`
    // as well.
    static constexpr const char* BOSE_SHOOT = "boss_shoot";
    static constexpr const char* BOSS_SHOT_IMPACT = "boss_shot_impact";
    static constexpr const char* PUT_BUTTON = "put_button";
    static constexpr const char* DOOR_OPEN = "door_open";
    static constexpr const char* ICE_DOWN = "ice_down";
    static constexpr const char* ICE_UP = "ice_up";
    static constexpr const char* THUMP_PLATFORMS = "thump_platforms";
    static constexpr const char* GUN_WITCH = "volley_gun_witch";
    // Nothing in "print_sound" recalls the constant, so a search for the file's name leads to this
    // line first and from here to the uses of STAMP_REMOVE.
    static constexpr const char* STAMP_REMOVE = "print_sound";
    // BOOSTER_LIGHTING has the same text, so replacing the file changes both sounds.
    static constexpr const char* CHABBY = "chabby";
    static constexpr const char* CLICK = "click";
    // These numbers are padded to two digits. Joining "enemy_voise_" and a plain 1 would give
    // "enemy_voise_1", a text that no constant holds.
    static constexpr const char* ENEMY_VOISE_1 = "enemy_voise_01";
    static constexpr const char* ENEMY_VOISE_2 = "enemy_voise_02";
    static constexpr const char* ENEMY_VOISE_3 = "enemy_voise_03";
    static constexpr const char* FIRE_INGR = "fire_ingr";
    static constexpr const char* GET_SPEC = "get_spec";
    static constexpr const char* GET_SUPER = "get_super";
    // QUEST_ITEM_COMPLETE has this very text. ADD_COLLECTED_ITEM has "get_veg", which is the
    // beginning of it, so a search by prefix finds both sounds.
    static constexpr const char* GET_VEG_ALL = "get_veg_all";
    static constexpr const char* GRID_DESTROY = "grid_destroy";
    static constexpr const char* GUN_CHARGE = "gun_charge";
    static constexpr const char* GUN_SHOOT = "gun_shoot";
    static constexpr const char* HONEY_DESRTOY = "honey_destroy";
    // One of three texts that stand twice in `sounds`, the second time through a booster; "chabby"
    // and "moves" are the others. The 83 entries therefore name 80 different sounds, and code that
    // walks the array meets these three again.
    static constexpr const char* LOCUST = "locust";
    // MUSIC_LOSE asks for the same file, but `sounds` lists it only through this constant, among
    // the effects.
    static constexpr const char* LOSE = "lose";
    static constexpr const char* MIX_SUPER = "mix_super";
    // One letter apart from MOVE: "moves" and "move" are two sounds. BOOSTER_TORNADO shares this
    // one.
    static constexpr const char* MOVES = "moves";
    static constexpr const char* STAR_GET = "star_get";
    // Padded like the enemy voices. The three texts begin with the whole of "star_get", so a match
    // by prefix would take them for STAR_GET.
    static constexpr const char* STAR_GET_WINDOW_1 = "star_get_window_01";
    static constexpr const char* STAR_GET_WINDOW_2 = "star_get_window_02";
    static constexpr const char* STAR_GET_WINDOW_3 = "star_get_window_03";
    static constexpr const char* START_MEGAHARVESTER = "start_megaharvester";
    // Here the number follows at once, with neither underscore nor zero. "upline" plus a number
    // fits from 1 to 4; 0 or 5 gives a text that no constant holds.
    static constexpr const char* UPLINE1 = "upline1";
    static constexpr const char* UPLINE2 = "upline2";
    static constexpr const char* UPLINE3 = "upline3";
    static constexpr const char* UPLINE4 = "upline4";
    static constexpr const char* USE_4_BOMB = "use_4_bomb";
    static constexpr const char* USE_BEIGE = "use_beige";
    // A third way of numbering: an underscore and a plain digit. Code that builds names from
    // numbers needs the pattern of the very group it plays, be it "_01", "1" or "_1".
    static constexpr const char* USE_BLUE_1 = "use_blue_1";
    static constexpr const char* USE_BLUE_2 = "use_blue_2";
    static constexpr const char* USE_BLUE_3 = "use_blue_3";
    static constexpr const char* USE_GREEN_1 = "use_green_1";
    // The digit 1 in the constant is a small letter l in the text. USE_L_BOMB has "use_L_bomb",
    // which differs only in the capital letter, so a lookup that minds case takes the two for
    // different sounds.
    static constexpr const char* USE_1_BOMB = "use_l_bomb";
    static constexpr const char* USE_PURPLE = "use_purple";
    static constexpr const char* USE_RED = "use_red";
    static constexpr const char* USE_T_BOMB = "use_t_bomb";
    static constexpr const char* USE_YELLOW = "use_yellow";
    static constexpr const char* VEG_HIT = "veg_hit";
    static constexpr const char* WIN_BOSS = "win_boss";
    static constexpr const char* WINDOW_HIDE = "window_hide";
    static constexpr const char* WINDOW_SHOW = "window_show";
    // The text ends in "boost", not "booster", and is not the same as GET_BOOST's "get_boost".
    static constexpr const char* SELECT_BOOSTER = "select_boost";
    // Of the four boosters only this one has a text that no other constant uses; the next three
    // repeat those of LOCUST, CHABBY and MOVES. To give one of them a sound of its own, changing
    // its text here is enough, as `sounds` takes the value through the constant.
    static constexpr const char* BOOSTER_FIREBALL = "shovel";
    static constexpr const char* BOOSTER_FROZEN_ARROW = "locust";
    static constexpr const char* BOOSTER_LIGHTING = "chabby";
    static constexpr const char* BOOSTER_TORNADO = "moves";
    static constexpr const char* ACHIVEMENT = "achievement";
    // The dot is part of the name and does not begin a file extension. Cutting the text at its
    // last dot would leave "cloud_destroy_v" for this sound and for CLOUD_DESTROY_3 alike.
    static constexpr const char* CLOUD_DESTROY_2 = "cloud_destroy_v.2";
    static constexpr const char* CLOUD_DESTROY_3 = "cloud_destroy_v.3";
    static constexpr const char* DROP_FIELD = "drop_field";
    static constexpr const char* MOVE = "move";
    static constexpr const char* NEW_LEVEL = "new_level";
    static constexpr const char* OUT_PROCESS = "out_process";
    static constexpr const char* WIN_LEVEL = "win_level";
    static constexpr const char* BUILD_START = "build";
    // The start and the finish of a build are no pair in their texts: "build" and "fanfare".
    // Neither can be derived from the other.
    static constexpr const char* BUILD_FINISH = "fanfare";
    static constexpr const char* BOMB_DESTROY = "bomb_destroy";
    static constexpr const char* FROG_SOUND = "frog_sound";
    // The text is "destroy_stone", so a change to that file is heard wherever FLOWER_SOUND is
    // played.
    static constexpr const char* FLOWER_SOUND = "destroy_stone";
    static constexpr const char* BUTTERFLY = "butterfly";

    // Names that the packs need not hold. Of these only DIALOG_HIDE is ever asked for.
    static constexpr const char* EXTRA_BONUS = "extraBonus";
    // No constant from EXTRA_BONUS down to DIALOG_HIDE is itself an entry of `sounds`. Three of
    // their texts are in it all the same, through constants of the effects group: "get_veg_all",
    // "star_get" and "lose".
    static constexpr const char* EXTRA_BONUS_2 = "extraBonus2";
    static constexpr const char* UPGRADE_WORM = "upgradeWorm";
    static constexpr const char* UPGRADE_LEAVES = "upgradeLeaves";
    static constexpr const char* TRANSFORM_TO_SUPERBOMB = "transformToSuperBomb";
    static constexpr const char* TRANSFORM_TO_TL_BOMB = "transformToTLBomb";
    static constexpr const char* MUSIC_LOSE_TO_BOSS = "loseToBoss";
    static constexpr const char* MUSIC_MAGAHARVESTER = "gameplay_megaharvester";
    static constexpr const char* VEGETABLE_YAHOO = "veg_voice_joy";
    static constexpr const char* VEGETABLE_YAHOO_COMBINATION = "veg_voice_surp";
    static constexpr const char* VEGETABLE_SAD_1 = "veg_voice_sad_1";
    static constexpr const char* VEGETABLE_SAD_2 = "veg_voice_sad_2";
    static constexpr const char* ADD_COLLECTED_ITEM = "get_veg";
    static constexpr const char* QUEST_ITEM_COMPLETE = "get_veg_all";
    static constexpr const char* SEEDS_GET = "seeds_get";
    static constexpr const char* USE_SUPER_WATERMELON_1 = "useSuperWatermelon_1";
    static constexpr const char* USE_SUPER_WATERMELON_2 = "useSuperWatermelon_2";
    static constexpr const char* USE_SUPER_MELON = "useSuperMelon";
    static constexpr const char* USE_SUPER_PEPPER = "useSuperPepper";
    static constexpr const char* USE_SUPER_TOMATO = "useSuperTomato";
    static constexpr const char* USE_SUPER_PUMPKIN = "useSuperPumpkin";
    static constexpr const char* USE_SUPER_AUBERGINE = "useSuperAubergine";
    // To be told from USE_1_BOMB, which stands in `sounds` with a small l.
    static constexpr const char* USE_L_BOMB = "use_L_bomb";
    static constexpr const char* GET_BOOST = "get_boost";
    // Equal in text to STAR_GET, so either constant asks for the same file. GET_STAR_BOSS_LEVEL
    // has a text of its own, "star_get_boss".
    static constexpr const char* GET_STAR = "star_get";
    static constexpr const char* GET_STAR_BOSS_LEVEL = "star_get_boss";
    // WIN_BOSS among the effects has the same two words the other way round, "win_boss", and is
    // another sound.
    static constexpr const char* BOSS_WIN = "boss_win";
    static constexpr const char* RUN_CHIEF_MELODY = "chief_boiler";
    static constexpr const char* FALSE_PASSAGE = "wrong_0";
    // The closing underscore belongs to the text, as it does in BOX_BROKEN. Used as it stands, the
    // constant asks for a name that ends with it.
    static constexpr const char* UPGRADE_FLOWER = "upgradeFlower_";
    static constexpr const char* THUNDER = "thunder";
    static constexpr const char* RAIN_DROP = "rainDrop";
    static constexpr const char* UPGRADE_MUSHROOM = "upgradeMushroom";
    // The texts of the two variants add "V2" and "V3" without an underscore, though the constants
    // have one.
    static constexpr const char* UPGRADE_MUSHROOM_V2 = "upgradeMushroomV2";
    static constexpr const char* UPGRADE_MUSHROOM_V3 = "upgradeMushroomV3";
    static constexpr const char* MUSHROOM_INFECTION = "mushroomInfection";
    static constexpr const char* SWAMP_EXPANSION = "swampExpansion";
    static constexpr const char* SWAMP_REMOVE = "swampRemove";
    static constexpr const char* WORM_CREEP = "wormCreep";
    static constexpr const char* WORM_EAT = "wormEat";
    static constexpr const char* WORM_DIE = "wormDie";
    // Not the text of BASKET_DONE, which is "basket_done"; the two constants ask for different
    // files.
    static constexpr const char* BASKET_COMPLETE = "basketComplete";
    static constexpr const char* ZHELTOK_SHOT = "zheltokShot";
    static constexpr const char* ZHELTOK_SHOT_IMPACT = "zheltokShotImpact";
    // "veg_hit" with "_v2" added, so replacing the file of VEG_HIT leaves this sound as it was.
    static constexpr const char* ZHELTOK_HIT = "veg_hit_v2";
    static constexpr const char* WIN_WHEEL = "win_wheel";
    // From here to SNAIL_CRAWLING the texts begin with "sound", which the constants leave out.
    // FROG_SOUND is separate, with the text "frog_sound".
    static constexpr const char* FROG_DIE = "soundFrogDie";
    static constexpr const char* FLASK_BROKE = "soundFlaskBroke";
    static constexpr const char* SPIDER_DIE = "soundSpiderDie";
    static constexpr const char* SPIDERWEB_SHOT = "soundSpiderwedShot";
    static constexpr const char* BOX_FALL = "soundBoxFall";
    static constexpr const char* BOX_BROKEN = "soundBoxBroken_";
    static constexpr const char* GOO_BURST = "soundGooBurst";
    static constexpr const char* SNAIL_HAPPY = "soundSnailHappy";
    static constexpr const char* SNAIL_NOT_HAPPY = "soundSnailNotHappy";
    static constexpr const char* SNAIL_CRAWLING = "soundSnailCrawling";
    static constexpr const char* FALL = "fall";
    // The bare stem of UPLINE1 to UPLINE4, without a number; as it stands it is a fifth name.
    static constexpr const char* UPLINE = "upline";
    static constexpr const char* MUSIC_WIN = "win";
    static constexpr const char* MUSIC_LOSE = "lose";
    static constexpr const char* SWAP = "swap";
    static constexpr const char* DIALOG_SHOW = "dialog_show";
    static constexpr const char* MINER_BOMB = "minerBomb";
    static constexpr const char* MINER_LOOSE = "minerLoose";
    static constexpr const char* MINER_OPEN = "minerOpen";
    static constexpr const char* MINER_STAR = "minerStar";
    static constexpr const char* MINER_WIN = "minerWin";
    static constexpr const char* AVATAR_MOVE = "avatar_move";
    static constexpr const char* INGREDIENT = "ingredient";
    static constexpr const char* EXPLO = "explo";
    static constexpr const char* TRANSFORM_EXP = "transformexp";
    static constexpr const char* SPEC_CRYSTAL = "spec_cristal";
    static constexpr const char* DIALOG_LOSE = "dialog_lose";
    static constexpr const char* DIALOG_WIN = "dialog_win";
    static constexpr const char* SELECT = "select";
    static constexpr const char* ZOOM_IN = "zoom_in";
    static constexpr const char* ZOOM_OUT = "zoom_out";
    // Written "dialogHide", while DIALOG_SHOW has "dialog_show", so exchanging the last word of
    // one does not give the other. Code that prepares sounds by walking `sounds` does not meet
    // this name.
    static constexpr const char* DIALOG_HIDE = "dialogHide";

    // The music and the effects that the game plays.
    static constexpr std::array sounds = {MUSIC_GAMEPLAY,
                                          MUSIC_BOSS,
                                          MUSIC_WINNERBONUS,
                                          MUSIC_WINNERBONUS_BOSS,
                                          MUSIC_LOBBY,
                                          BEEHIVE_DAMAGE,
                                          BEEHIVE_DESTROY,
                                          AMULET_MATCH,
                                          AMULET_TRANSFORM,
                                          FOG_DESTROY,
                                          FOG_APPEAR,
                                          BASKET_DONE,
                                          BEE_MOVE,
                                          BOSS_LOSE,
                                          BOSE_SHOOT,
                                          BOSS_SHOT_IMPACT,
                                          PUT_BUTTON,
                                          DOOR_OPEN,
                                          ICE_DOWN,
                                          ICE_UP,
                                          THUMP_PLATFORMS,
                                          GUN_WITCH,
                                          STAMP_REMOVE,
                                          CHABBY,
                                          CLICK,
                                          ENEMY_VOISE_1,
                                          ENEMY_VOISE_2,
                                          ENEMY_VOISE_3,
                                          FIRE_INGR,
                                          GET_SPEC,
                                          GET_SUPER,
                                          GET_VEG_ALL,
                                          GRID_DESTROY,
                                          GUN_CHARGE,
                                          GUN_SHOOT,
                                          HONEY_DESRTOY,
                                          LOCUST,
                                          LOSE,
                                          MIX_SUPER,
                                          MOVES,
                                          STAR_GET,
                                          STAR_GET_WINDOW_1,
                                          STAR_GET_WINDOW_2,
                                          STAR_GET_WINDOW_3,
                                          START_MEGAHARVESTER,
                                          UPLINE1,
                                          UPLINE2,
                                          UPLINE3,
                                          UPLINE4,
                                          USE_4_BOMB,
                                          USE_BEIGE,
                                          USE_BLUE_1,
                                          USE_BLUE_2,
                                          USE_BLUE_3,
                                          USE_GREEN_1,
                                          USE_1_BOMB,
                                          USE_PURPLE,
                                          USE_RED,
                                          USE_T_BOMB,
                                          USE_YELLOW,
                                          VEG_HIT,
                                          WIN_BOSS,
                                          WINDOW_HIDE,
                                          WINDOW_SHOW,
                                          SELECT_BOOSTER,
                                          BOOSTER_FIREBALL,
                                          BOOSTER_FROZEN_ARROW,
                                          BOOSTER_LIGHTING,
                                          BOOSTER_TORNADO,
                                          ACHIVEMENT,
                                          CLOUD_DESTROY_2,
                                          CLOUD_DESTROY_3,
                                          DROP_FIELD,
                                          MOVE,
                                          NEW_LEVEL,
                                          OUT_PROCESS,
                                          WIN_LEVEL,
                                          BUILD_START,
                                          BUILD_FINISH,
                                          BOMB_DESTROY,
                                          FROG_SOUND,
                                          FLOWER_SOUND,
                                          BUTTERFLY};
};

} // namespace game
