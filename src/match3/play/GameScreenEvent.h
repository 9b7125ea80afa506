#pragma once

#include "core/Prelude.h"
#include "engine/base/Event.h"

#include <any>
#include <string_view>

namespace eng {
class Dispatcher;
}

namespace game {

/// News between a level's rules and its screen. `data` is an `int` where a booster or a type is meant.
struct GameScreenEvent : Event {
    // On the level screen.
    static constexpr const char* CONSTRUCT_COMPLETE = "constructComplete";
    static constexpr const char* USE_BOOSTER = "useBooster"; ///< booster id
    static constexpr const char* APPLY_BOOSTER = "applyBooster";
    static constexpr const char* NOT_APPLY_BOOSTER = "notApplyBooster";
    static constexpr const char* USE_BOOSTER_TUTOR = "useBoosterTutor";
    static constexpr const char* BOSS_DAMAGE_COMPLETE = "bossDamageComplete";

    // On the board's dispatcher.
    static constexpr const char* FIN_DO_STEP = "finDoStep";                ///< the board waits for the player
    static constexpr const char* SWAP = "swap";                            ///< a swap was asked for
    static constexpr const char* DO_MOVE = "doMove";                       ///< a swap was made
    static constexpr const char* BOOSTER_USE_START = "boosterUseStart";    ///< the booster's `Task*`
    static constexpr const char* BOOSTER_USED = "boosterUsed";             ///< booster id
    static constexpr const char* BOOSTER_USED_STEP_1 = "boosterUsedStep1"; ///< booster id
    static constexpr const char* TORNADO_ANIM_START = "tornadoAnimStart";
    static constexpr const char* ACTIVATE_SUPER = "activateSuper"; ///< type code
    static constexpr const char* APPLY_SUPER = "applySuper";       ///< type code

    // Sent by nobody.
    static constexpr const char* SHOW_COMPLETE = "showComplete"; ///< nothing here uses it
    static constexpr const char* HIDE_COMPLETE = "hideComplete";
    static constexpr const char* ADD_BOOSTER = "addBooster"; ///< nothing here uses it
    static constexpr const char* PROGRESS_BAR_ANIMATION_COMPLETE =
        "progressBarAnimationComplete";                                       ///< nothing here uses it
    static constexpr const char* TUTOR_STEPS_COMPLETE = "tutorStepsComplete"; ///< nothing here uses it

    explicit GameScreenEvent(const char* type, std::any data = {});

    /// Makes the event and dispatches it.
    static void send(Dispatcher& channel, const char* type, std::any data = {});
};

} // namespace game
