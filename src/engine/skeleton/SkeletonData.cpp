/*
 * Turns a skeleton document into armatures and finds them by name. parseSkeleton settles the frame
 * rate first, because readArmature needs it for each entry, and refuses repeated names, so a name
 * leads to one armature. The armatures are shared as const data, which a holder can keep beyond
 * the life of the SkeletonData.
 */
#include "engine/skeleton/SkeletonData.h"

#include "engine/formats/FormatError.h"
#include "engine/skeleton/detail/ArmatureReader.h"

#include <set>

namespace eng {
namespace {

constexpr double USUAL_FRAME_RATE = 30;
/// Each pass of a movement raises an event, so a pass cannot be as short as a document likes.
constexpr double MAX_FRAME_RATE = 1000;

} // namespace

SkeletonData::SkeletonData(std::vector<std::shared_ptr<const ArmatureData>> armatures)
    : _armatures(std::move(armatures)) {}

std::vector<std::string> SkeletonData::armatures() const {
    std::vector<std::string> names;
    for (const auto& armature : _armatures)
        names.push_back(armature->name);
    return names;
}

std::vector<std::string> SkeletonData::movements(std::string_view armature) const {
    std::vector<std::string> names;
    if (const auto data = find(armature)) {
        for (const Movement& movement : data->movements)
            names.push_back(movement.name);
    }
    return names;
}

std::shared_ptr<const ArmatureData> SkeletonData::find(std::string_view armature) const {
    // An empty name matches the first entry at once; without entries the result is null.
    for (const auto& data : _armatures) {
        if (armature.empty() || data->name == armature)
            return data;
    }
    return nullptr;
}

Ref<SkeletonData> parseSkeleton(const Value& document, double frameRate) {
    if (!document["armatures"].isList())
        throw FormatError("Skeleton: there is no list of \"armatures\"");
    // Written as a negation, so that NaN also falls back to the document's rate.
    if (!(frameRate > 0))
        frameRate = document["frameRate"].orElse(USUAL_FRAME_RATE).toNumber();
    // Refuses zero, negative numbers, NaN and anything above 1000; 1000 itself passes.
    if (!(frameRate > 0 && frameRate <= MAX_FRAME_RATE))
        throw FormatError("Skeleton: the \"frameRate\" is out of range");

    std::vector<std::shared_ptr<const ArmatureData>> armatures;
    // The views point into the shared armature data, not into the vector, so they stay valid when
    // it grows.
    std::set<std::string_view> names;
    for (const Value& entry : document["armatures"].items()) {
        armatures.push_back(std::make_shared<const ArmatureData>(readArmature(entry, frameRate)));
        if (!names.insert(armatures.back()->name).second)
            throw FormatError("Skeleton: two armatures are named \"" + armatures.back()->name + "\"");
    }
    return make<SkeletonData>(std::move(armatures));
}

} // namespace eng
