#include "ui/animation/SequenceFrames.h"

#include "engine/base/RunState.h"
#include "engine/base/Tie.h"

#include <map>

namespace game {

namespace {

struct AtlasFrames;
using KnownFrames = std::map<const Atlas*, AtlasFrames>;

struct AtlasFrames final : Tie {
    void ownerGone() override { known->erase(std::exchange(atlas, nullptr)); }

    KnownFrames* known = nullptr;
    const Atlas* atlas = nullptr;
    std::map<std::string, std::vector<Ref<Texture>>> byPrefix;
};

} // namespace

std::vector<Ref<Texture>> sequenceFrames(Atlas& atlas, const std::string& prefix) {
    KnownFrames& known = runState<KnownFrames>();
    AtlasFrames& frames = known[&atlas];
    if (!frames.atlas) {
        frames.known = &known;
        frames.atlas = &atlas;
        frames.tieTo(&atlas);
    }
    const auto [place, isNew] = frames.byPrefix.try_emplace(prefix);
    if (isNew)
        place->second = atlas.textures(prefix);
    return place->second;
}

} // namespace game
