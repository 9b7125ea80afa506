#include "engine/animation/FrameClip.h"
#include "engine/tween/Scheduler.h"
#include "kit/EngineTest.h"

using namespace eng;
using testing::ElementsAre;

namespace {

class Clips : public kit::EngineTest {
protected:
    Ref<FrameClip> start(size_t frames, double fps) {
        for (size_t frame = 0; frame < frames; ++frame)
            textures.push_back(makeTexture(10, 20, 0xFFFFFFFF));
        const auto clip = make<FrameClip>(textures, fps);
        clip->on(FrameClip::COMPLETE, nullptr, [this] { ends.push_back(nowMs()); });
        scheduler().add(clip);
        return clip;
    }

    std::vector<Ref<Texture>> textures;
    std::vector<int64_t> ends;
};

TEST_F(Clips, LoopAndCompleteAfterTheLastFramesFullTime) {
    const auto clip = start(3, 10);
    for (const size_t frame : {1, 2, 0, 1, 2, 0, 1}) {
        step(100);
        EXPECT_EQ(clip->texture(), textures[frame]);
    }
    EXPECT_THAT(ends, ElementsAre(300, 600));

    clip->pause();
    step(500);
    EXPECT_EQ(clip->frame(), 1);
    clip->stop();
    EXPECT_EQ(clip->texture(), textures[0]);
    clip->setFrame(99);
    EXPECT_EQ(clip->frame(), 2);
    EXPECT_FALSE(clip->playing());
}

TEST_F(Clips, WithoutALoopEndOnTheLastFrameAndPlayAgainFromTheFirst) {
    const auto clip = start(5, 12.5);
    clip->setLoop(false);
    step(1000);
    EXPECT_EQ(clip->frame(), 4);
    EXPECT_FALSE(clip->playing());
    clip->play();
    EXPECT_EQ(clip->frame(), 0);
    step(1000);
    EXPECT_THAT(ends, ElementsAre(400, 1400));
}

TEST_F(Clips, ReportEachPassOfALongStepUntilTheHandlerEndsThem) {
    const std::function<void(FrameClip&)> endings[] = {&FrameClip::stop, &FrameClip::dispose,
                                                       &FrameClip::leaveScheduler};
    for (const auto& end : endings) {
        ends.clear();
        textures.clear();
        FrameClip* clip = start(2, 10);
        clip->on(FrameClip::COMPLETE, nullptr, [&] {
            if (ends.size() == 3)
                end(*clip);
        });
        scheduler().advance(1);
        scheduler().advance(1);
        EXPECT_EQ(ends.size(), 3u);
    }
}

TEST_F(Clips, WithoutTexturesOrSpeedStillComplete) {
    const auto clip = start(0, -5);
    EXPECT_EQ(clip->bounds(), Rect());
    step(1000);
    EXPECT_THAT(ends, ElementsAre(1000));
}

} // namespace
