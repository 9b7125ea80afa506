/*
 * Checks the dialog from which a level is started: what it shows for a level, what its play button
 * costs and when, and what closing it does to a waiting tutorial. The fixture swaps the factory of
 * the game screen for one that notes the level's number and returns an empty reference. A start
 * therefore shows up as an entry in that list, and no level is built. Time moves only by the steps
 * a test takes, so it can look at the dialog both before and after its slide-out.
 */
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "kit/DialogTest.h"
#include "player/User.h"
#include "player/model/UserLevels.h"
#include "rules/LevelParams.h"
#include "shell/Display.h"
#include "shell/Screens.h"
#include "state/CurrentNetwork.h"
#include "state/Dispatchers.h"
#include "state/ScreenState.h"
#include "state/TutorialState.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"

#include <set>

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class LevelStart : public kit::DialogTest {
protected:
    LevelStart() {
        Display::initLayers();
        screenTable().game = [this](int level, const auto&, const auto&) {
            started.push_back(level);
            return ScreenRef<GameScreenFace>();
        };
    }

    void open(int level = 1007) { show(Dialogs::PopupLevelStart({.id = level})); }

    // Levels the game screen was asked for, in order. It stays empty as long as no start has gone
    // through.
    std::vector<int> started;
};

TEST_F(LevelStart, ShowsNumberStarsAndTheGoalsInTheMiddle) {
    open();
    const auto level = LevelParams::getLevelById(1007);
    EXPECT_EQ(text("tfLevel"), "Level 7");
    EXPECT_TRUE(isSeen("StarActivePopup2") && isSeen("StarInactivePopup3") && !isSeen("StarActivePopup3"));
    // The count is read from the level's own data, so a change to its goal does not break the
    // test.
    EXPECT_EQ(text("tfCount1"), "x" + std::to_string(level->victory[0].count));
    EXPECT_EQ(text("tfCount4"), "");
    EXPECT_NEAR(nodeAt("GoalRow").boundsIn(nullptr).center().x, 540, 12);
}

TEST_F(LevelStart, AfterALoginBehindItTheStarsAreThoseOfThePlayerWhoIsThereNow) {
    open();
    step(2000);
    // The dialog was drawn with two stars. The third is saved behind its back, so it can appear
    // only if the dialog draws itself anew after the login.
    UserLevels::addLevelWin(1007, 100, 3);
    CurrentNetwork::setNetwork(CurrentNetwork::FBMOBILE);
    EventManager::dispatch(Event(ApplicationEvents::SOCIAL_NETWORK_CHANGED));
    EXPECT_TRUE(isSeen("StarActivePopup3") && !isSeen("StarInactivePopup3"));
}

TEST_F(LevelStart, EveryKindOfGoalHasItsPictureBeforeALevelsArtIsLoaded) {
    std::set<int> seen;
    for (const std::string& key : LevelParams::levelFile().keys()) {
        const auto level = LevelParams::getLevelById(std::stoi(key));
        if (level->isBossLevel())
            continue;
        for (size_t slot = 0; slot < std::min<size_t>(level->victory.size(), 4); ++slot) {
            // A kind of goal that was met in an earlier level or slot is skipped, so the dialog
            // opens once for each kind and not once for each level.
            if (!seen.insert(level->victory[slot].fruitId).second)
                continue;
            open(level->id());
            const DisplayObject& icon =
                *nodeAt("ContainerImage" + std::to_string(slot + 1)).asSprite()->children().back();
            EXPECT_GT(icon.width(), 100) << "level " << key << ", goal " << level->victory[slot].fruitId;
            pressBack();
            settle();
        }
    }
}

TEST_F(LevelStart, PlayTakesOneLifeAfterTheSlideOutAndDropsWhatWaits) {
    open();
    DialogManager::showDialog(Dialogs::PopupLevelExit);
    click("BtnPlay");
    // Pressing back after play must neither stop the start nor give a second one.
    pressBack();
    step(400);
    // The dialog is still on its way out, so nothing is paid yet. After the next step 5 lives
    // become 4 and the start is noted.
    EXPECT_EQ(player().life(), 5);
    EXPECT_THAT(started, IsEmpty());

    step(2000);
    EXPECT_EQ(player().life(), 4);
    EXPECT_THAT(started, ElementsAre(1007));
    // The exit dialog that was queued behind this one is dropped and does not open over the level.
    EXPECT_EQ(openDialog(), DialogId());
}

TEST_F(LevelStart, APlayerWithoutLivesIsSentForSome) {
    replaceByBlank(Dialogs::PopupBuyLifes);
    Showroom::changeUser({{"life", 0}});
    open();
    click("BtnPlay");
    settle();
    ASSERT_EQ(openDialog(), Dialogs::PopupBuyLifes);
    // The lives dialog carries the request that led to it, with the level still in it.
    EXPECT_EQ(openData<BuyLifesData>().opener.record<LevelStartData>()->id, 1007);
    EXPECT_THAT(started, IsEmpty());
}

TEST_F(LevelStart, ClosingItSendsTheMapTutorialBackAStep) {
    std::vector<std::string> told;
    screenState().oldLvl = TutorialState::LEVEL_MAP_TUTOR;
    player().map_tutorial = true;
    tutorialState().isMapTutorial = tutorialState().waitingLevelStart = true;
    tutorialState().startLastStep = {[&] { told.emplace_back("last step"); }, nullptr};
    displayDispatcher().on(GameEvent::TUTORIAL_CANCEL_MINE_LEVEL, nullptr, [&] { told.emplace_back("cancel"); });
    open(1);
    EXPECT_FALSE(isSeen("ContainerFriendPanel"));
    pressBack();
    settle();
    // The order counts: the cancel event goes out before the last step of the tutorial is started
    // again.
    EXPECT_THAT(told, ElementsAre("cancel", "last step"));
    EXPECT_FALSE(tutorialState().waitingLevelStart);
}

} // namespace
} // namespace game
