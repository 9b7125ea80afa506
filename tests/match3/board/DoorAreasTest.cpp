#include "kit/BoardTest.h"
#include "match3/board/covers/CellDoorEffect.h"

using namespace game;
using Doors = kit::BoardTest;

namespace {

/// The area colour of each slot of the first rows and columns, rows parted by blanks.
std::string areasOf(const FruitField& field, int width, int height) {
    std::string text;
    for (int y = 0; y < height; ++y) {
        text += y > 0 ? " " : "";
        for (int x = 0; x < width; ++x)
            text += std::to_string(field.getDoorColor(Slot(x, y)));
    }
    return text;
}

} // namespace

TEST_F(Doors, ClosedLinesEncloseAreas) {
    const std::pair<const char*, const char*> CASES[] = {{". .+<>^_b . .\n. . . .\n. . . .", "0500 0000 0000"},
                                                         {".+<^r .+>^r .+<^g .+>^g\n"
                                                          ".+<_r .+>_r .+<_g .+>_g\n"
                                                          ". . . .",
                                                          "1144 1144 0000"},
                                                         // Beside a hole the runs are not bounded at both ends.
                                                         {".+<^v .+^v .+>^v .\n"
                                                          ".+<v  #    .+>v  .\n"
                                                          ".+<_v .+_v .+>_v .",
                                                          "6660 0000 6660"},
                                                         // Without a floor only the top row is found from below.
                                                         {".+<^w .+^w .+^w .+>^w\n"
                                                          ".+<w  .    .    .+>w\n"
                                                          ".+<w  .    .    .+>w",
                                                          "2222 0000 0000"},
                                                         {".+<^w .+^w .+^w+>b .\n"
                                                          ".+<w  .    .+>b    .\n"
                                                          ".+<_w .+_w .+_w+>b .",
                                                          "2220 2250 2220"}};
    for (const auto& [drawing, areas] : CASES)
        EXPECT_EQ(areasOf(build(drawing), 4, 3), areas) << drawing;
}

TEST_F(Doors, AnAreaThatWasOpenWhilePlatformsMovedCanCloseAgain) {
    FruitField& field = build(".+<>^_y .+<>^_g");
    field.setDoorsState({.color = COLOR_YELLOW, .open = true, .topBottom = true});
    field.initCloseArea();
    EXPECT_EQ(areasOf(field, 2, 1), "04");
    EXPECT_EQ(kit::boardText(field), ". .+<>^_g\n");
    field.setDoorsState({.color = COLOR_YELLOW, .open = false, .topBottom = true});
    EXPECT_EQ(areasOf(field, 2, 1), "34");
    field.resetCloseArea();
    EXPECT_EQ(areasOf(field, 2, 1), "00");
}

TEST_F(Doors, ADoorWithoutLinesHasARedOneOnTop) {
    const char* level = R"({"doors": [[1, 1, 1]], "doorsConfig": [{"x": 1, "y": 0, "lines": {"0": 2, "top": 3}},
                                                                   {"x": 2, "y": 0, "lines": {"4": {"id": 4, "color": 5}}}]})";
    EXPECT_EQ(kit::boardText(build(". . .", level)), ".+^r .+^r .+_b\n");
}

TEST_F(Doors, AWayIsOpenWhenEveryCrossingIs) {
    const struct {
        const char* drawing;
        Slot to;
        bool open;
    } CASES[] = {{".+<>^_r", {0, 0}, true},
                 {". . .+<r .", {3, 0}, false},
                 {". . .+>r .", {3, 0}, false},
                 {". . . .+>r", {3, 0}, true},
                 {". .+>r #", {2, 0}, false},
                 {". . .\n. . .+_r\n. . .", {2, 2}, false},
                 {". . .\n. . .+^r\n. . .", {2, 2}, true},
                 {".+_r . .\n. . .", {2, 1}, false},
                 {".+>r .\n. #", {1, 1}, true}};
    for (const auto& c : CASES)
        EXPECT_EQ(build(c.drawing).isDoorOpen(Slot(0, 0), c.to), c.open) << c.drawing;
}

TEST_F(Doors, ASlideNeedsOneOpenWayRoundTheCorner) {
    const std::pair<const char*, bool> CASES[] = {{".+>r .\n. .", true},
                                                  {".+>r .\n.+>r .", false},
                                                  {".+_r .\n. .+^r", false},
                                                  {". .+_r\n. .", true},
                                                  {". .+_r\n# .", false}};
    for (const auto& [drawing, open] : CASES)
        EXPECT_EQ(build(drawing).canDiagFallThroughDoor(Slot(0, 0), Slot(1, 1)), open) << drawing;
}
