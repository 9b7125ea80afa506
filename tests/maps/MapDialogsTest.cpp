#include "ui/dialogs/requests/MapDialogs.h"
#include "MapTest.h"
#include "kit/DialogTest.h"
#include "kit/FakeNetwork.h"
#include "social/Achievement.h"
#include "social/IGameService.h"
#include "state/TutorialState.h"

namespace game {
namespace {

using Overview = MapTest;

TEST_F(Overview, TakesTheMapToALocationThatThePlayerHasReached) {
    arriveAt(1080);
    kit::tap("BtnMap");
    ASSERT_TRUE(Showroom::settle());
    EXPECT_EQ(textOf("location102/txt"), "16-30");
    const int places = static_cast<int>(LocationList::locationsMW().size());
    EXPECT_EQ(kit::node<Sprite>("dots").count(), (places + 7) / 8) << "of this world only, eight to a page";

    kit::tap("location107");
    kit::drag("location101", "location105");
    ASSERT_TRUE(Showroom::settle());
    EXPECT_EQ(openDialog(), Dialogs::PopupLocationPreview) << "a grey one, and a finger that wandered off";

    step(300);
    const Point thumb = kit::Spot("location107").point;
    input().down(Input::FINGER + 1, thumb.x, thumb.y);
    stepFrames(1);
    kit::tap("location101");
    step(2000);
    EXPECT_FALSE(DialogManager::isDialogs()) << "also while another finger rests on the list";
    EXPECT_TRUE(kit::reachable(button(1001)));
}

using MapDialogs = kit::DialogTest;

TEST_F(MapDialogs, ASwipeTurnsThePageOfTheOverviewAndIsNoTap) {
    Showroom::changeUser({{"level", 200}});
    show(Dialogs::PopupLocationPreview);
    const Point from = kit::Spot("location2").point;
    for (const double seconds : {1.0, 0.05}) { // the first is too slow to turn it
        EXPECT_TRUE(canTouch("location2"));
        kit::drag(from + Point{100, 0}, from - Point{100, 0}, seconds);
        step(1000);
    }
    EXPECT_EQ(openDialog(), Dialogs::PopupLocationPreview);
    EXPECT_TRUE(canTouch("location9"));
    EXPECT_EQ(kit::node<Sprite>("dots").indexOf(&nodeAt("dots.PageActive")), 1);

    const Point first = kit::Spot("location9").point, second = kit::Spot("location12").point;
    input().down(Input::FINGER, first.x, first.y);
    stepFrames(1);
    input().down(Input::FINGER + 1, second.x, second.y);
    stepFrames(1);
    input().move(Input::FINGER, first.x + 100, first.y);
    stepFrames(1);
    input().up(Input::FINGER);
    stepFrames(1);
    EXPECT_EQ(openDialog(), Dialogs::PopupLocationPreview) << "two fingers that close in on each other";
}

using Invitation = MapTest;

TEST_F(Invitation, BuildsMirelsMapAnewAndStaysUnderATutorial) {
    arriveAt(1005);
    const Weak<MirelWorldMap> old = &map();
    ASSERT_TRUE(Showroom::show(Dialogs::PopupMirelWorld));
    tutorialState().onScreen = true;
    kit::tap("BtnCloseViolet");
    step(1000);
    tutorialState().onScreen = false;

    kit::tap("ButtonOk");
    step(2000);
    EXPECT_FALSE(old || DialogManager::isDialogs());
    EXPECT_TRUE(kit::reachable(button(1005)));
}

TEST_F(MapDialogs, AFinishedLocationShowsItsPictureIsSharedAndUnlocksItsAchievementOnce) {
    struct Service : IGameService {
        std::string uid() const override { return {}; }
        std::string name() const override { return {}; }
        std::string photo() const override { return {}; }
        void unlockAchievement(const std::string& id) override { unlocked.push_back(id); }
        std::vector<std::string> unlocked;
    };
    const auto service = make<Service>();
    OxaSocApi::setGameService(service);
    const auto facebook = kit::FakeNetwork::logIn("77");
    step(100);
    show(Dialogs::PopupFinishLocation({.locationID = 3, .isMW = true}));
    EXPECT_THAT(text("tfTitle"), testing::HasSubstr(LangManager::get("location_103_name")));
    EXPECT_TRUE(isSeen("ContainerImageLocation.MW_Location3Bg"));
    click("BtnTellOrange");
    step(100);
    settle();
    EXPECT_THAT(facebook->posts, testing::ElementsAre(FBAction::COMPLETE_A_LOCATION.name));
    EXPECT_FALSE(openDialog());
    EXPECT_THAT(service->unlocked, testing::ElementsAre(*Achievement::getExternalAchievementID(3, false, true)));
}

} // namespace
} // namespace game
