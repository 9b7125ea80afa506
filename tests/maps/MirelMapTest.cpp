#include "MapTest.h"
#include "assets/AssetManagerZip.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "engine/input/Input.h"
#include "kit/DialogTest.h"
#include "kit/FakeNetwork.h"
#include "maps/common/LevelStars.h"
#include "maps/mirel/LocationWindow.h"
#include "player/model/Game.h"
#include "player/saves/Accounts.h"
#include "player/saves/Saves.h"
#include "shell/Language.h"
#include "shell/windows/StartWindowsManager.h"
#include "showroom/Inspection.h"
#include "social/friends/FriendsManager.h"
#include "state/CurrentNetwork.h"
#include "state/TutorialState.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/hint/Hint.h"
#include "widgets/map/MapAvatar.h"
#include "widgets/map/TapWatch.h"

namespace game {
namespace {

using testing::ElementsAre;

class MirelMap : public MapTest {
protected:
    using MapTest::MapTest;

    static std::vector<int> locationsInMemory() {
        std::vector<int> locations;
        for (int location = 1; location <= std::ssize(LocationList::locationsMW()); ++location) {
            const std::string name = LocationWindow::backgroundName(location);
            EXPECT_EQ(bool(map().assets()->getTexture(name)), bool(kit::findNode(name))) << name;
            if (kit::findNode(name))
                locations.push_back(location);
        }
        return locations;
    }

    /// Of the start dialog that is open, or 0.
    static int offeredLevel() {
        const TesselBaseDialog* dialog = DialogManager::currentDialog();
        const auto* record = dialog ? dialog->request().record<LevelStartData>() : nullptr;
        return record ? record->id : 0;
    }

    /// Comes back from a win of the level, behind a dialog that stands for those of the win.
    void win(int level) {
        play(level);
        UserLevels::addLevelWin(level, 1000, 3);
        Connection::endGame(level, 1000, Game::END_GAME_WIN, nullptr, 3);
        step(100);
        Display::leaveLevel();
        Display::whenMapReady([] { DialogManager::showDialog(Dialogs::PopupLevelExit({})); });
        ASSERT_TRUE(stepUntil(Display::isMapReady, 10'000));
    }

    static DisplayObject& avatar() { return kit::node("mapMyAvatar"); }
    static bool standsOn(int level) {
        const Rect chip = avatar().bounds();
        return std::abs(chip.center().x - button(level)->x()) < 12 &&
               std::abs(button(level)->y() - chip.bottom() - 100) < 30;
    }
};

TEST_F(MirelMap, OpenLevelsAnswerATapAndLockedOnesDoNot) {
    arriveAt(1008);
    EXPECT_TRUE(standsOn(1008));
    EXPECT_TRUE(kit::findNode("shine", button(1008)));
    EXPECT_EQ(button(1007)->stars()->count(), 3);
    EXPECT_EQ(button(1007)->textField().text(), "7");
    EXPECT_EQ(button(1009)->alpha(), 0.5);

    kit::tap(onScreen(button(1009)));
    step(1000);
    EXPECT_EQ(offeredLevel(), 0);

    kit::tap(onScreen(button(1005)));
    ASSERT_TRUE(Showroom::settle());
    EXPECT_EQ(openDialog(), Dialogs::PopupLevelStart);
    EXPECT_EQ(offeredLevel(), 1005);
    EXPECT_FALSE(BackLoading::checkBackLoading());
    kit::tap("BtnPlay");
    EXPECT_TRUE(stepUntil(inLevel, 10'000));
}

TEST_F(MirelMap, AStartDialogThatIsRefusedLeavesNoSpinner) {
    arriveAt(1008);
    DialogManager::setScreenRestriction(MIRELWORLD_SCREEN, Dialogs::PopupLevelStart);
    kit::tap(onScreen(button(1005)));
    step(100);
    EXPECT_FALSE(BackLoading::checkBackLoading());
    DialogManager::clearScreenRestrictions(MIRELWORLD_SCREEN);
    kit::tap(onScreen(button(1005)));
    ASSERT_TRUE(Showroom::settle());
    EXPECT_EQ(offeredLevel(), 1005);
}

TEST_F(MirelMap, ASaveFromBeforeThisWorldBeginsAtItsFirstLevelAndKeepsTheRest) {
    ASSERT_TRUE(start({.user = Value::object({{"mirel_level", 0}, {"level", 12}, {"coins", 77}})}));
    ASSERT_TRUE(kit::stepToFirstScreen());
    step(1000);
    EXPECT_EQ(player().mirel_level(), 1001);
    EXPECT_EQ(player().level(), 12);
    EXPECT_EQ(player().coins(), 77);
    EXPECT_EQ(Saves::load("", false)["user"]["mirel_level"].toInt(), 1001);
    EXPECT_TRUE(button(1001));
}

TEST_F(MirelMap, ADragScrollsAndOpensNothingHoweverSlowItIsAndATapMaySlip) {
    arriveAt(1020);
    const auto dragSlowly = [](int pointer, double way) {
        const double y = map().y();
        const Point start = onScreen(button(1020));
        input().down(pointer, start.x, start.y);
        for (double moved = 0.5; moved <= way; moved += 0.5) {
            stepFrames(1);
            input().move(pointer, start.x, start.y + moved);
        }
        input().up(pointer);
        step(1000);
        return map().y() - y;
    };
    for (const int pointer : {Input::FINGER, Input::MOUSE}) {
        EXPECT_NEAR(dragSlowly(pointer, 300), 300, TapWatch::MAX_DRAG_DIST + 1) << pointer;
        EXPECT_EQ(offeredLevel(), 0);
    }
    EXPECT_EQ(dragSlowly(Input::FINGER, TapWatch::MAX_DRAG_DIST), 0);
    EXPECT_EQ(offeredLevel(), 1020);
}

TEST_F(MirelMap, TwoFingersOpenNoLevel) {
    arriveAt(1020);
    const double before = map().y();
    pinchOn(onScreen(button(1020)));
    EXPECT_EQ(offeredLevel(), 0);

    input().down(1, 300, 500);
    stepFrames(1);
    input().down(2, 800, 500);
    for (double way = 20; way <= 200; way += 20) {
        stepFrames(1);
        input().move(1, 300, 500 + way);
        input().move(2, 800, 500 + way);
    }
    stepFrames(1);
    EXPECT_EQ(map().y(), before);
    input().up(1);
    input().up(2);
}

TEST_F(MirelMap, AThumbThatHasScrolledItAndRestsKeepsNoFingerFromTapping) {
    arriveAt(1020);
    input().down(1, 60, 1500);
    stepFrames(1);
    input().move(1, 60, 1700);
    stepFrames(1);
    const Point level = onScreen(button(1020));
    input().down(2, level.x, level.y);
    stepFrames(1);
    input().move(1, 62, 1701);
    stepFrames(1);
    input().up(2);
    step(1000);
    EXPECT_EQ(offeredLevel(), 1020);
    input().up(1);
}

TEST_F(MirelMap, TheWheelScrollsAndOpensNoLevelUnderThePointer) {
    arriveAt(1020);
    const double y = map().y();
    for (const double way : {250, 250, -125}) {
        input().scroll(onScreen(button(1020)), {0, way});
        stepFrames(2);
    }
    step(1000);
    EXPECT_EQ(map().y(), y + 375);
    EXPECT_EQ(offeredLevel(), 0);
}

TEST_F(MirelMap, KeepsFourLocationsAndTheButtonsOnScreen) {
    arriveAt(1076);
    EXPECT_THAT(locationsInMemory(), ElementsAre(3, 4, 5, 6, 7));
    EXPECT_FALSE(button(1031));
    scroll(-7000);
    EXPECT_THAT(locationsInMemory(), ElementsAre(2, 3, 4, 5, 7));
    scroll(-6000);
    EXPECT_THAT(locationsInMemory(), ElementsAre(1, 2, 3, 4, 7));
    EXPECT_EQ(map().y(), stage().height());
    EXPECT_TRUE(kit::reachable(button(1001)));
    EXPECT_TRUE(button(1001)->textField().onStage());
    EXPECT_FALSE(button(1076) || kit::findNode("number1076"));

    scroll(stage().height() - onScreen(button(1001)).y + 10);
    EXPECT_TRUE(button(1001)) << "half of it is still in sight";
    scroll(200);
    EXPECT_FALSE(button(1001));

    scroll(14'000, 250);
    EXPECT_THAT(locationsInMemory(), ElementsAre(3, 4, 5, 6, 7));
    EXPECT_EQ(map().y(), 6 * 2000 + 0.8 * 700) << "four fifths of the clouds";
    EXPECT_FALSE(seen("ComingSoon"));
}

struct MirelMapOnATallScreen : MirelMap {
    MirelMapOnATallScreen() : MirelMap({.backend = Backend::Null, .stageH = 3200}) {}
};

TEST_F(MirelMapOnATallScreen, CloudsReachBeyondTheOnlyOpenLocation) {
    arriveAt(1008);
    scroll(14'000, 250);
    const auto strips = kit::node<Sprite>("clouds").children();
    const double highest = std::ranges::min(strips, {}, [](DisplayObject* strip) { return strip->y(); })->y();
    EXPECT_LE(map().toGlobal({0, highest}).y, 0);
    EXPECT_GT(map().y(), 2000 + 0.8 * 700);
}

TEST_F(MirelMap, JumpsToAFarLevelAndEndsWhileItsPicturesLoad) {
    arriveAt(lastLevel());
    MirelWorldMap::setLastLevelClicked(1020);
    map().goToCurrentLevel();
    EXPECT_TRUE(BackLoading::checkBackLoading());
    step(1000);
    EXPECT_THAT(locationsInMemory(), ElementsAre(1, 2, 3, 4));
    EXPECT_NEAR(onScreen(button(1020)).y, stage().height() / 2, 1);
    EXPECT_TRUE(kit::reachable(button(1020)));

    MirelWorldMap::setLastLevelClicked(lastLevel());
    map().goToCurrentLevel();
    const Weak<MirelWorldMap> old = &map();
    rebuildMap();
    step(6000);
    EXPECT_FALSE(old);
    EXPECT_TRUE(kit::reachable(button(lastLevel())));
}

TEST_F(MirelMap, ForgetsTheTappedLevelOfSomebodyElseWhoHasComeFurther) {
    arriveAt(1008);
    const auto enterAs = [](const char* network, const char* id) {
        MirelWorldMap::setLastLevelClicked(1050);
        CurrentNetwork::setNetwork(network);
        Accounts::enter(id, id);
        rebuildMap();
        EXPECT_TRUE(kit::reachable(button(player().mirel_level()))) << id;
    };
    enterAs(CurrentNetwork::FBMOBILE, "ann");
    enterAs(CurrentNetwork::FBMOBILE, "bob");
}

TEST_F(MirelMap, AfterAWinTheAvatarWalksWhenTheDialogsHaveClosedAndTheNextLevelIsOffered) {
    arriveAt(1007);
    win(1007);
    const LevelStars& stars = *button(1007)->stars();
    EXPECT_EQ(stars.at(0)->alpha(), 0);
    step(5000);
    EXPECT_EQ(stars.at(2)->alpha(), 1);
    EXPECT_TRUE(standsOn(1007));
    EXPECT_FALSE(kit::findNode("shine"));
    const Texture* locked = button(1008)->upTexture();

    DialogManager::hideDialog(DialogManager::currentDialog(), true);
    step(900);
    for (const char* button : {"BtnMail", "PanelHeart"})
        EXPECT_FALSE(kit::reachable(&kit::node(button)) || isMapTouchedAt(button)) << button;
    EXPECT_FALSE(standsOn(1007) || kit::findNode("shine"));
    step(150);
    EXPECT_TRUE(standsOn(1008));
    EXPECT_TRUE(kit::findNode("shine", button(1008)));
    EXPECT_NE(button(1008)->upTexture(), locked);
    EXPECT_TRUE(kit::reachable(&kit::node("BtnMail")));
    step(2900);
    EXPECT_EQ(offeredLevel(), 0);
    step(100);
    EXPECT_EQ(offeredLevel(), 1008);
}

TEST_F(MirelMap, AfterAWinTheAvatarWalksAlsoWhenItsDialogCannotOpen) {
    arriveAt(1007);
    kit::replaceByEmptyPack(DialogPacks::LEVEL_EXIT);
    win(1007);
    step(1600);
    EXPECT_TRUE(standsOn(1008));
    EXPECT_FALSE(log->takeFaults().empty());
}

TEST_F(MirelMap, ARealWinOfALocationsLastLevelOpensTheNextLocation) {
    arriveAt(1030);
    EXPECT_FALSE(button(1031));
    play("r r g r\n b y b y\n y g y g", R"({"victory": {"1": 3}})", 1030);
    swap(Slot(2, 0), Slot(3, 0));
    ASSERT_TRUE(stepUntil([] { return DialogManager::isVisible(Dialogs::PopupLevelWin); }, 120'000));
    EXPECT_TRUE(standsOn(1030));
    while (Showroom::settle() && DialogManager::isDialogs())
        kit::tap("BtnCloseViolet");
    ASSERT_TRUE(stepUntil([] { return offeredLevel() == 1031; }, 5000));
    EXPECT_TRUE(standsOn(1031));
}

TEST_F(MirelMap, ATouchATutorialAWindowOrAnotherNetworkCallsTheAutomaticStartOff) {
    arriveAt(1015);
    const std::function<void()> interruptions[][2] = {
        {[] {},
         [] {
             kit::tap({40, 1000});
         }},
        {[] {}, [] { tutorialState().onScreen = true; }},
        {[] {}, [] { StartWindowsManager::instance().isPopupActive = true; }},
        {[] { EventManager::dispatch(ApplicationEvents(ApplicationEvents::SOCIAL_NETWORK_CHANGED)); }, [] {}},
    };
    for (const auto& [beforeWalk, afterWalk] : interruptions) {
        win(player().mirel_level());
        step(2000);
        beforeWalk();
        dismissDialogs();
        step(1500);
        afterWalk();
        step(5000);
        EXPECT_EQ(offeredLevel(), 0);
        tutorialState().onScreen = StartWindowsManager::instance().isPopupActive = false;
    }
    EXPECT_TRUE(standsOn(1018)) << "the last walk was dropped";
}

TEST_F(MirelMap, ATapOnAnotherLevelDuringTheWalkCallsTheAutomaticStartOff) {
    arriveAt(1013);
    for (const int next : {1014, 1015}) { // the second is a boss, whose start is another dialog
        win(player().mirel_level());
        step(2000);
        dismissDialogs();
        step(300);
        kit::tap(onScreen(button(1012)));
        step(6000);
        EXPECT_TRUE(standsOn(next));
        EXPECT_EQ(offeredLevel(), 1012);
        DialogManager::hideDialog(DialogManager::currentDialog(), true);
        step(1000);
        EXPECT_EQ(offeredLevel(), 0);
    }
}

TEST_F(MirelMap, TheWorldEndsWithoutAWalkAndThenPromisesMore) {
    const int end = lastLevel();
    arriveAt(end - 1);
    for (const int level : {end - 1, end}) {
        EXPECT_FALSE(seen("ComingSoon"));
        win(level);
        EXPECT_TRUE(standsOn(end));
        step(2000);
        dismissDialogs();
        step(6000);
        EXPECT_EQ(offeredLevel(), 0);
    }
    EXPECT_TRUE(seen("ComingSoon"));
    Language::changeLanguage(LangManager::RU);
    EXPECT_THAT(Inspection::textsOf(map()), testing::Contains(LangManager::get("coming_soon_text")));
    const int place = static_cast<int>(LocationList::locationsMW().size());
    EXPECT_THAT(locationsInMemory(), ElementsAre(place - 3, place - 2, place - 1, place));
    EXPECT_TRUE(kit::reachable(button(end)));
}

TEST_F(MirelMap, TwoFriendsAtMostStandAtALevelThatIsThere) {
    arriveAt(1008);
    for (const auto& [id, level] :
         {std::pair{"a", 1010}, {"b", 1010}, {"c", 1010}, {"d", 1016}, {"e", -1}, {"f", 1003}}) {
        const Ref<SocApiUser> person = kit::person(id);
        person->mirel_level = level;
        FriendsManager::instance().addAppFriend(person);
    }
    rebuildMap();
    std::string standing;
    for (DisplayObject* chip : kit::node<Sprite>("friends", &map()).children())
        standing += dynamic_cast<MapAvatar&>(*chip).person()->network_id;
    EXPECT_EQ(standing, "fba");
}

TEST_F(MirelMap, ATouchOnAFriendTellsTheirNameAlsoBeneathACrown) {
    arriveAt(1008);
    const Ref<SocApiUser> person = kit::person("a");
    person->first_name = "Ada";
    person->mirel_level = 1007;
    person->vip = true;
    FriendsManager::instance().addAppFriend(person);
    rebuildMap();
    kit::tap(kit::node("Vip", &kit::node("friends", &map())).boundsIn(nullptr).center());
    ASSERT_TRUE(kit::findNode(Hint::NODE_NAME));
    EXPECT_THAT(Inspection::textsOf(kit::node(Hint::NODE_NAME)), ElementsAre("Ada"));
}

TEST_F(MirelMap, BecomesReadyWhicheverPackIsBroken) {
    arriveAt(1020);
    for (const char* pack : {"MW_Clouds", "MW_Location2Bg", "AnimPoint", "MW_Config", "MW_Points"}) {
        SCOPED_TRACE(pack);
        kit::replaceByEmptyPack(pack);
        rebuildMap();
        scroll(500);
        EXPECT_FALSE(BackLoading::checkBackLoading());
    }
    log->takeFaults();
}

} // namespace
} // namespace game
