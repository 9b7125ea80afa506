// The loop in a real window: how evenly its frames come, what it costs to wait for them, and how long the frames are
// in which something is drawn for the first time. It needs a display; xvfb-run gives one.

#include "engine/display/ColorMatrix.h"
#include "engine/display/Glow.h"
#include "engine/display/Image.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/render/Screen.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>

using namespace eng;

namespace {

constexpr int WARM_UP_MS = 500;
constexpr int PACING_MS = 10000;
constexpr int ATLAS_SIDE = 2040;

double preciseMs() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

double loopCpuMs() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

/// Time of the loop's own thread, which other programs on the machine do not change.
void printFrameWith(const char* what, DisplayObject* object) {
    stage().add(object);
    const double start = loopCpuMs();
    screen().drawFrame();
    screen().finish();
    std::printf("frame with %-36s %6.1f ms\n", what, loopCpuMs() - start);
    object->dispose();
}

Ref<Image> regionOfNewAtlas() {
    Bitmap pixels(ATLAS_SIDE, ATLAS_SIDE, 0x80FF8040);
    pixels.pixels();
    return make<Image>(make<Texture>(pixels)->region({0, 0, 100, 100}));
}

Ref<Quad> filtered(Ref<Filter> filter) {
    const auto quad = make<Quad>(100, 100, WHITE);
    quad->setFilter(std::move(filter));
    return quad;
}

void measureFirstDrawings() {
    printFrameWith("nothing new", make<Sprite>());
    printFrameWith("the first plain quad", make<Quad>(100, 100, WHITE));
    printFrameWith("a new atlas of 16 MB", regionOfNewAtlas());
    printFrameWith("the first glow", filtered(make<Glow>(WHITE, 1, 8, 8)));
    printFrameWith("the second glow", filtered(make<Glow>(WHITE, 1, 8, 8)));
    printFrameWith("the first colour matrix", filtered(make<ColorMatrix>()));
}

struct Pacing : Object {
    void made() override {
        holdSelf(true);
        app().on(App::FRAME, this, [this] { frameStarts.push_back(preciseMs()); });
        stage().on(Stage::FRAME, this, [this] { gameSeconds += engine().frameTime(); });
    }

    void print() const {
        std::vector<double> gaps;
        for (size_t i = 1; i < frameStarts.size(); ++i)
            gaps.push_back(frameStarts[i] - frameStarts[i - 1]);
        std::ranges::sort(gaps);
        std::printf(
            "%zu frames and %.3f s of the game in %.3f s; apart by %.1f / %.1f / %.1f ms (5 %%, median, 95 %%); "
            "the loop is busy for %.1f %%\n",
            frameStarts.size(), gameSeconds, (preciseMs() - startMs) / 1000, gaps[gaps.size() / 20],
            gaps[gaps.size() / 2], gaps[gaps.size() * 19 / 20],
            100 * (loopCpuMs() - startCpuMs) / (preciseMs() - startMs));
    }

    std::vector<double> frameStarts;
    double gameSeconds = 0;
    double startMs = preciseMs();
    double startCpuMs = loopCpuMs();
};

} // namespace

int main() {
    return run({}, [] {
        stage().add(make<Image>(make<Texture>(Bitmap(200, 200, 0x80FFFFFF))));
        engine().start();
        after(WARM_UP_MS, [] {
            after(PACING_MS, [pacing = make<Pacing>()] {
                pacing->print();
                measureFirstDrawings();
                app().exit();
            });
        });
    });
}
