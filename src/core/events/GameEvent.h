#pragma once

#include "core/events/DataEvent.h"

namespace game {

/// Changes of the player, the level and the map tutorial. None of them carries data.
struct GameEvent : DataEvent<GameEvent> {
    // On the bus: the player's values, sent in one batch on the turn after they changed.
    static constexpr const char* GAME_COINS_CHANGED = "coinsChanged";
    static constexpr const char* GAME_LIFE_CHANGED = "gameLifeChanged";
    static constexpr const char* GAME_LIFE_RESTORE_TIME_CHANGED = "GAME_LIFE_RESTORE_TIME_CHANGED";
    static constexpr const char* USER_LEVEL_UPDATE = "userLevelUpdate";

    // On the bus.
    static constexpr const char* GAME_START_LEVEL = "start_level";
    static constexpr const char* UPDATE_MAIL_COUNT = "updateMailCount";
    static constexpr const char* HEALTH_TIME_UPDATE = "healthTimeUpdate";
    static constexpr const char* CONTINUE_LEVEL_FROM_PREFAIL = "continueLevelFromPrefail";
    static constexpr const char* UI_UPDATE_HINT = "UI_UPDATE_HINT";

    // On the server client's dispatcher.
    static constexpr const char* SCREEN_MAP_LOADED = "screenMapLoaded";

    // On the display root's dispatcher: the steps of the map tutorial.
    static constexpr const char* TUTORIAL_CAME_HOME = "cameHomeTutorial";
    static constexpr const char* TUTORIAL_HOME_CLICK = "clickHomeTutorial";
    static constexpr const char* TUTORIAL_MAIN_HOUSE_CLICK = "tutorialMainHouseClick";
    static constexpr const char* TUTORIAL_MAIN_HOUSE_CLICK2 = "tutorialMainHouseClick2";
    static constexpr const char* TUTORIAL_BUILD_CLICK = "clickBuildTutorial";
    static constexpr const char* TUTORIAL_MINE_CLICK = "clicTutorialMine";
    static constexpr const char* TUTORIAL_WHEEL_READY = "tutorialWheelReady";
    static constexpr const char* TUTORIAL_START_FREE_BTN = "tutorialStartFreeBtn";
    static constexpr const char* TUTORIAL_WHEEL_ROLL_END = "tutorialWheelRollEnd";
    static constexpr const char* TUTORIAL_MAP_MOVED = "tutorialMainBuilding";
    static constexpr const char* TUTORIAL_BUFF_READY = "tutorialBuffReady";
    static constexpr const char* TUTORIAL_BUFF_CLOSE = "tutorialBuffClose";
    static constexpr const char* TUTORIAL_POPUP_BUILD_READY = "tutorialBuildReady";
    static constexpr const char* TUTORIAL_GO_TO_MINE = "tutorialGoToMine";
    static constexpr const char* TUTORIAL_MINE_READY = "tutorialMineReady";
    static constexpr const char* TUTORIAL_INSIDE_MINE_LEVEL = "tuttorialInsideMineLevel";
    static constexpr const char* TUTORIAL_CANCEL_MINE_LEVEL = "tutorialCancelMineLevel";

    // Never dispatched.
    static constexpr const char* PRELOADER_FINISHED = "preloaderFinished";
    static constexpr const char* GAME_RESIZED = "gameResized";
    static constexpr const char* TIME_DEACTIVATE_CHANGED = "timeLeftForNewLifeChanged";
    static constexpr const char* TURN_FULLSCREEN = "turn_fullscreen";
    static constexpr const char* INVITE_ALL_SUCCESS_EVENT = "InviteAllFriendsSuccesRight";
    static constexpr const char* TUTORIAL_MINE_2 = "tutorialMine2";
    static constexpr const char* TUTORIAL_MAIN_BUILD = "tutorialMainBuild";

    using DataEvent::DataEvent;
    std::string_view className() const override { return "GameEvent"; }
};

} // namespace game
