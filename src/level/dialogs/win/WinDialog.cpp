#include "level/dialogs/win/WinDialog.h"

#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "shell/LevelFollowUp.h"
#include "ui/dialogs/DialogContainer.h"
#include "widgets/level/LevelFacts.h"

namespace game {

namespace {

constexpr double RAYS_SCALE = 1.4;
constexpr double COUNT_SECONDS = 1; ///< in which the points count up
constexpr double RAYS_DEPTH = 0.25; ///< of the group's height: behind the witch's face

} // namespace

WinDialog::WinDialog(Setup setup, std::string group) : DialogOf(std::move(setup)), _group(std::move(group)) {}

int WinDialog::shownNumber() {
    return LevelFacts::shownNumber(levelId());
}

void WinDialog::showResult(std::string_view headlineToken, int points) {
    closeButton(inGroup("BtnCloseViolet"));
    setToken(inGroup("tfLevel"), "start_lvl_title", shownNumber());
    setToken(inGroup("tfWin"), headlineToken);
    setToken(inGroup("tfPoints"), "score_win_lvl_text");
    _points = points;
    setText(inGroup("tfCountPoints"), "0");
}

// The rays lie beside the dialog, not in it: it slides by its own width.
void WinDialog::onShowComplete() {
    DialogOf::onShowComplete();
    const Rect body = node(_group).boundsIn(parent());
    const auto rays = make<MagicRays>();
    rays->setPosition(body.center().x, body.y + body.height * RAYS_DEPTH);
    rays->setScale(RAYS_SCALE * scale());
    parent()->addAt(rays, parent()->indexOf(this));
    rays->show();
    _rays = rays;

    const auto setPoints = [this](double points) {
        setText(inGroup("tfCountPoints"), std::to_string(toInt32(roundHalfUp(points))));
    };
    tween(this, COUNT_SECONDS, "easeOut")->to([] { return 0.0; }, setPoints, _points)->owner(this);
}

void WinDialog::hide() {
    if (!DialogManager::container().isSliding())
        DialogOf::hide();
}

void WinDialog::onHide() {
    if (_rays)
        _rays->hide();
    if (!isOnDetour())
        followUp();
}

void WinDialog::onDispose() {
    if (_rays)
        _rays->dispose();
}

void WinDialog::showFriendFollowUp() {
    LevelFollowUp::showSocialFollowUp(id(), levelId(), data().score);
}

} // namespace game
