// How fast the null back end steps: headless play of thousands of levels depends on it. Build it as "release".
#include "engine/display/Image.h"
#include "engine/display/Stage.h"
#include "engine/formats/Json.h"
#include "engine/skeleton/SkeletalClock.h"
#include "engine/skeleton/SkeletonFactory.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"
#include "engine/tween/Scheduler.h"

#include <cstdio>
#include <ctime>
#include <sys/resource.h>

using namespace eng;

namespace {

constexpr int OBJECTS = 500;
constexpr int TWEENS = 20;
constexpr int ARMATURES = 20;
constexpr int BONES = 6;
constexpr double SECONDS_EACH = 0.5;

/// A chain of bones with a picture each, all of which swing and fade.
Value swingingSkeleton() {
    const Value swing = parseJson(R"([{"f": 0, "r": -10, "sx": 1, "ease": "easeInOut"},
                                      {"f": 30, "r": 10, "sx": 1.1, "ease": "easeInOut"}, {"f": 60, "r": -10, "sx": 1}])");
    const Value fade = parseJson(R"([{"f": 0, "a": 1}, {"f": 30, "a": 0.5}, {"f": 60, "a": 1}])");
    const Value document = parseJson(R"({"armatures": [{"name": "Chain", "bones": [], "slots": [],
        "movements": [{"name": "Idle", "frames": 60, "loop": true, "bones": {}, "slots": {}}]}]})");
    const Value armature = *document["armatures"].items().begin();
    const Value movement = *armature["movements"].items().begin();
    for (int i = 0; i < BONES; ++i) {
        const std::string name = "link" + std::to_string(i);
        Value bone = Value::object({{"name", name}, {"y", 20}});
        if (i > 0)
            bone.set("parent", "link" + std::to_string(i - 1));
        armature["bones"].push(bone);
        armature["slots"].push(
            Value::object({{"name", name}, {"bone", name}, {"pictures", parseJson(R"([{"texture": "link"}])")}}));
        movement["bones"].set(name, swing);
        movement["slots"].set(name, fade);
    }
    return document;
}

void addObjects() {
    const auto texture = makeTexture(71, 71, 0xFF808080);
    for (int i = 0; i < OBJECTS; ++i)
        stage().add(make<Image>(texture));
}

void addMotion() {
    for (int i = 0; i < TWEENS; ++i)
        tween(stage().at(i), 0.7, "easeInOut")->to("y", 12)->to("scale", 1.1)->repeat(0)->reverse();

    const char* regions = R"(<TextureAtlas><region name="link" x="0" y="0" w="20" h="20"/></TextureAtlas>)";
    skeletons().addData("chain", parseSkeleton(swingingSkeleton()));
    skeletons().addAtlas("chain", make<Atlas>(makeTexture(32, 32, 0xFF808080), regions));
    for (int i = 0; i < ARMATURES; ++i) {
        const Ref<Armature> armature = skeletons().build("", "", "chain", "chain");
        stage().add(armature->display());
        skeletalClock().add(armature);
        armature->play();
    }
}

/// Of this thread alone, so that a busy machine bends the numbers less.
double processorSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

/// Prints what one of the things costs of which `batch` does a thousand.
void measure(const char* name, void (*setUp)(), void (*batch)()) {
    const Run run({.backend = Backend::Null});
    engine().start();
    setUp();
    batch();
    const double start = processorSeconds();
    double count = 0;
    for (; processorSeconds() - start < SECONDS_EACH; count += 1000)
        batch();
    const double each = (processorSeconds() - start) / count;
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    std::printf("%-56s %9.3f µs %11.0f a second   peak %ld MB\n", name, each * 1e6, 1 / each, usage.ru_maxrss / 1024);
}

void nothing() {}

void idleScene() {
    addObjects();
    addMotion();
}

void frames() {
    stepFrames(1000);
}

void timers() {
    for (int i = 0; i < 1000; ++i)
        after(i % 50, nothing, &app());
    step(50);
}

void shortTweens() {
    for (int i = 0; i < 1000; ++i)
        tween(stage().at(i % OBJECTS), 0.1, "easeOut")->to("x", i)->to("y", i)->onDone(nothing)->owner(&app());
    step(100);
}

void shortLives() {
    for (int i = 0; i < 1000; ++i) {
        const auto sprite = make<Sprite>();
        sprite->on("complete", sprite, nothing);
        stage().add(sprite);
        sprite->emit("complete");
        sprite->dispose();
    }
    step(0);
}

} // namespace

int main() {
    measure("idle frame: 500 objects, 20 tweens, 20 armatures", idleScene, frames);
    measure("quiet frame: 500 objects", addObjects, frames);
    measure("timer: started and called", nothing, timers);
    measure("tween: made, two properties for six frames, done", addObjects, shortTweens);
    measure("sprite: made, shown, told an event, disposed", nothing, shortLives);
}
