#include "level/dialogs/PopupLevelExit.h"

#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "shell/CrossPromo.h"
#include "state/TutorialState.h"

namespace game {

PopupLevelExit::PopupLevelExit() : DialogOf({.pack = DialogPacks::LEVEL_EXIT, .node = "PopupLevelExit"}) {}

void PopupLevelExit::onConstructComplete() {
    if (UserBoosters::hasBooster(ShopListItems::AMULET_OF_LIFE))
        setToken("tfTitle", "level_text", data().level);
    else
        setToken("tfTitle", "exit_text"); // tells that it costs a life
    setToken("txt", "exit_title");
    closeButton();
    // Despite its name it goes on with the level, so it keeps its own picture and not the skin of a replay.
    labelButton(
        "BtnReplay", "", [this] { onCloseCallback(); }, Click::Silent);
    button("BtnExitPopup", [this] { leave(); });
    DialogOf::onConstructComplete();
}

void PopupLevelExit::onClose() {
    playClick();
    tutorialState().resumeShowAfterPaused();
    hide();
}

void PopupLevelExit::leave() {
    CrossPromo::instance().registerEvent(CrossPromo::EVENT_SHOW_EXIT);
    hideThen(data().quit);
}

} // namespace game
