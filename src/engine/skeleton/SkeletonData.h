#pragma once

#include "engine/base/Object.h"
#include "engine/formats/Value.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace eng {

struct ArmatureData;

/// A skeleton document, read and checked: the armatures with their bones, slots and movements. It never changes.
class SkeletonData : public Object {
public:
    /// See parseSkeleton().
    explicit SkeletonData(std::vector<std::shared_ptr<const ArmatureData>> armatures);

    /// The names, in the document's order.
    std::vector<std::string> armatures() const;
    /// The names of an armature's movements, in the document's order; none for an unknown armature.
    std::vector<std::string> movements(std::string_view armature) const;

    /// For the factory. An empty name means the first armature; none for an unknown one.
    std::shared_ptr<const ArmatureData> find(std::string_view armature) const;

private:
    std::vector<std::shared_ptr<const ArmatureData>> _armatures;
};

/// Throws `FormatError` for a malformed document. A frame rate above 0 replaces the document's.
Ref<SkeletonData> parseSkeleton(const Value& document, double frameRate = 0);

} // namespace eng
