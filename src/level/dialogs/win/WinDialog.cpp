#include "level/dialogs/win/WinDialog.h"

#include "shell/LevelFollowUp.h"
#include "ui/dialogs/DialogContainer.h"
#include "widgets/dialog/Celebration.h"
#include "widgets/level/LevelFacts.h"

namespace game {

WinDialog::WinDialog(Setup setup, std::string group) : DialogOf(std::move(setup)), _group(std::move(group)) {}

int WinDialog::shownNumber() {
    return LevelFacts::shownNumber(levelId());
}

void WinDialog::showResult(std::string_view headlineToken, int points) {
    closeButton(inGroup("BtnCloseViolet"));
    setToken(inGroup("tfLevel"), "start_lvl_title", shownNumber());
    setToken(inGroup("tfWin"), headlineToken);
    setToken(inGroup("tfPoints"), "score_win_lvl_text");
    setText(inGroup("tfCountPoints"), std::to_string(points));
}

void WinDialog::onShowComplete() {
    DialogOf::onShowComplete();
    celebrate(*this, sprite(_group));
}

void WinDialog::hide() {
    if (!DialogManager::container().isSliding())
        DialogOf::hide();
}

void WinDialog::onHide() {
    if (!isOnDetour())
        followUp();
}

void WinDialog::showFriendFollowUp() {
    LevelFollowUp::showSocialFollowUp(id(), levelId(), data().score);
}

} // namespace game
