#include "kit/DialogTest.h"
#include "state/TutorialState.h"
#include "ui/dialogs/requests/LevelDialogs.h"

namespace game {
namespace {

class LevelExit : public kit::DialogTest {
protected:
    void open() {
        show(Dialogs::PopupLevelExit({.quit = [this] { ++quits; }}));
    }

    int quits = 0;
};

TEST_F(LevelExit, LeavesOnceAndOnlyAfterTheSlideOut) {
    open();
    click("BtnExitPopup");
    pressBack();
    EXPECT_EQ(quits, 0);
    settle();
    EXPECT_EQ(quits, 1);
}

TEST_F(LevelExit, EveryOtherWayOutGoesOnWithTheLevelAlsoUnderATutorial) {
    int resumed = 0;
    tutorialState().onScreen = true;
    tutorialState().resumeShowAfterPaused = {[&] { ++resumed; }, nullptr};
    for (const std::string_view way : {"BtnCloseViolet", "BtnReplay", "back"}) {
        open();
        way == "back" ? pressBack() : click(way);
        settle();
        EXPECT_EQ(openDialog(), DialogId()) << way;
    }
    EXPECT_EQ(resumed, 3);
    EXPECT_EQ(quits, 0);
}

} // namespace
} // namespace game
