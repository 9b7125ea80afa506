/*
 * Builds a dialog whose one button opens the store address from its data and leaves the dialog
 * standing, so the button is still there when the player comes back.
 */
#include "notices/PopupUpdate.h"

#include "ui/view/GUIHelper.h"
#include "widgets/StoreLink.h"

namespace game {

PopupUpdate::PopupUpdate() : DialogOf({.pack = DialogPacks::SUNDRY, .node = "PopupUpdate"}) {}

void PopupUpdate::onConstructComplete() {
    // onClose() does nothing, so both nodes of the cross are hidden.
    GUIHelper::setVisible(false, {findNode("BtnCloseViolet"), findNode("BgBtnClose")});
    const auto openPage = [this] {
        GUIHelper::ignoreDoubleTap(*this); // its second half would open the page again
        openStoreLink(data().url);
    };
    labelButton("BtnUpdate", LangManager::get("update_game_btn"), openPage, Click::Silent);
    setToken("tfTitle", "update_game_title");
    setToken("txt", "update_game_text");
    DialogOf::onConstructComplete();
}

} // namespace game
