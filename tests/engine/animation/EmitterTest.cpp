#include "engine/animation/Emitter.h"
#include "engine/base/Random.h"
#include "engine/display/Stage.h"
#include "engine/tween/Scheduler.h"
#include "kit/EngineTest.h"

using namespace eng;

namespace {

class Emitters : public kit::PictureTest {
protected:
    Emitters() : PictureTest(200, 200) {}

    Ref<Emitter> place(const EmitterSettings& settings) {
        const auto emitter = make<Emitter>(makeTexture(4, 4, 0xFFFFFFFF), settings);
        emitter->setEmitterX(50);
        emitter->setEmitterY(50);
        emitter->on(Emitter::COMPLETE, nullptr, [this] { ++completions; });
        stage().add(emitter);
        scheduler().add(emitter);
        return emitter;
    }

    static Color colorAt(int x, int y) { return stage().capture().pixel(x, y) & WHITE; }

    int completions = 0;
};

TEST_F(Emitters, LeaveLivingParticlesBehindAndCompleteWhenTheLastIsGone) {
    const auto emitter = place({.max = 25, .life = 0.5, .startSize = 10, .endSize = 10});
    step(100);
    EXPECT_EQ(emitter->particleCount(), 0);
    emitter->start();
    step(200);
    EXPECT_EQ(emitter->particleCount(), 10);

    emitter->setEmitterX(150);
    step(100);
    EXPECT_EQ(colorAt(50, 50), WHITE);
    EXPECT_EQ(colorAt(100, 50), 0u);
    EXPECT_EQ(colorAt(150, 50), WHITE);
    EXPECT_EQ(emitter->bounds(), Rect());

    emitter->stop();
    step(400);
    EXPECT_EQ(completions, 0);
    step(100);
    EXPECT_EQ(emitter->particleCount(), 0);
    step(200);
    EXPECT_EQ(completions, 1);
}

TEST_F(Emitters, ParticlesFlyFallAndChangeEvenlyOverTheirLife) {
    place({.max = 1,
           .life = 2,
           .speed = 80,
           .angle = 90,
           .gravityX = 100,
           .startSize = 10,
           .endSize = 30,
           .startColor = {1, 1, 0, 1},
           .endColor = {1, 0, 0, 1}})
        ->start();
    scheduler().advance(1);
    EXPECT_EQ(colorAt(100 - 9, 130 + 9), 0xFF8000u);
    EXPECT_EQ(colorAt(100 - 12, 130), 0u);
    EXPECT_EQ(colorAt(100 + 11, 130), 0u);
}

TEST_F(Emitters, DrawTheirParticlesOutwardsAndClockwiseRoundThem) {
    place({.max = 1, .life = 2, .x = 20, .radial = 60, .tangential = 80, .startSize = 4, .endSize = 4})->start();
    scheduler().advance(1);
    EXPECT_EQ(colorAt(50 + 20 + 30, 50 + 40), WHITE);
}

TEST_F(Emitters, KeepTheirLimitAndLeaveTheDrawsOfTheGameAlone) {
    const double firstDraw = eng::random();
    seedRandom(1);
    const auto emitter = place({.max = 8, .life = 0.2, .lifeVar = 0.5, .speedVar = 50});
    emitter->start(1);
    int most = 0;
    for (int steps = 0; steps < 180; ++steps) {
        scheduler().advance(0.01);
        most = std::max(most, emitter->particleCount());
    }
    EXPECT_EQ(most, 8);
    EXPECT_EQ(completions, 1);
    EXPECT_EQ(eng::random(), firstDraw);
}

TEST_F(Emitters, EndSilentlyWhenStoppedAtOnceAndWithAReportWhenTheyHaveNothingToEmit) {
    const auto emitter = place({});
    emitter->start();
    scheduler().advance(0.5);
    emitter->stop(true);
    EXPECT_EQ(emitter->particleCount(), 0);
    scheduler().advance(2);
    EXPECT_EQ(completions, 0);

    place({.life = 0})->start(0.1);
    scheduler().advance(0.1);
    EXPECT_EQ(completions, 1);
}

} // namespace
