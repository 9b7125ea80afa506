/*
 * Checks the two dialogs about friends who were beaten, one for a better score on a level and one
 * for getting further than a friend. Both have a share button, and the tests compare what the
 * player sees with the wall post and the report that follow from it.
 */
#include "WinTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

using Beaten = WinTest;

TEST_F(Beaten, ThePedestalShowsPointsAndThePostNamesTheFirstOfTheBest) {
    const kit::Reports reports;
    logIn(1017);
    Showroom::giveVip();
    FriendsManager::instance().getFriendById("1")->vip = true;
    show(Dialogs::PopupBeatRecord({1017, 130, {{"3", 80000}, {"1", 90000}, {"2", 90000}}}));
    std::vector<std::string> places;
    for (const char* place : {"1", "2", "3"})
        places.push_back(concat(text(concat("PanelPedestal.tfName", place)), " ",
                                text(concat("PanelPedestal.tfPoints", place)),
                                isSeen(concat("ContainerAva", place, ".Vip")) ? " VIP" : ""));
    // The own 130 is shown as 130000. The other places take the first two friends in the order
    // given, not by points, so the third one, with 90000, is left out.
    EXPECT_THAT(places, ElementsAre("Me 130000 VIP", "Cleo 80000", "Anna 90000 VIP"));

    facebook->answerMs = 3000;
    // The answer takes 3 seconds, but the dialog is gone sooner: it does not wait for it.
    click("BtnTell");
    step(1000);
    EXPECT_EQ(openDialog(), DialogId());
    // Two friends have the most points, 90000. The post names the one who comes first in the list.
    EXPECT_THAT(facebook->wallTitles, ElementsAre(HasSubstr("Anna")));
    EXPECT_THAT(reports.posts(), ElementsAre("popup_record_broken 17 77"));
}

TEST_F(Beaten, AloneOnThePedestalThereIsNobodyToTell) {
    logIn(1017);
    show(Dialogs::PopupBeatRecord({1017, 100, {}}));
    EXPECT_EQ(text("PanelPedestal.tfName2") + text("PanelPedestal.tfName3"), "");
    click("BtnTell");
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("Error No Friend Found")));
    // The button stays dead, as another tap would find nobody either.
    EXPECT_FALSE(canTouch("BtnTell"));
    EXPECT_THAT(followers(), IsEmpty());
}

TEST_F(Beaten, TheOvertakingIsReportedWithTheFriendsIdAndWithoutAFriendNotPosted) {
    const kit::Reports reports;
    logIn(1022);
    // The second id belongs to no friend. Its dialog closes as well, but leaves neither a post nor
    // a report, so both lists below hold one entry.
    for (const char* id : {"2", "a stranger"}) {
        show(Dialogs::PopupBeatFriendProgress({1022, id}));
        EXPECT_EQ(text("tfLevel"), "22 level");
        click("BtnTell");
        settle();
        EXPECT_EQ(openDialog(), DialogId());
    }
    EXPECT_THAT(facebook->wallTitles, ElementsAre(HasSubstr("Bob")));
    EXPECT_THAT(reports.posts(), ElementsAre("popup_outrun_friend 22 2"));
}

} // namespace
} // namespace game
