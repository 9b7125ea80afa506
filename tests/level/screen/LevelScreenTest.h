#pragma once

#include "engine/time/Run.h"
#include "kit/DialogTest.h"
#include "kit/Gestures.h"
#include "kit/ScreenTest.h"
#include "match3/board/FruitField.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/VictoryCondition.h"
#include "player/User.h"
#include "player/model/UserBoosters.h"
#include "rules/LevelParams.h"
#include "shell/Display.h"
#include "showroom/LogWatch.h"
#include "standin/Finger.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace game {

/// The screen alone: every dialog is a blank one, whose buttons the test presses through its data.
class LevelScreenTest : public kit::ScreenTest {
protected:
    /// Swapping (1, 1) and (1, 0) matches three red pieces; the bottom row keeps a move.
    static constexpr const char* BOARD = "r g r y b\n"
                                         "b r y w g\n"
                                         "w y b g w\n"
                                         "g w y b v\n"
                                         "v v w v y";
    static constexpr const char* TIMED = R"({"gameType": "time", "timeLimit": 40})";

    struct Blank : TesselBaseDialog {
        Blank() : TesselBaseDialog({.pack = DialogPacks::LEVEL_EXIT, .node = "PopupLevelExit"}) {}
    };

    void begin(const Player& who) {
        ScreenTest::begin(who);
        for (const DialogId id : std::initializer_list<DialogId>{
                 Dialogs::PopupLevelExit, Dialogs::PopupPrefailMobile, Dialogs::PopupPrefailBoss,
                 Dialogs::PopupLevelLoss, Dialogs::PopupLevelLossBoss, Dialogs::PopupNoMoves, Dialogs::PopupLevelWin,
                 Dialogs::PopupLevelWinBoss, Dialogs::PopupBuyCoins})
            DialogManager::addRows({{id, [] { return make<Blank>(); }}});
        log = make<LogWatch>();
    }
    void matchRed() { swap({1, 1}, {1, 0}); }
    static void pressBack() { Display::screenGame()->exitClickHandler(); }
    static int left() { return game().loseCondition()->left(); }

    static DialogId openDialog() { return DialogManager::currentDialogClass(); }
    template <class Fields>
    static Fields dataOf(DialogKey<Fields> key) {
        if (openDialog() != key)
            throw Error(concat(key, " is not open, but ", openDialog()));
        return *DialogManager::currentDialog()->request().record<Fields>();
    }
    static void closeDialog() {
        const Ref<TesselBaseDialog> dialog = DialogManager::currentDialog();
        dialog->hide();
        stepUntil([&] { return dialog->released(); }, 2000);
    }

    Ref<LogWatch> log;
};

} // namespace game
