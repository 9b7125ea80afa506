/*
 * Joins an armature's data with the textures of an atlas, and with the movements of another
 * armature where these are borrowed. Borrowed tracks are matched by the names of bones and slots
 * and renumbered for this armature's own list, so a pose can apply them like its own.
 */
#include "engine/skeleton/detail/Rig.h"

#include "engine/base/Log.h"

namespace eng {

Rig::Rig(std::shared_ptr<const ArmatureData> data, const ArmatureData& source, const Atlas& atlas)
    : _data(std::move(data)), _source(&source), _atlas(&atlas) {
    for (const SlotData& slot : _data->slots) {
        std::vector<Picture>& pictures = _pictures.emplace_back();
        for (const PictureData& picture : slot.pictures)
            pictures.push_back(findPicture(picture, atlas));
    }
    // With its own movements nothing is copied, and `movements()` hands out those of the data.
    if (_source != _data.get())
        borrowMovements(source);
}

Rig::Picture Rig::findPicture(const PictureData& picture, const Atlas& atlas) const {
    const Ref<Texture> texture = atlas.get(picture.texture);
    if (!texture) {
        logWarning("Skeleton: the atlas of \"" + _data->name + "\" has no texture \"" + picture.texture + "\"");
        // The empty picture keeps its place in the list, so the picture numbers of the key frames
        // still fit.
        return {};
    }
    const double pivotX = picture.pivotX.value_or(texture->width() / 2);
    const double pivotY = picture.pivotY.value_or(texture->height() / 2);
    // Moves the pivot to the origin first, so that the picture turns and scales around it.
    return {texture, picture.onBone * Matrix::translation(-pivotX, -pivotY)};
}

/// What moves a bone or slot that this armature lacks is left out.
void Rig::borrowMovements(const ArmatureData& source) {
    std::vector<int> ownNumbers; // for each bone, then each slot of the source; −1 for none
    for (const BoneData& bone : source.bones) {
        const int own = indexByName(_data->bones, bone.name);
        ownNumbers.push_back(own < 0 ? -1 : _data->boneNumbers(own));
    }
    for (const SlotData& slot : source.slots) {
        const int own = indexByName(_data->slots, slot.name);
        ownNumbers.push_back(own < 0 ? -1 : _data->slotNumbers(own));
    }

    _lent = source.movements;
    const auto firstOf = [&](const Track& track) { return ownNumbers[size_t(track.number / CHANNELS)]; };
    for (Movement& movement : _lent) {
        // Has to come before the renumbering, which would turn the −1 of a missing part into a
        // wrong number.
        std::erase_if(movement.tracks, [&](const Track& track) { return firstOf(track) < 0; });
        // If the source's bone 2 is bone 0 here, its rotation goes from 12 to 0 + 12 % 5 = 2.
        for (Track& track : movement.tracks)
            track.number = firstOf(track) + track.number % CHANNELS;
    }
}

} // namespace eng
