#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/input/TouchEvent.h"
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

} // namespace
