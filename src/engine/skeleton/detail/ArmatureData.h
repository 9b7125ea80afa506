#pragma once

#include "engine/base/Matrix.h"
#include "engine/graphics/Color.h"
#include "engine/tween/Curves.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace eng {

/// All that key frames can change is one list of numbers: five for each bone, then five for each slot.
inline constexpr int CHANNELS = 5;
enum BoneChannel { BONE_X, BONE_Y, BONE_ROTATION, BONE_SCALE_X, BONE_SCALE_Y };
enum SlotChannel { SLOT_PICTURE, SLOT_ALPHA, SLOT_RED, SLOT_GREEN, SLOT_BLUE };

struct KeyFrame {
    double frame = 0;
    double value = 0;
    /// Toward the next key frame; none holds the value.
    Curve curve = nullptr;
};

/// The course of one number through a movement.
struct Track {
    /// Its place in the list.
    int number = 0;
    /// At least one, in the order of their frames.
    std::vector<KeyFrame> keys;
};

struct Movement {
    std::string name;
    double frames = 1;
    bool loop = false;
    double fadeInTime = 0;
    std::vector<Track> tracks;
};

struct BoneData {
    std::string name;
    /// Stands before it; −1 for none.
    int parent = -1;
};

struct PictureData {
    std::string texture;
    /// Where one is missing, the middle of the texture lies on the bone.
    std::optional<double> pivotX;
    std::optional<double> pivotY;
    Matrix onBone;
};

struct SlotData {
    std::string name;
    int bone = 0;
    Blend blend = Blend::Inherit;
    std::vector<PictureData> pictures;
};

/// One armature of a skeleton document. Rotations are in radians here, colours in 0..255.
struct ArmatureData {
    std::string name;
    double frameRate = 30;
    std::vector<BoneData> bones;
    /// From back to front.
    std::vector<SlotData> slots;
    /// The list of numbers at rest.
    std::vector<double> rest;
    std::vector<Movement> movements;

    int boneCount() const { return static_cast<int>(bones.size()); }
    int slotCount() const { return static_cast<int>(slots.size()); }
    /// Where the numbers of a bone or a slot begin in the list.
    int boneNumbers(int bone) const { return bone * CHANNELS; }
    int slotNumbers(int slot) const { return (boneCount() + slot) * CHANNELS; }
};

/// The place of the first item with that name, or −1.
template <class Item>
int indexByName(const std::vector<Item>& items, std::string_view name) {
    for (size_t index = 0; index < items.size(); ++index) {
        if (items[index].name == name)
            return static_cast<int>(index);
    }
    return -1;
}

} // namespace eng
