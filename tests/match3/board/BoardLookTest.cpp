/*
 * Checks how a board built from text is drawn: rotation and place of tiles, roads and exits, the
 * look of an idling bonus piece, and the icons of element kinds.
 */
#include "engine/display/Image.h"
#include "kit/Packs.h"
#include "kit/TextBoard.h"

using namespace game;
using BoardLook = kit::BoardArtTest;

TEST_F(BoardLook, BackTilesTurnTowardTheirNeighbours) {
    const Ref<FruitField> field = kit::boardOf(". # #\n"
                                               ". . .+platform");
    const Sprite& tiles = *field->backRect();
    // Of the four cells, the platform gets no back tile. The tiles follow the rows, so index 2 is
    // the cell at (1, 1).
    ASSERT_EQ(tiles.count(), 3);
    EXPECT_DOUBLE_EQ(tiles.at(0)->rotation(), -PI / 2);
    EXPECT_EQ(tiles.at(1)->scaleX(), -1);
    EXPECT_EQ(tiles.at(1)->scaleY(), 1);
    EXPECT_EQ(tiles.at(2)->position(), Slot(1, 1).center());
    field->dispose();
}

TEST_F(BoardLook, RoadsAndExitsTurnAndTravelWithTheirCell) {
    const Ref<FruitField> field = kit::boardOf(".+platform+@ballExit #", R"({"ballGround": [[113]],
        "ballDrop": [{"id": 12, "x": 0, "y": 0, "rotation": 90}]})");
    DisplayObject& road = *field->roadLayer()->at(0);
    DisplayObject& exit = *field->cellEffectsLayer()->at(1); // above the focus frame
    // Adding a cell at another slot moves it, and its road must move along rather than be drawn a
    // second time.
    field->addCell(field->getCellAt(Slot(0, 0)), Slot(1, 0));
    EXPECT_EQ(field->roadLayer()->count(), 1);
    for (const DisplayObject* picture : {&road, &exit}) {
        // Compares angles up to whole turns, so -90 and 270 degrees both pass.
        EXPECT_DOUBLE_EQ(std::remainder(picture->rotation() + PI / 2, 2 * PI), 0);
        EXPECT_EQ(picture->position(), Slot(1, 0).center());
    }
    field->dispose();
}

TEST_F(BoardLook, ABonusShowsItsOwnBottleAlsoAfterIdling) {
    const Ref<FruitField> field = kit::boardOf("r3");
    Fruit& fruit = *field->getFruitAt(Slot(0, 0));
    EXPECT_TRUE(fruit.isIdleState());
    // Idling starts at a time the test doesn't know, so it waits up to 20 seconds for it.
    ASSERT_TRUE(stepUntil([&] { return !fruit.isIdleState(); }, 20'000));
    EXPECT_FALSE(fruit.image()->visible());
    EXPECT_EQ(fruit.container()->count(), 2);
    field->dispose();
}

TEST_F(BoardLook, EveryIconOfTheKindsIsInThePacks) {
    for (const ElementKind& kind : ElementKind::all())
        EXPECT_TRUE(kind.icon.empty() || Fruit::getStaticIcon(kind.codes.last)) << kind.codes.last;
}
