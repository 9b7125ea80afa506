// The engine builds and plays every armature of the packs.

#include "content/Inventory.h"
#include "content/Packs.h"
#include "engine/skeleton/SkeletalClock.h"
#include "engine/skeleton/SkeletonFactory.h"
#include "kit/EngineTest.h"

using namespace eng;

namespace content {
namespace {

void playEveryMovement(const std::string& name) {
    constexpr double STEP = 0.1;
    constexpr double LONGEST_MOVEMENT = 20;
    const Ref<Armature> armature = skeletons().build(name, "", "data", "atlas");
    skeletalClock().add(armature);
    for (const std::string& movement : skeletons().data("data")->movements(name)) {
        double widest = 0;
        armature->playMovement(movement, 1);
        for (double time = 0; armature->playing() && time < LONGEST_MOVEMENT; time += STEP) {
            widest = std::max(widest, armature->display()->width());
            skeletalClock().advance(STEP);
        }
        EXPECT_FALSE(armature->playing()) << name << ": " << movement;
        EXPECT_EQ(widest == 0, movement.ends_with("_HIDED")) << name << ": " << movement;
    }
    armature->dispose();
}

using PackedSkeletons = kit::EngineTest;

TEST_F(PackedSkeletons, EveryMovementShowsSomethingAndEnds) {
    const Packs packs;
    for (const Value& skeleton : inventory("skeletons")) {
        SCOPED_TRACE(skeleton["name"].toText());
        for (const auto& [name, pack] : packs.all()) {
            if (const auto atlas = pack.atlases.find(skeleton["atlas"].toText()); atlas != pack.atlases.end())
                skeletons().addAtlas("atlas",
                                     make<Atlas>(makeTexture(Bitmap::MAX_SIDE, Bitmap::MAX_SIDE, 0), atlas->second));
        }
        skeletons().addData("data",
                            parseSkeleton(packs[skeleton["pack"].toText()].document(skeleton["name"].toText())));
        for (const std::string& armature : skeletons().data("data")->armatures())
            playEveryMovement(armature);
        EXPECT_THAT(takeLog(), testing::IsEmpty());
    }
}

} // namespace
} // namespace content
