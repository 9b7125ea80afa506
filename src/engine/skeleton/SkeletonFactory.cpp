/*
 * Builds armatures from named data and atlases. A Rig joins an armature's data, a source of
 * movements and an atlas, and each data entry caches its rigs, so build makes one only for a new
 * combination. The cache follows the names: new data replaces an entry with its rigs, and removing
 * an atlas erases the rigs that use it. Built armatures share ownership of their rig.
 */
#include "engine/skeleton/SkeletonFactory.h"

#include "engine/base/Log.h"
#include "engine/base/RunState.h"
#include "engine/skeleton/detail/Rig.h"

namespace eng {

void SkeletonFactory::addData(std::string_view name, Ref<SkeletonData> data) {
    if (!data)
        return logWarning("There is no skeleton data to add as \"" + std::string(name) + "\"");
    // Adding the same data again keeps the entry and the rigs made for it.
    if (data != this->data(name))
        _data[std::string(name)] = {std::move(data)};
}

SkeletonData* SkeletonFactory::data(std::string_view name) const {
    const auto found = _data.find(name);
    return found == _data.end() ? nullptr : found->second.data.get();
}

void SkeletonFactory::removeData(std::string_view name) {
    if (const auto found = _data.find(name); found != _data.end())
        _data.erase(found);
}

void SkeletonFactory::addAtlas(std::string_view name, Ref<Atlas> atlas) {
    if (!atlas)
        return logWarning("There is no atlas to add as \"" + std::string(name) + "\"");
    // Going on would drop the cached rigs of an atlas that has not changed.
    if (atlas == this->atlas(name))
        return;
    removeAtlas(name);
    _atlases.emplace(name, std::move(atlas));
}

Atlas* SkeletonFactory::atlas(std::string_view name) const {
    const auto found = _atlases.find(name);
    return found == _atlases.end() ? nullptr : found->second.get();
}

void SkeletonFactory::removeAtlas(std::string_view name) {
    const auto found = _atlases.find(name);
    if (found == _atlases.end())
        return;
    // Rigs of any data may use the atlas, and this comes before the erase because it still reads
    // the entry. If the atlas is also known under another name, its rigs are made again when next
    // asked for.
    for (auto& [dataName, entry] : _data)
        std::erase_if(entry.rigs, [&](const auto& rig) { return rig->uses(found->second); });
    _atlases.erase(found);
}

Ref<Armature> SkeletonFactory::build(std::string_view armature, std::string_view movementSource,
                                     std::string_view dataName, std::string_view atlasName) {
    const auto found = _data.find(dataName);
    const Atlas* textures = atlas(atlasName);
    if (found == _data.end() || !textures)
        return nullptr;
    Entry& entry = found->second;
    const auto own = entry.data->find(armature);
    if (!own)
        return nullptr;
    // An unknown source is not an error: the armature then plays its own movements.
    const auto lender = movementSource.empty() ? nullptr : entry.data->find(movementSource);
    const ArmatureData* source = lender ? lender.get() : own.get();

    // An existing rig serves only if the armature, the source and the atlas all match.
    for (const auto& rig : entry.rigs) {
        if (rig->isOf(own.get(), source) && rig->uses(textures))
            return make<Armature>(rig);
    }
    return make<Armature>(entry.rigs.emplace_back(std::make_shared<const Rig>(own, *source, *textures)));
}

SkeletonFactory& skeletons() {
    return runState<SkeletonFactory>();
}

} // namespace eng
