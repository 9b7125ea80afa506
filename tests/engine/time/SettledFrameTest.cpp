#include "engine/display/Glow.h"
#include "engine/display/Image.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/input/TouchEvent.h"
#include "engine/render/Screen.h"
#include "engine/time/Timer.h"
#include "engine/tween/Scheduler.h"
#include "kit/EngineTest.h"

#include <cstdlib>

namespace {

thread_local std::size_t allocations = 0;

} // namespace

// The sanitizers bring their own; replacing only a part of the family would mix the two.
#if !__has_feature(address_sanitizer)
void* operator new(std::size_t size) {
    ++allocations;
    void* memory = std::malloc(size);
    return memory ? memory : throw std::bad_alloc();
}

void operator delete(void* memory) noexcept {
    std::free(memory);
}
#endif

namespace {

using namespace eng;
using SettledFrame = kit::EngineTest;

TEST_F(SettledFrame, AllocatesNothing) {
    int calls = 0;
    const auto count = [&calls] { ++calls; };
    const auto quad = make<Quad>(500, 500);
    stage().add(quad);
    quad->on(DisplayObject::FRAME, quad, count);
    quad->on(TouchEvent::TOUCH, quad, count);
    app().on(App::FRAME, quad, [&] { input().hover(100 + calls % 100, 100); });
    tween(quad, 0.2, "easeInOut")->to("x", 10)->to("alpha", 0.5)->repeat(0)->reverse()->onUpdate(count);
    repeatCall(0.05, count);
    const auto timer = make<Timer>(7);
    timer->on(Timer::TIMER, quad, count);
    timer->start();
    step(200);

    const std::size_t before = allocations;
    step(1000);
    EXPECT_EQ(allocations, before);
    EXPECT_GT(calls, 300);
}

using SettledPicture = kit::PictureTest;

TEST_F(SettledPicture, AllocatesNothing) {
    const auto texture = make<Texture>(Bitmap(30, 30, 0xFF808080));
    const auto addGroup = [&] {
        const auto group = make<Sprite>();
        for (int i = 0; i < 100; ++i) {
            group->add(make<Image>(texture));
            group->at(i)->setBlend(i % 10 ? Blend::Inherit : Blend::Add);
        }
        stage().add(group);
        tween(group, 0.1)->to("x", 100)->to("alpha", 0.5)->repeat(0)->reverse();
        return group;
    };
    addGroup()->setClip(Rect{5, 5, 10, 10});
    addGroup()->setFilter(make<Glow>());
    addGroup()->setMask(make<Quad>(10, 10));
    addGroup()->flatten();
    const auto drawFrames = [] {
        for (int frame = 0; frame < 30; ++frame) {
            stepFrames(1);
            screen().flush();
        }
    };
    drawFrames();

    const std::size_t before = allocations;
    drawFrames();
    EXPECT_EQ(allocations, before);
}

} // namespace
