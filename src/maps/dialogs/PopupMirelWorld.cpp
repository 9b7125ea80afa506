#include "maps/dialogs/PopupMirelWorld.h"

#include "engine/formats/Unicode.h"
#include "shell/Display.h"
#include "ui/controls/Button.h"
#include "ui/dialogs/DialogPacks.h"

namespace game {

PopupMirelWorld::PopupMirelWorld() : KitDialog({.pack = DialogPacks::SUNDRY, .node = "PopupMirelWorld"}) {}

void PopupMirelWorld::onConstructComplete() {
    setToken("tfTitle", "open_qw_title");
    setToken("tfTitle_2", "open_qw_desc");
    setToken("tfTip", "open_qw_desc2");
    labelButton("ButtonOk", LangManager::get("alt_ok_btn"), [this] { goToWorld(); });
    labelButton("BtnMirelworld", upper(LangManager::get("qw_btn")), [this] { goToWorld(); });
    closeButton();
    KitDialog::onConstructComplete();
}

void PopupMirelWorld::goToWorld() {
    Display::switchScreen(MIRELWORLD_SCREEN);
    hide();
}

} // namespace game
