#include "notices/PopupUpdate.h"

#include "ui/view/GUIHelper.h"
#include "widgets/StoreLink.h"

namespace game {

PopupUpdate::PopupUpdate() : DialogOf({.pack = DialogPacks::SUNDRY, .node = "PopupUpdate"}) {}

void PopupUpdate::onConstructComplete() {
    GUIHelper::setVisible(false, {findNode("BtnCloseViolet"), findNode("BgBtnClose")});
    labelButton(
        "BtnUpdate", LangManager::get("update_game_btn"), [this] { openStoreLink(data().url); }, Click::Silent);
    setToken("tfTitle", "update_game_title");
    setToken("txt", "update_game_text");
    DialogOf::onConstructComplete();
}

} // namespace game
