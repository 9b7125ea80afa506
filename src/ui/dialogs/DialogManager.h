#pragma once

#include "engine/base/Dispatcher.h"
#include "ui/dialogs/DialogRequest.h"

#include <functional>
#include <string>
#include <vector>

namespace eng {
class Sprite;
}

namespace game {

class DialogContainer;
class TesselBaseDialog;

/// One line of the table of dialogs.
struct DialogRow {
    DialogId id;
    std::function<Ref<TesselBaseDialog>()> create;

    /// Does not compile when key and class differ in their data.
    template <class Dialog, class Fields>
    static DialogRow of(DialogKey<Fields> key) {
        if constexpr (requires { typename Dialog::Fields; })
            static_assert(std::is_same_v<typename Dialog::Fields, Fields>);
        return {key, [] { return make<Dialog>(); }};
    }
};

/// How a request takes its turn.
struct DialogTurn {
    bool makeFirst = false;   ///< it waits at the head of the queue
    int screen = 0;           ///< on which it opens; 0 is the current one
    bool checkVisible = true; ///< it is refused while the same dialog is open, unless it is made first
};

/// The data of "dialogShow" and "dialogHide".
struct DialogShown {
    bool isModal = false;
};

/// The data of "dialogClose".
struct DialogClosed {
    Ref<TesselBaseDialog> dialog; ///< disposed by now
    DialogId name;
    std::string closeDialog; ///< its name as a display object
};

/// Decides when each dialog is shown: one at a time, while the others wait in the queue of their screen.
///
///     DialogManager::showDialog(Dialogs::PopupBuyCoins({.dialog = request(), .needCoins = price}));
///     DialogManager::showDialog(Dialogs::PopupRateApp, {.screen = MAIN_SCREEN});
class DialogManager {
public:
    static constexpr const char* LOG_CH = "[DialogManager]";
    static constexpr int CURRENT_SCREEN = 0;
    static constexpr int ALL_SCREENS = -1;

    // Events on instance(), besides DIALOG_SHOW, DIALOG_HIDE and DIALOG_CLOSE of ApplicationEvents.
    static constexpr const char* SCREEN_CHANGE = "screen_change";
    /// Whenever the queue is found empty: twice for one closing.
    static constexpr const char* STACK_DIALOGS_FINISHED = "stackDialogsFinished";
    static constexpr const char* FIRST_DIALOG_SHOW = "firstDialogShow";
    static constexpr const char* LAST_DIALOG_HIDE = "lastDialogHide";
    static Dispatcher& instance();

    // Start-up.
    static void init(Sprite& root);
    /// A later row replaces an earlier one of its id.
    static void addRows(const std::vector<DialogRow>& rows);
    static std::vector<DialogId> rows();
    /// For the screen switcher to place.
    static DialogContainer& container();

    // Asking for a dialog. The request is dropped before the language is ready, where the dialog is restricted, and
    // when the table has no row for it.
    static void showDialog(DialogRequest request, DialogTurn turn = {});
    static void clearQueue(int screen = ALL_SCREENS);

    // Closing. During a slide only a forced hideDialog() does anything.
    static void hideDialog(TesselBaseDialog* dialog, bool force = false);
    /// As their close buttons do; with `force`, without asking them.
    static void hideCurrentDialogs(bool force = false);

    // What is open. A dialog counts from the start of its loading to the end of its slide out.
    static bool isDialogs();
    static bool isVisible(DialogId id);
    static TesselBaseDialog* currentDialog();
    static DialogId currentDialogClass();
    /// The live dialog of that id, or of that class; none when there is none.
    static TesselBaseDialog* find(DialogId id);
    template <class Dialog>
    static Dialog* find() {
        return dynamic_cast<Dialog*>(find(currentDialogClass()));
    }

    // What waits.
    static bool isQueued(DialogId id, int screen = ALL_SCREENS);
    static bool isPending(DialogId id) { return isQueued(id) || isVisible(id); }
    static bool isQueueEmpty(int screen = CURRENT_SCREEN);

    // Screens.
    static void changeScreen(int screen);
    static int currentScreen();
    static void setScreenRestriction(int screen, DialogId id);
    static void clearScreenRestrictions(int screen);
};

} // namespace game
