// What picture tests lean on: 500 half transparent images of 71 × 71 and 20 text fields, offscreen at half size, on one
// core, in under 16 ms a frame.

#include "engine/display/Image.h"
#include "engine/display/Stage.h"
#include "engine/render/Screen.h"
#include "engine/text/TextField.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"

#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <sys/resource.h>

using namespace eng;

static Ref<Sprite> makeScene() {
    const auto scene = make<Sprite>();
    const auto texture = make<Texture>(Bitmap(71, 71, 0xFFFF8040));
    for (int i = 0; i < 500; ++i) {
        const auto image = make<Image>(texture);
        image->setPosition(i % 20 * 52, i / 20 * 70);
        image->setAlpha(0.5);
        scene->add(image);
    }
    for (int i = 0; i < 20; ++i) {
        const auto field = make<TextField>(400, 60, "Moves left: " + std::to_string(i), "", 40, WHITE);
        field->setPosition(300, i * 90);
        scene->add(field);
    }
    stage().add(scene);
    return scene;
}

static void drawFrames(Sprite& scene, int frames) {
    for (int i = 0; i < frames; ++i) {
        scene.setX(i % 2); // what has not changed is not drawn again
        stepFrames(1);
        screen().flush();
        screen().finish();
    }
}

int main() {
    constexpr int FRAMES = 200;
    setenv("LP_NUM_THREADS", "0", true); // Mesa rasterises on the calling thread
    const Run run({.backend = Backend::Offscreen, .scale = 0.5});
    engine().start();
    const Ref<Sprite> scene = makeScene();
    drawFrames(*scene, 10);

    const std::clock_t start = std::clock();
    drawFrames(*scene, FRAMES);
    const double ms = 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC / FRAMES;
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    std::printf("500 images and 20 texts at half size, one core: %.2f ms a frame, %d batches, peak %ld MB\n", ms,
                screen().stats().batches, usage.ru_maxrss / 1024);
}
