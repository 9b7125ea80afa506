#pragma once

#include "engine/graphics/Atlas.h"
#include "engine/skeleton/Armature.h"
#include "engine/skeleton/SkeletonData.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace eng {

/// Makes armatures from the data and the atlases that it was given under a name. Replacing or removing a name leaves
/// built armatures as they are; removing an unknown one is harmless.
class SkeletonFactory {
public:
    static std::string version() { return "1.0"; }

    void addData(std::string_view name, Ref<SkeletonData> data);
    SkeletonData* data(std::string_view name) const;
    void removeData(std::string_view name);

    void addAtlas(std::string_view name, Ref<Atlas> atlas);
    Atlas* atlas(std::string_view name) const;
    void removeAtlas(std::string_view name);

    /// None when the armature, the data or the atlas is unknown; an empty armature name means the first. A movement
    /// source that names another armature of the data lends its movements, matched by bone and slot names.
    Ref<Armature> build(std::string_view armature, std::string_view movementSource, std::string_view dataName,
                        std::string_view atlasName);

private:
    struct Entry {
        Ref<SkeletonData> data;
        /// Textures are looked up and movements lent once for all armatures that are built alike.
        std::vector<std::shared_ptr<const Rig>> rigs;
    };

    std::map<std::string, Entry, std::less<>> _data;
    std::map<std::string, Ref<Atlas>, std::less<>> _atlases;
};

SkeletonFactory& skeletons();

} // namespace eng
