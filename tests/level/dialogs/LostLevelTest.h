#pragma once

#include "engine/formats/Json.h"
#include "engine/services/Services.h"
#include "engine/time/Run.h"
#include "kit/DialogTest.h"
#include "kit/Gestures.h"
#include "kit/Outside.h"
#include "kit/ScreenTest.h"
#include "match3/play/LoseCondition.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "server/Connection.h"
#include "showroom/Showroom.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace game {

/// A level in the whole program with its real dialogs. Only the coin shop is blank: the test plays its part.
class LostLevelTest : public kit::ScreenTest {
protected:
    /// Swapping (1, 1) and (1, 0) matches three red pieces; the bottom row keeps a move.
    static constexpr const char* BOARD = "r g r y b\n"
                                         "b r y w g\n"
                                         "w y b g w\n"
                                         "g w y b v\n"
                                         "v v w v y";
    static constexpr const char* ONE_MOVE = R"({"moveLimit": 1})";
    static constexpr const char* BOSS = R"({"moveLimit": 1, "gameType": "boss", "bossHitPoints": 999})";

    struct BlankShop : TesselBaseDialog {
        BlankShop() : TesselBaseDialog({.pack = DialogPacks::LEVEL_EXIT, .node = "PopupLevelExit"}) {}
    };

    void begin(const Player& who) {
        ScreenTest::begin(who);
        DialogManager::addRows({{Dialogs::PopupBuyCoins, [] { return make<BlankShop>(); }}});
    }

    // Playing.
    /// Plays that drawing, and makes its one move.
    void moveOnceIn(std::string_view extraJson, std::string_view drawing = BOARD) {
        play(drawing, extraJson);
        swap({1, 1}, {1, 0});
    }
    void moveUntilADialog() {
        for (int moves = 0; moves < 30 && !openDialog(); ++moves)
            makeMove();
    }
    /// In the open dialog; returns when the game waits for the player again.
    void click(const std::string& path) {
        kit::tap(&kit::node(path, DialogManager::currentDialog()));
        step(300);
        settle();
    }
    static void pressBack() { DialogManager::hideCurrentDialogs(); }
    /// Closes the open shop, which brings that dialog back.
    void returnTo(DialogRequest opener) {
        DialogManager::showDialog(std::move(opener));
        DialogManager::currentDialog()->hide();
        step(3000);
        settle();
    }

    // Looking.
    static DialogId openDialog() { return DialogManager::currentDialogClass(); }
    template <class Fields>
    static Fields dataOf(DialogKey<Fields> key) {
        if (openDialog() != key)
            throw Error(concat(key, " is not open, but ", openDialog()));
        return *DialogManager::currentDialog()->request().record<Fields>();
    }
    static int left() { return game().loseCondition()->left(); }
    static int priceOf(int item) { return ShopListItems::getBoosterById(item)->chargedPrice(); }
};

} // namespace game
