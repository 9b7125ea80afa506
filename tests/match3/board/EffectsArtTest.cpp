// What only shows with the real pictures.
#include "assets/TesselAssets.h"
#include "core/util/Printable.h"
#include "engine/time/Run.h"
#include "kit/LevelTest.h"
#include "kit/Packs.h"

#include "match3/board/covers/CellIceEffect.h"
#include "match3/play/LoseCondition.h"

using namespace game;

namespace {

constexpr int ROW_BOTTLE = RANK_4H + COLOR_RED;
constexpr double LEAF_MS = 1300;

class EffectsArt : public kit::LevelTest {
protected:
    EffectsArt() : LevelTest(kit::withPacks()) { kit::loadBoardPacks(); }
};

} // namespace

TEST_F(EffectsArt, ALeafCountsOnArrivalUnlessTheLimitIsNear) {
    for (const int moves : {4, 3}) {
        play(withSpareMove("g+maple2"), concat(R"({"victory": {"150": 9}, "moveLimit": )", moves, "}"));
        hit({0, 0}, ROW_BOTTLE);
        EXPECT_EQ(collected(MAPLE), moves == 3);
        game().loseCondition()->setLeft(2);
        step(LEAF_MS);
        EXPECT_EQ(collected(MAPLE), 1);
    }

    play(withSpareMove("g+maple2"), R"({"victory": {"150": 9}})");
    hit({0, 0}, ROW_BOTTLE);
    game().restartLevel();
    step(LEAF_MS);
    EXPECT_EQ(collected(MAPLE), 0) << "a leaf does not land in the next game";
}

TEST_F(EffectsArt, IceShowsTheShapeOfItsGroup) {
    play(withSpareMove("r+ice2 g+ice2\nb+ice1 y+ice2 # w+ice2"),
         R"({"icesConfig": [{"x": 0, "y": 0, "union": [1, 9, 10]}]})");
    const std::pair<Slot, const char*> cases[] = {{{0, 0}, "ice_third_part_ten"},
                                                  {{1, 0}, "ice_third_part_three"},
                                                  {{0, 1}, "ice_first_part_four"},
                                                  {{1, 1}, "ice_third_part_five"},
                                                  {{3, 1}, "ice_third_part_ten"}};
    for (const auto& [slot, name] : cases) {
        const auto* image = dynamic_cast<Image*>(field().getCellAt(slot)->iceEffect()->at(0));
        EXPECT_EQ(image->texture()->source(), TesselAssets::instance().getTexture(name)->source()) << name;
    }
}

TEST_F(EffectsArt, NothingIsMissingAndNothingIsLeftBehind) {
    for (const char* goals : {R"({"victory": {"110": 9, "127": 9, "150": 9, "112": 9}})", "{}"}) {
        play(withSpareMove("r+chain3 g+fog b+maple3 y+ice1 opener w+<>^_r+tray"), goals);
        for (int round = 0; round < 3; ++round)
            for (int x = 0; x < 5; ++x)
                hit({x, 0}, ROW_BOTTLE);
        step(5000);
        EXPECT_EQ(field().animationLayer()->count(), 0);
        EXPECT_EQ(field().animationBackLayer()->count(), 0);
        EXPECT_EQ(field().iceLayer()->count(), 0);
        for (const Sprite* layer : {field().fogsLayer(), field().fruitEffectsLayer()})
            for (int i = 0; i < layer->count(); ++i)
                EXPECT_EQ(layer->at(i)->width(), 0);
    }
    EXPECT_EQ(complaints(""), 0);
}
