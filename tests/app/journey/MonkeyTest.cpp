/*
 * Plays the monkey robot with fixed seeds and then tests the parts that its verdicts rest on.
 * Whole runs come first: undisturbed ones must report nothing, and sabotaged ones must name what
 * was broken. After that, Fingers and Book are fed by hand and write what they cannot accept into
 * a Diary, so an empty list of findings means that everything was explained. Drive is tested on
 * its own, by ending one run after a freeze and reading its files in a second.
 */
#include "robot/monkey/Monkey.h"

#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/formats/Json.h"
#include "engine/input/Input.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"
#include "kit/Gestures.h"
#include "kit/Outside.h"
#include "kit/TemporaryFolder.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserLevels.h"
#include "robot/monkey/Book.h"
#include "robot/monkey/Drive.h"
#include "robot/monkey/Fingers.h"
#include "server/Connection.h"
#include "state/ScreenState.h"
#include "ui/root/Root3d.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::HasSubstr;

class MonkeySeed : public testing::TestWithParam<std::uint64_t> {};

TEST_P(MonkeySeed, FindsNothing) {
    const Monkey::Report report = Monkey{.steps = 400, .seed = GetParam(), .diaryLines = 40}.play();
    EXPECT_EQ(report.findings, "") << report.diary;
}

INSTANTIATE_TEST_SUITE_P(Monkey, MonkeySeed, testing::Values(1, 2, 3, 4));

TEST(Monkey, RepeatsARunExactly) {
    const Monkey monkey{.steps = 150, .seed = 5, .diaryLines = 10'000};
    // Both runs share one process, so whatever the first leaves in global state and the second
    // picks up shows as a difference here.
    EXPECT_EQ(monkey.play().diary, monkey.play().diary);
}

TEST(Monkey, NoticesWhenTheGameIsBroken) {
    // Each pair holds a part of the expected finding and the sabotage that must lead to it. The
    // last one starts a second level from the callback of the first.
    const std::pair<const char*, void (*)()> breakages[] = {
        {"no touch is taken", [] { Root3d::instance().setTouchable(false); }},
        {"the back key does nothing", [] { screenState().turnWheel = true; }},
        {"uncaught: broken", [] { after(0, [] { throw Error("broken"); }); }},
        {"left on the stage", [] { stage().add(make<Quad>(1, 1, 0)); }},
        {"nothing explains +1 coins", [] { Connection::sendAddCoins(1); }},
        {"nothing explains +1 of item 17", [] { UserBoosters::addToBooster(17, 1); }},
        {"lives in place of", [] { Connection::processResponseObject(parseJson(R"({"user": {"life": 1}})"), true); }},
        {"has taken two lives", [] { Connection::startLevel({}, [] { Connection::startLevel({}, {}); }); }},
    };
    // One step is enough for these breakages. The parentheses around the Monkey keep the commas
    // within its braces from splitting the macro's arguments.
    for (const auto& [finding, breakIt] : breakages)
        EXPECT_THAT(
            (Monkey{.steps = 1, .seed = 2, .sabotage = [breakIt = breakIt](int) { breakIt(); }}.play().findings),
            HasSubstr(finding));
}

TEST(Monkey, NoticesWhatIsWrongWithAWin) {
    const auto dimStars = [] {
        // The sabotage can run while no star bar is shown, so a star that is not found is passed
        // over.
        for (const char* star : {"ProgressStarActive1", "ProgressStarsOverflow"})
            if (DisplayObject* shown = kit::findNode(star))
                shown->setVisible(false);
    };
    const std::pair<const char*, std::function<void()>> breakages[] = {
        {"is lost", [] { UserLevels::setLevels(nullptr); }},
        {"the star bar has led to 0 stars", dimStars},
    };
    for (const auto& [finding, breakIt] : breakages) {
        // These findings are about a win, so the run must be long enough to reach one, unlike the
        // single step above.
        const Monkey monkey{.steps = 5000, .seed = 2, .sabotage = [breakIt = breakIt](int) { breakIt(); }};
        EXPECT_THAT(monkey.play().findings, HasSubstr(finding));
    }
}

/// A row, or something on a map, that gives way to the next when a finger lifts on it.
TEST(Fingers, TellATapFromWhatIsNone) {
    static constexpr Point PLACE{500, 500};
    const auto tap = [] { kit::tap(PLACE); };
    const auto swipe = [] { kit::drag(PLACE, PLACE + Point{0, 60}); };
    // The second finger goes down first and lifts last, so the whole tap happens while it rests.
    const auto pinch = [] {
        input().down(2, 10, 10);
        kit::tap(PLACE);
        input().up(2);
    };
    // No time passes between these taps, which is what sets them apart from tapAgain.
    const auto tapTwice = [] {
        kit::tap(PLACE);
        kit::tap(PLACE);
    };
    const auto tapAgain = [] {
        kit::tap(PLACE);
        step(300);
        kit::tap(PLACE);
    };
    // The ground decides as much as the gesture: the same swipe is a finding on a vertical list
    // but not where nothing scrolls, and two fingers are one on a map but not on a list.
    const struct {
        const char* what;
        std::function<void()> gesture;
        Scrolling ground;
        int findings;
    } CASES[] = {
        {"a tap on a row", tap, Scrolling::Vertical, 0},
        {"a tap on a map", tap, Scrolling::Both, 0},
        {"a swipe over a button", swipe, Scrolling::None, 0},
        {"a swipe over a row", swipe, Scrolling::Vertical, 1},
        {"two fingers on a list", pinch, Scrolling::Vertical, 0},
        {"two fingers on a map", pinch, Scrolling::Both, 1},
        {"a double tap on a row", tapTwice, Scrolling::Vertical, 1},
        {"two taps on a row", tapAgain, Scrolling::Vertical, 0},
    };
    for (const auto& [what, gesture, ground, findings] : CASES) {
        // Each case gets a run of its own, so no touch, row or clock time carries over from the
        // case before.
        const eng::Run run({.backend = Backend::Null});
        engine().start();
        const auto rows = make<Sprite>();
        rows->setScrolling(ground);
        stage().add(rows);
        // Both rows cover PLACE. When the first hides, the other is there for the next tap, so a
        // double tap can set off two rows.
        for (int count = 0; count < 2; ++count) {
            const auto row = make<Quad>(1000, 1000, 0);
            rows->add(row);
            row->on(TouchEvent::TOUCH, row, [&row = *row](TouchEvent& event) {
                if (event.touch(&row, TouchPhase::Ended))
                    row.setVisible(false);
            });
        }
        Diary diary(0);
        Fingers fingers;
        stage().on(TouchEvent::TOUCH, rows, [&](TouchEvent& event) { fingers.follow(event, *rows, diary); });
        gesture();
        EXPECT_EQ(diary.findings.size(), findings) << what;
    }
}

TEST(Book, WantsWhatWasPaidForOnceAlsoAfterAKill) {
    Diary diary(0);
    Book book(diary, {.stock = {{COINS, 5}}});
    // The pack is paid for, so its 30 coins must come. The stock starts at 5.
    book.add({"pack", Claim::Kind::Owed, {{{{COINS, 30}}}}});
    book.noteKill();
    // The stock is still 5 after the kill, so the pack stays a debt and is not written off.
    book.audit({.stock = {{COINS, 5}}});
    EXPECT_THAT(book.debts(), testing::ElementsAre("pack"));

    // 5 + 30 = 35 settles the debt exactly.
    book.audit({.stock = {{COINS, 35}}});
    EXPECT_TRUE(book.debts().empty());
    EXPECT_TRUE(diary.findings.empty());

    // Another 30 coins make 65, but the pack was used up by the audit before, so nothing explains
    // them.
    book.audit({.stock = {{COINS, 65}}});
    EXPECT_EQ(diary.findings.size(), 1u);
}

TEST(Book, AddsUpAllSalesThatAreCreditedTogether) {
    // The nine packs add up to 17050 coins. With an excess of 1 the stock is 17051, which no
    // choice of packs can give, as their counts are all multiples of 10.
    for (const int excess : {0, 1}) {
        Diary diary(0);
        Book book(diary, {});
        int coins = excess;
        for (const int count : {50, 100, 260, 540, 1120, 1980, 2900, 4100, 6000}) {
            coins += count;
            book.add({concat("pack of ", count), Claim::Kind::Owed, {{{{COINS, count}}}}});
        }
        book.audit({.stock = {{COINS, coins}}});
        EXPECT_EQ(diary.findings.size(), excess);
    }
}

TEST(Book, TakesTwoPurchasesForThoseAndNotForABonusThatNeedNotCome) {
    Diary diary(0);
    Book book(diary, {});
    book.add({"bonus", Claim::Kind::Offered, {{{{COINS, 50}}}}});
    book.add({"pack", Claim::Kind::Owed, {{{{COINS, 25}}}}});
    book.add({"pack", Claim::Kind::Owed, {{{{COINS, 25}}}}});
    // The 50 coins fit the bonus as well as the two packs of 25. The book must choose the packs,
    // because they are owed and the bonus may never come.
    book.audit({.stock = {{COINS, 50}}});
    EXPECT_TRUE(book.debts().empty());
    // The next 50 coins are then explained by the bonus, which is still open.
    book.audit({.stock = {{COINS, 100}}});
    EXPECT_TRUE(diary.findings.empty());
}

TEST(Book, KeepsWhatThisMachinesStoreOwesWhenTheSaveOfAnotherTakesOver) {
    Diary diary(0);
    Book book(diary, {.stock = {{COINS, 5}}});
    book.add({.what = "pack", .kind = Claim::Kind::Owed, .deals = {{{{COINS, 30}}}}, .order = "order1"});
    book.add({"letter", Claim::Kind::Owed, {{{{COINS, 3}}}}}); // it may have been opened there
    // 5 coins with both claims make 38 at most, so 200 can only come from another save.
    EXPECT_FALSE(book.explains({.stock = {{COINS, 200}}}));
    book.takeOver({{COINS, 200}}, {}, {});
    book.join();
    book.audit({.stock = {{COINS, 200}}});
    EXPECT_TRUE(diary.findings.empty());
    // The pack has an order and stays owed after the takeover. The letter has none and is dropped
    // without a finding.
    EXPECT_THAT(book.debts(), testing::ElementsAre("pack"));
}

TEST(Drive, HasAfterAKillWhatWasWrittenBefore) {
    const kit::TemporaryFolder folder;
    Drive drive(folder.path());
    {
        const eng::Run run({.backend = Backend::Null, .storageDir = drive.storage()});
        kit::putFile("first", "old");
        // The writes are put off so that they happen within freezeAtWrite and not before it.
        after(0, [] {
            kit::putFile("first", "new");
            kit::putFile("second", "new");
        });
        EXPECT_TRUE(drive.freezeAtWrite(1, 100));
        // The running game does not notice the freeze and still sees its second file.
        EXPECT_TRUE(files().exists("second"));
    }
    drive.thaw();
    // The run above has ended, so this one reads only what the drive kept: the first new write,
    // but not the second.
    const eng::Run run({.backend = Backend::Null, .storageDir = drive.storage()});
    EXPECT_EQ(files().readText("first"), "new");
    EXPECT_FALSE(files().exists("second"));
}

TEST(Book, LeavesToAPersonWhatIsKeptForThem) {
    Diary diary(0);
    Book book(diary, {});
    book.add({"spin", Claim::Kind::Owed, {{{{COINS, 30}}}}});
    book.add({"pack", Claim::Kind::Owed, {{{{COINS, 10}}}}});
    // The copy goes without the claim on the spin, while the original keeps it.
    Book copy = book.copyForOther("spin");
    EXPECT_FALSE(copy.claim("spin"));
    EXPECT_TRUE(copy.claim("pack"));
    EXPECT_TRUE(book.claim("spin"));
}

TEST(Book, TellsPurchasesAtOnePriceApartByTheLives) {
    // All three purchases turn 30 coins into 11, so the price cannot tell them apart. Only the
    // deal for lives fills them up: with 5 of 5 it must be the one used, and with 0 it must stay
    // open.
    for (const int lives : {0, 5}) {
        Diary diary(0);
        Book book(diary, {.stock = {{COINS, 30}}, .maxLives = 5, .refillSec = 1800});
        book.add({"item", Claim::Kind::Offered, {{{{COINS, -19}}}}});
        book.add({"lives", Claim::Kind::Offered, {{{{COINS, -19}}, true}}});
        book.add({"another item", Claim::Kind::Offered, {{{{COINS, -19}}}}});
        book.audit({.stock = {{COINS, 11}}, .lives = lives, .maxLives = 5, .refillSec = 1800});
        EXPECT_TRUE(diary.findings.empty()) << lives;
        EXPECT_EQ(!book.claim("lives"), lives == 5);
    }
}

} // namespace
} // namespace game
