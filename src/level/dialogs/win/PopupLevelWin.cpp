#include "level/dialogs/win/PopupLevelWin.h"

#include "analytics/Stat.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "shell/Display.h"
#include "shell/Prompts.h"
#include "social/OxaSocApi.h"
#include "state/TutorialState.h"
#include "widgets/level/LevelFacts.h"

namespace game {

namespace {

/// The posts of a run take their pictures in turn.
struct SharePictures {
    static constexpr int COUNT = 3;

    int next() { return last = last % COUNT + 1; }

    int last = 0;
};

void announceNewBoosters() {
    std::vector<int> ids;
    for (const Booster* item : ShopListItems::getBoostersByLevel(player().mirel_level()))
        ids.push_back(item->id());
    if (!ids.empty())
        DialogManager::showDialog(Dialogs::PopupWinBooster({.boosters = std::move(ids)}));
}

} // namespace

PopupLevelWin::PopupLevelWin() : StarWinDialog({.pack = DialogPacks::LEVEL, .node = oriented("PopupLevelWin")}) {}

std::string PopupLevelWin::statName() const {
    return Stat::FROM_POPUP_LEVEL_WIN;
}

void PopupLevelWin::onConstructComplete() {
    if (LevelFacts::isMapTutorialDue()) {
        showNode(inGroup("BtnTell"), false);
        leaveOutPanel(group());
    } else {
        shareButton(inGroup("BtnTell"), [this] { share(); });
    }
    StarWinDialog::onConstructComplete();
}

void PopupLevelWin::share() {
    if (OxaSocApi::isFbAdapter())
        post(FBAction::COMPLETE_A_LEVEL, runState<SharePictures>().next());
}

void PopupLevelWin::followUp() {
    const bool isTutorialDue = LevelFacts::isMapTutorialDue();
    if (!isTutorialDue)
        announceNewBoosters();
    showFriendFollowUp();
    NotificationPrompt::offerAfterWin();
    if (isTutorialDue && Display::mainMap() && Display::mainMap()->hasHomeLocation())
        tutorialState().startMapTutor();
}

} // namespace game
