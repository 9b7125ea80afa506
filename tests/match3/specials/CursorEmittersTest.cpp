#include "BoosterTest.h"

#include "kit/Packs.h"
#include "match3/screen/FieldCursor.h"
#include "match3/specials/boosters/fireball/BoosterFireballCursorFX.h"
#include "match3/specials/boosters/frozen/BoosterAnimationFrozen.h"

namespace game {
namespace {

class CursorEmitters : public BoosterTest {
protected:
    CursorEmitters() : BoosterTest(kit::withPacks()) { kit::loadBoardPacks(); }

    void aim(int boosterId) {
        play(withSpareMove("r g y b\ng b r y"));
        choose(boosterId);
        Finger::tap({2, 1});
        stepFrames(2);
        cursor = Ref<FieldCursor>(screen().cursor().getCursor());
        _layer = cursor->parent();
        _atRest = _layer->count();
        step(300);
        ASSERT_EQ(emitted(), 0) << "an aim emits nothing by itself";
    }
    int emitted() const { return _layer->count() - _atRest; }
    DisplayObject& newest() const { return *_layer->at(_layer->indexOf(cursor.get()) - 1); }

    Ref<FieldCursor> cursor;

private:
    Sprite* _layer = nullptr;
    int _atRest = 0;
};

TEST_F(CursorEmitters, FlamesRiseFromBehindTheFireballUntilTheTrailIsStopped) {
    aim(BOOSTER_FIREBALL);
    const auto trail = make<BoosterFireballCursorFX>();
    trail->attachTo(cursor.get());
    trail->start();
    trail->start();
    ASSERT_TRUE(stepUntil([&] { return emitted() > 0; }, 100));
    EXPECT_EQ(emitted(), 1);
    const DisplayObject& flame = newest();
    const double startY = cursor->y() - flame.height();
    EXPECT_GT(flame.height(), 0);
    EXPECT_EQ(flame.x(), cursor->x());
    step(500);
    EXPECT_NEAR(flame.y(), startY - 50, 4);
    EXPECT_NEAR(emitted(), 8, 1);

    trail->stop();
    step(1100);
    EXPECT_EQ(emitted(), 0);

    trail->destroy();
    trail->start();
    step(200);
    EXPECT_EQ(emitted(), 0) << "it follows nothing any more";
}

TEST_F(CursorEmitters, SomeMovesOfTheFrostCursorShedAFlakeThatMeltsAndNoneAfterTheShot) {
    aim(BOOSTER_FROZEN);
    BoosterAnimationFrozen& presenter = BoosterAnimationFrozen::instance();
    for (int move = 0; move < 1000; ++move) {
        const int before = emitted();
        presenter.movedTo();
        if (emitted() == before)
            continue;
        EXPECT_NEAR(newest().x(), cursor->x(), 10);
        EXPECT_NEAR(newest().y(), cursor->y(), 10);
        EXPECT_NEAR(newest().scaleX(), 1.35, 0.151);
        EXPECT_FALSE(newest().touchable());
    }
    const int flakes = emitted();
    EXPECT_NEAR(flakes, 300, 60);
    const DisplayObject& flake = newest();
    const double startY = flake.y();
    step(450);
    EXPECT_EQ(emitted(), flakes);
    EXPECT_LT(flake.y(), startY - 12);
    EXPECT_LT(flake.scaleY(), 1);
    step(600);
    EXPECT_EQ(emitted(), 0);

    boosters().onBoosterApplyHandler();
    stepFrames(2);
    for (int move = 0; move < 100; ++move)
        presenter.movedTo();
    EXPECT_EQ(emitted(), 0);
}

} // namespace
} // namespace game
