#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/input/TouchEvent.h"
#include "kit/EngineTest.h"
#include "kit/Gestures.h"
#include "ui/lists/TileList.h"

#include <numeric>

namespace game {
namespace {

using testing::ElementsAre;

/// 100 × 100, and named after its item.
class Row : public ItemRenderer<int, Quad> {
public:
    Row() : ItemRenderer(100, 100) {}

private:
    void showItem() override { setName("item" + std::to_string(data())); }
};

class Lists : public kit::EngineTest {
protected:
    static Ref<Sprite> host(double width, double height) {
        const auto node = make<Sprite>();
        node->add(make<Quad>(width, height, 0, 0));
        stage().add(node);
        return node;
    }

    void fill(int count, int first = 0) {
        std::vector<int> items(count);
        std::iota(items.begin(), items.end(), first);
        list->setDataProvider(items);
        list->updateDataProvider();
    }

    /// Three rows a page, 315 apart.
    void column(int count) {
        list = make<List>(host(100, 320), rowsOf<Row>(), List::VERTICAL);
        list->setVgap(5);
        fill(count);
    }

    /// Where the pane lies after each step: '>' forward, '<' back.
    std::vector<double> positionsAfter(std::string_view steps) {
        std::vector<double> positions;
        for (const char way : steps) {
            way == '>' ? list->scrollNext() : list->scrollPrev();
            step(600);
            const Point pane = list->currentPage()->getParent()->parent()->position();
            positions.push_back(pane.x + pane.y);
        }
        return positions;
    }

    std::vector<int> builtPages() const {
        std::vector<int> built;
        for (int page = 0; page < list->pageCount(); ++page)
            if (list->getPageFromIndex(page)->childCount() > 0)
                built.push_back(page);
        return built;
    }

    Ref<List> list;
};

TEST_F(Lists, AShortLastPageEndsWithTheWindowAndTheStepBackLandsOneGapOff) {
    column(8);
    EXPECT_THAT(positionsAfter("<>>><<"), ElementsAre(0, -315, -520, -520, -310, 0));
}

TEST_F(Lists, AFullLastPageStandsLikeTheOthers) {
    column(9);
    EXPECT_THAT(positionsAfter(">>><<"), ElementsAre(-315, -630, -630, -315, 0));
}

TEST_F(Lists, AGridAlignsItsEndOnlyWithGaps) {
    const auto grid = make<TileList>(host(330, 100), 3, 1, rowsOf<Row>(), 10);
    list = grid;
    fill(7);
    EXPECT_THAT(positionsAfter(">><<"), ElementsAre(-330, -440, -330, 0));
    grid->useGaps = false;
    EXPECT_THAT(positionsAfter(">><"), ElementsAre(-330, -660, -330));
}

TEST_F(Lists, AGridIsFilledRowByRowAndSpreadOverItsContainer) {
    const auto grid = make<TileList>(host(300, 480), 2, 4, rowsOf<Row>(), 7, List::VERTICAL);
    list = grid;
    grid->spreadRowsOver(100);
    EXPECT_EQ(grid->vgap(), 0);
    grid->spreadRowsOver(480); // landscape, until the screen is known
    fill(5);
    EXPECT_EQ(kit::node("item3").position(), (Point{107, 240}));
    EXPECT_FALSE(grid->canScrollNext());
}

TEST_F(Lists, OnlyThePagesNearTheWindowHaveRows) {
    column(14);
    EXPECT_THAT(builtPages(), ElementsAre(0));
    positionsAfter(">>>");
    EXPECT_THAT(builtPages(), ElementsAre(2, 3));
    positionsAfter(">");
    EXPECT_THAT(builtPages(), ElementsAre(2, 3, 4));
    positionsAfter("<<");
    EXPECT_THAT(builtPages(), ElementsAre(1, 2));
}

TEST_F(Lists, AJumpIsOverWhenItReturnsAndANewProviderBeginsAgain) {
    column(14);
    std::vector<std::string> told;
    for (const char* type : {UIControlEvent::SCROLL_START, UIControlEvent::SCROLL_COMPLETE})
        list->on(type, list, [&](Event& event) { told.push_back(event.type); });
    for (const int page : {0, 5, -1, 4})
        list->scrollToPage(page);
    EXPECT_THAT(told, ElementsAre("scrollStart", "scrollComplete"));
    EXPECT_THAT(builtPages(), ElementsAre(3, 4));
    EXPECT_EQ(kit::node("item12").toGlobal({}).y, 0);

    list->scrollPrev();
    step(100);
    fill(4, 100);
    step(600);
    EXPECT_FALSE(list->isScrolling());
    EXPECT_EQ(kit::node("item100").toGlobal({}).y, 0);
    fill(0);
    list->scrollNext();
    EXPECT_EQ(list->currentPage(), nullptr);
}

TEST_F(Lists, ASwipeIsOneMoveOfThirtyUnits) {
    column(14);
    list->setUseTouchScroll(true);
    kit::press({50, 300});
    for (const double y : {271, 242, 213})
        kit::moveTo({50, y});
    EXPECT_EQ(list->pageIndex(), 0);
    kit::moveTo({50, 183});
    EXPECT_EQ(list->pageIndex(), 1);
    for (const double y : {100, 10})
        kit::moveTo({50, y});
    kit::release();
    EXPECT_EQ(list->pageIndex(), 1);

    step(600);
    input().down(Input::MOUSE, 50, 300);
    for (double y = 300; y > 0; y -= 3) {
        stepFrames(1);
        input().move(Input::MOUSE, 50, y);
    }
    input().up(Input::MOUSE);
    EXPECT_EQ(list->pageIndex(), 2) << "a mouse that goes on and on";
}

TEST_F(Lists, WhatSwipesPressesNoRow) {
    column(4);
    list->setUseTouchScroll(true);
    step(300);
    DisplayObject& row = kit::node("item1");
    int presses = 0;
    row.on(TouchEvent::TOUCH, &row,
           [&](TouchEvent& event) { presses += event.touch(&row, TouchPhase::Ended) ? 1 : 0; });
    const struct {
        int pointer;
        double step;
        int steps;
        int page;
        int presses;
    } CASES[] = {
        {Input::FINGER, 29, 1, 0, 1},
        {Input::FINGER, 40, 1, 0, 0}, // there is no page before
        {Input::FINGER, -10, 8, 0, 0},
        {Input::MOUSE, -15, 7, 1, 0}, // by one row, so that it ends on the one that it began on
    };
    for (const auto& [pointer, step, steps, page, pressed] : CASES) {
        const Point from = kit::Spot(&row).point;
        presses = 0;
        input().down(pointer, from.x, from.y);
        for (int moved = 1; moved <= steps; ++moved) {
            stepFrames(10);
            input().move(pointer, from.x, from.y + moved * step);
        }
        stepFrames(1);
        input().up(pointer);
        stepFrames(60);
        EXPECT_EQ(list->pageIndex(), page);
        EXPECT_EQ(presses, pressed) << steps << " steps of " << step;
    }
}

TEST_F(Lists, AFingerThatRestsOnItKeepsNoOtherFromTappingAndPressesNothingWhenItSwipes) {
    column(4);
    list->setUseTouchScroll(true);
    step(300);
    std::string pressed;
    for (const char* name : {"item0", "item1"}) {
        DisplayObject& row = kit::node(name);
        row.on(TouchEvent::TOUCH, &row, [&, name](TouchEvent& event) {
            if (event.touch(&row, TouchPhase::Ended))
                pressed += name;
        });
    }
    const Point thumb = kit::Spot("item0").point, other = kit::Spot("item1").point;
    input().down(Input::FINGER, thumb.x, thumb.y);
    stepFrames(1);
    input().down(Input::FINGER + 1, other.x, other.y);
    stepFrames(1);
    input().move(Input::FINGER, thumb.x, thumb.y + 1);
    stepFrames(1);
    input().up(Input::FINGER + 1);
    stepFrames(1);
    EXPECT_EQ(pressed, "item1");

    input().move(Input::FINGER, thumb.x, thumb.y - 35);
    stepFrames(1);
    input().up(Input::FINGER);
    stepFrames(1);
    EXPECT_EQ(pressed, "item1");
    EXPECT_EQ(list->pageIndex(), 1);

    step(600);
    for (const int finger : {Input::FINGER, Input::FINGER + 1}) {
        input().down(finger, thumb.x, thumb.y);
        stepFrames(1);
    }
    input().move(Input::FINGER + 1, thumb.x, thumb.y + 35);
    stepFrames(1);
    EXPECT_EQ(list->pageIndex(), 0) << "the other swipes";
}

TEST_F(Lists, WhatComesUnderADoubleTapHearsNothingOfIt) {
    column(4);
    const auto mayBeTapped = [](const char* row) { return kit::reachable(&kit::node(row)); };
    EXPECT_FALSE(mayBeTapped("item0"));
    step(300);
    EXPECT_TRUE(mayBeTapped("item0"));
    list->refreshDataProvider(true);
    EXPECT_TRUE(mayBeTapped("item0")) << "it shows the same as before";

    list->setDataProvider(std::vector{10, 11, 12, 13});
    list->refreshDataProvider();
    EXPECT_FALSE(mayBeTapped("item10")) << "its price would be paid twice";
    step(300);
    list->scrollNext();
    step(200);
    EXPECT_FALSE(mayBeTapped("item12")) << "it is on its way";
}

TEST_F(Lists, TheWheelTurnsOnePageAndHoldsNoRowAtTheEnd) {
    column(4);
    for (const bool isSwiped : {false, true}) {
        list->setUseTouchScroll(isSwiped);
        input().scroll({50, 300}, {0, -240});
        step(600);
        EXPECT_EQ(list->pageIndex(), isSwiped ? 1 : 0);
    }
    input().scroll({50, 300}, {0, -240});
    step(100);
    EXPECT_TRUE(kit::reachable(&kit::node("item3")));
}

TEST_F(Lists, TheFineStepsOfATouchpadTurnAPageToo) {
    column(4);
    list->setUseTouchScroll(true);
    for (int fine = 0; fine < 10; ++fine) {
        input().scroll({50, 300}, {0, -4});
        stepFrames(1);
    }
    EXPECT_EQ(list->pageIndex(), 1);
}

TEST_F(Lists, ARefreshReachesTheRowsThatAreBuiltLaterToo) {
    column(4);
    const DisplayObject& first = kit::node("item0");
    list->setDataProvider(std::vector{10, 11, 12, 13});
    list->refreshDataProvider();
    EXPECT_EQ(first.name(), "item10");
    list->scrollNext(true);
    EXPECT_NE(kit::findNode("item13"), nullptr);
}

TEST_F(Lists, AWindowSmallerThanARowStillShowsOneAPage) {
    list = make<List>(host(50, 50), rowsOf<Row>());
    fill(3);
    EXPECT_EQ(list->pageCount(), 3);
}

TEST_F(Lists, ItsRowsEndWithTheHostAlsoInMidStep) {
    column(8);
    const Weak<DisplayObject> row = &kit::node("item0");
    list->scrollNext();
    stage().removeAll();
    step(600);
    fill(3);
    EXPECT_EQ(row, nullptr);
    EXPECT_EQ(list->pageCount(), 0);
}

TEST_F(Lists, TheEndAndTheStartAreOneSlideAway) {
    column(14);
    const auto isItem = [](int wanted) {
        return [wanted](const std::any& item) { return std::any_cast<int>(item) == wanted; };
    };
    EXPECT_EQ(std::pair(list->getPageIndex(isItem(13)), list->getPageIndex(isItem(14))), std::pair(4, -1));
    list->scrollToEnd();
    step(300);
    EXPECT_EQ(kit::node("item13").toGlobal({}).y, 215) << "the last row ends with the page";
    EXPECT_THAT(builtPages(), ElementsAre(0, 3, 4));
    list->scrollToStart();
    step(300);
    EXPECT_EQ(kit::node("item0").toGlobal({}).y, 0);
    list->move(7, 9);
    EXPECT_EQ(kit::node("item0").toGlobal({}), (Point{7, 9}));
}

} // namespace
} // namespace game
