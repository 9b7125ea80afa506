// What text and skeletons cost, with the game's own font and frogs. Build it in the release flavour.
// "own" is the processor time of our code up to the finished list of quads; "whole" is the time on the clock with the
// graphics driver's work, at 1080 × 1920.
#include "engine/display/Glow.h"
#include "engine/display/Stage.h"
#include "engine/formats/Json.h"
#include "engine/formats/Zip.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/io/Files.h"
#include "engine/render/Screen.h"
#include "engine/skeleton/SkeletalClock.h"
#include "engine/skeleton/SkeletonFactory.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextField.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"

#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace eng;

namespace {

thread_local size_t allocations = 0;

constexpr const char* FONT = "Dom BoldC BT";
constexpr const char* PARAGRAPH = "Collect all the potions before the moves run out! Match five bottles of one colour "
                                  "to brew a magic one, and free the frogs from their chains.";

/// Sets a scene up and gives what is measured.
using Work = std::function<void()>;
struct Case {
    const char* name;
    Backend backend;
    int calls;
    Work (*prepare)();
};

Ref<TextField> makeCaption(std::string text, double width, double height) {
    if (!fonts().has(FONT))
        fonts().add(FONT, files().read("application/Dom BoldC BT.ttf", Root::Install).value());
    const auto caption = make<TextField>(width, height, std::move(text), FONT, 60, WHITE);
    caption->setAutoScale(true);
    caption->setFilters({make<Glow>(WHITE, 1, 1.5, 1.5, 20), make<Glow>(0x2F0F5C, 1, 6.5, 6.5, 20)});
    return caption;
}

Ref<Armature> makeFrog() {
    if (!skeletons().data("frogs")) {
        const Zip pack(files().read("art/AnimFrogs.zip", Root::Install).value());
        const auto image = make<Texture>(decodeImage(pack.bytes("AnimFrogs/AnimFrogs.png").value()));
        skeletons().addAtlas("frogs", make<Atlas>(image, pack.text("AnimFrogs/AnimFrogs.xml").value()));
        skeletons().addData("frogs", parseSkeleton(parseJson(pack.text("AnimFrogs/AnimFrogs.json").value())));
    }
    const auto frog = skeletons().build("AnimGreenFrog", "", "frogs", "frogs");
    frog->playMovement("Idle2", Armature::ENDLESS);
    skeletalClock().add(frog);
    return frog;
}

void nextFrame() {
    stepFrames(1);
}

Work layOutParagraph() {
    return [field = makeCaption(PARAGRAPH, 700, 260), flip = 0]() mutable {
        field->setWidth(700 + (flip ^= 1));
        field->textBounds();
    };
}

Work showCaptions() {
    const auto captions = make<Sprite>();
    for (int index = 0; index < 30; ++index) {
        const auto caption = makeCaption("Level " + std::to_string(index * 37), 340, 90);
        caption->setPosition(index % 3 * 350, index / 3 * 120);
        captions->add(caption);
    }
    stage().add(captions);
    return [captions, flip = 0]() mutable {
        captions->setX(flip ^= 1); // what has not changed is not drawn again
        nextFrame();
    };
}

Work drawNewGlyphs() {
    const auto caption = makeCaption("Level completed!", 1000, 200);
    stage().add(caption);
    return [caption] {
        caption->setFontSize(caption->fontSize() + 0.125);
        nextFrame();
    };
}

Work playFrogs() {
    for (int index = 0; index < 100; ++index) {
        Sprite* display = makeFrog()->display();
        display->setPosition(index % 10 * 108 + 54, index / 10 * 108 + 400);
        display->setScale(0.76);
        stage().add(display);
        skeletalClock().advance(0.03);
    }
    return nextFrame;
}

Work buildFrogs() {
    return [] {
        const auto frog = makeFrog();
        frog->display()->centerPivot();
        frog->dispose();
        step(0);
    };
}

constexpr Case CASES[] = {
    {"text: lay out and shrink 140 letters", Backend::Null, 20000, layOutParagraph},
    {"text: frame of 30 outlined captions", Backend::Offscreen, 200, showCaptions},
    {"text: frame with a caption of new glyphs", Backend::Offscreen, 100, drawNewGlyphs},
    {"skeletons: frame of 100 armatures, drawn", Backend::Offscreen, 200, playFrogs},
    {"skeletons: frame of 100 armatures, null", Backend::Null, 200000, playFrogs},
    {"skeletons: build, centre and dispose one", Backend::Null, 100000, buildFrogs},
};

double microseconds(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return double(time.tv_sec) * 1e6 + double(time.tv_nsec) / 1e3;
}

double timeOfOne(clockid_t clock, int calls, const Work& work) {
    const double start = microseconds(clock);
    for (int call = 0; call < calls; ++call)
        work();
    return (microseconds(clock) - start) / calls;
}

void measure(const Case& benchmark) {
    constexpr int CALLS_TO_SETTLE = 10;
    engine().start();
    const Work own = benchmark.prepare();
    const Work whole = [&] {
        own();
        screen().flush();
        screen().finish();
    };
    timeOfOne(CLOCK_MONOTONIC, CALLS_TO_SETTLE, whole);

    allocations = 0;
    const double ownTime = timeOfOne(CLOCK_THREAD_CPUTIME_ID, benchmark.calls, own);
    const double allocationsOfOne = double(allocations) / benchmark.calls;
    const double wholeTime = timeOfOne(CLOCK_MONOTONIC, benchmark.calls, whole);
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    std::printf("%-42s own %8.2f us  whole %8.2f us %3d draws %7.2f allocations %4ld MB peak\n", benchmark.name,
                ownTime, wholeTime, screen().stats().batches, allocationsOfOne, usage.ru_maxrss / 1024);
}

} // namespace

void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}

void operator delete(void* memory) noexcept {
    std::free(memory);
}

int main() {
    // Each case has a process of its own, and so its own peak.
    for (const Case& benchmark : CASES) {
        if (fork() == 0)
            return run({.backend = benchmark.backend, .dataDir = DATA_FOLDER}, [&] { measure(benchmark); });
        if (int status = 0; wait(&status) < 0 || status != 0)
            return 1;
    }
}
