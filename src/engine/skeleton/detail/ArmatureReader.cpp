/*
 * Turns one armature entry of a parsed document into an `ArmatureData`, and throws `FormatError`
 * at a value it cannot use. Bones are read first, then slots, then movements: slots look up their
 * bone by name, and the numbers of slots begin only after those of the last bone. Each bone and
 * slot appends its five rest numbers as it is read, which keeps the rest list in step with
 * `boneNumbers()` and `slotNumbers()`. The key frames of a movement are then sorted into one track
 * for each number they change.
 */
#include "engine/skeleton/detail/ArmatureReader.h"

#include "engine/base/Log.h"
#include "engine/formats/FormatError.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <unordered_map>

namespace eng {
namespace {

/// No length, angle, factor or count of real art comes near it.
constexpr double LARGEST_NUMBER = 1e7;

constexpr std::pair<std::string_view, Blend> BLENDS[] = {{"inherit", Blend::Inherit},
                                                         {"normal", Blend::Normal},
                                                         {"add", Blend::Add},
                                                         {"screen", Blend::Screen},
                                                         {"none", Blend::None}};

/// The numbers of a bone or a slot that an entry names.
using Numbers = std::array<std::optional<double>, CHANNELS>;
using Rest = std::array<double, CHANNELS>;
// In the order of `BoneChannel`: no offset, no turn, full scale. Pictures use it too, for their
// place on the bone.
constexpr Rest BONE_AT_REST = {0, 0, 0, 1, 1};
// In the order of `SlotChannel`: the first picture, opaque and white.
constexpr Rest SLOT_AT_REST = {0, 1, 255, 255, 255};

// It never returns, so a function such as `blendIn()` may end with it instead of a return value.
[[noreturn]] void fail(std::string_view key, std::string_view fault) {
    throw FormatError("Skeleton: \"" + std::string(key) + "\" " + std::string(fault));
}

// Keeps a missing number apart from a bad one: a missing one gives nothing, so the caller can
// choose a default or leave the channel alone, while a bad one throws.
std::optional<double> number(const Value& entry, std::string_view key) {
    const Value value = entry[key];
    if (value.isNone())
        return std::nullopt;
    // Written as a negated `<=` so that NaN is refused as well, since every comparison with NaN is
    // false.
    if (!value.isNumber() || !(std::abs(value.toNumber()) <= LARGEST_NUMBER))
        fail(key, "is no usable number");
    return value.toNumber();
}

double requiredNumber(const Value& entry, std::string_view key) {
    const std::optional<double> value = number(entry, key);
    if (!value)
        fail(key, "is missing");
    return *value;
}

std::string requiredText(const Value& entry, std::string_view key) {
    const Value value = entry[key];
    if (!value.isText())
        fail(key, "is missing or no text");
    return value.asText();
}

/// A list or an object that may be left out.
Value collection(const Value& entry, std::string_view key, Value::Type type) {
    const Value value = entry[key];
    if (!value.isNone() && value.type() != type)
        fail(key, type == Value::Type::List ? "is no list" : "is no object");
    return value;
}

Value::Range<Value> listIn(const Value& entry, std::string_view key) {
    return collection(entry, key, Value::Type::List).items();
}

// Takes exactly "#" and six hexadecimal digits. `from_chars` stops at the first character that is
// no digit, so comparing its end with that of the text refuses "#12g456".
Color colorIn(const Value& entry) {
    const std::string text = requiredText(entry, "color");
    const char* const end = text.data() + text.size();
    Color color = 0;
    if (text.size() != 7 || text[0] != '#' || std::from_chars(text.data() + 1, end, color, 16).ptr != end)
        fail(text, "is no colour");
    return color;
}

// A missing mode counts as "inherit"; a name that is not in the table, which is compared letter
// for letter, throws.
Blend blendIn(const Value& entry) {
    const std::string name = entry["blend"].orElse("inherit").toText();
    for (const auto& [known, blend] : BLENDS) {
        if (name == known)
            return blend;
    }
    fail(name, "is no blend mode");
}

// Channels that the entry does not name stay empty, so a key frame with only "x" leaves the other
// four alone. Degrees become radians here: 90 turns into about 1.571.
Numbers boneNumbersIn(const Value& entry) {
    Numbers numbers = {number(entry, "x"), number(entry, "y"), number(entry, "r"), number(entry, "sx"),
                       number(entry, "sy")};
    if (numbers[BONE_ROTATION])
        *numbers[BONE_ROTATION] *= PI / 180;
    return numbers;
}

Numbers slotNumbersIn(const Value& entry) {
    Numbers numbers = {number(entry, "picture"), number(entry, "a")};
    if (!entry["color"].isNone()) {
        // One colour fills three channels at once: "#ff8000" gives 255, 128 and 0.
        const Color color = colorIn(entry);
        numbers[SLOT_RED] = color >> 16;
        numbers[SLOT_GREEN] = color >> 8 & 0xFF;
        numbers[SLOT_BLUE] = color & 0xFF;
    }
    return numbers;
}

// Only absent numbers are filled in; a 0 that the entry gives stays 0.
Rest orRest(const Numbers& numbers, Rest rest) {
    for (size_t channel = 0; channel < CHANNELS; ++channel)
        rest[channel] = numbers[channel].value_or(rest[channel]);
    return rest;
}

// The pivot may stay empty here, because its default depends on the size of the texture, which is
// known only once the rig has found it in the atlas.
PictureData readPicture(const Value& entry) {
    const Rest n = orRest(boneNumbersIn(entry), BONE_AT_REST);
    return {requiredText(entry, "texture"), number(entry, "pX"), number(entry, "pY"),
            Matrix::placement(n[BONE_X], n[BONE_Y], n[BONE_ROTATION], n[BONE_SCALE_X], n[BONE_SCALE_Y])};
}

class ArmatureReader {
public:
    ArmatureReader(const Value& entry, double frameRate) : _data{requiredText(entry, "name"), frameRate} {
        for (const Value& bone : listIn(entry, "bones"))
            readBone(bone);
        for (const Value& slot : listIn(entry, "slots"))
            readSlot(slot);
        for (const Value& movement : listIn(entry, "movements"))
            readMovement(movement);
    }

    // Moves the result out, so it can be taken only once.
    ArmatureData take() { return std::move(_data); }

private:
    using Places = std::unordered_map<std::string, int>;
    enum class Part { Bone, Slot };

    // `_bones` holds just the bones read so far. A parent therefore has a smaller index than its
    // child, which rules out cycles and lets the pose work out all bones in one pass.
    int boneNamedBy(const Value& entry, std::string_view key) const {
        const std::string name = requiredText(entry, key);
        const auto found = _bones.find(name);
        if (found == _bones.end())
            fail(name, "is no bone that stands before its use");
        return found->second;
    }

    void addRest(const Rest& rest) { _data.rest.insert(_data.rest.end(), rest.begin(), rest.end()); }

    void readBone(const Value& entry) {
        BoneData bone{requiredText(entry, "name"), entry["parent"].isNone() ? -1 : boneNamedBy(entry, "parent")};
        // The count before `push_back` is the index of this bone. With a repeated name `emplace`
        // keeps the first, as `indexByName()` does. The name has to be copied before the bone is
        // moved away.
        _bones.emplace(bone.name, _data.boneCount());
        _data.bones.push_back(std::move(bone));
        addRest(orRest(boneNumbersIn(entry), BONE_AT_REST));
    }

    void readSlot(const Value& entry) {
        SlotData slot{requiredText(entry, "name"), boneNamedBy(entry, "bone"), blendIn(entry)};
        for (const Value& picture : listIn(entry, "pictures"))
            slot.pictures.push_back(readPicture(picture));
        _slots.emplace(slot.name, _data.slotCount());
        _data.slots.push_back(std::move(slot));
        // Has to follow the rest numbers of all bones: with two bones, slot 0 begins at 10.
        addRest(orRest(slotNumbersIn(entry), SLOT_AT_REST));
    }

    void readMovement(const Value& entry) {
        // A length below one frame, even a negative one, becomes 1, so a movement always has some
        // length.
        Movement movement{requiredText(entry, "name"), std::max(1.0, requiredNumber(entry, "frames")),
                          entry["loop"].truthy(), number(entry, "fadeInTime").value_or(0)};
        readParts(collection(entry, "bones", Value::Type::Object), Part::Bone, movement);
        readParts(collection(entry, "slots", Value::Type::Object), Part::Slot, movement);
        _data.movements.push_back(std::move(movement));
    }

    // A name that the armature lacks is only reported, and the others are still read. The check
    // for a list comes first, so a value that is no list throws even under an unknown name.
    void readParts(const Value& keysByName, Part part, Movement& movement) const {
        const Places& places = part == Part::Bone ? _bones : _slots;
        for (const auto& [name, keys] : keysByName.entries()) {
            if (!keys.isList())
                fail(name, "has no list of key frames");
            if (const auto found = places.find(name); found != places.end())
                readTracks(keys, part, found->second, movement);
            else
                logWarning("Skeleton: \"" + movement.name + "\" of \"" + _data.name + "\" moves the unknown " +
                           (part == Part::Bone ? "bone \"" : "slot \"") + name + "\"");
        }
    }

    /// Sorts the key frames of one bone or slot into a track for each number that they name.
    void readTracks(const Value& entries, Part part, int index, Movement& movement) const {
        // One list for each channel. An entry that names "x" and "r" adds a key frame to those two
        // lists and to no other.
        std::array<std::vector<KeyFrame>, CHANNELS> keys;
        for (const Value& entry : entries.items()) {
            const double frame = requiredNumber(entry, "f");
            const Curve curve = curveIn(entry);
            const Numbers numbers = part == Part::Bone ? boneNumbersIn(entry) : slotNumbersIn(entry);
            for (size_t channel = 0; channel < CHANNELS; ++channel) {
                // Picture numbers are indices: gliding from 1 to 3 would show picture 2 on the
                // way. Without a curve the old picture stays until the next key frame.
                const bool jumps = part == Part::Slot && channel == SLOT_PICTURE;
                if (numbers[channel])
                    keys[channel].push_back({frame, *numbers[channel], jumps ? nullptr : curve});
            }
        }
        // With three bones, slot 1 begins at (3 + 1) * 5 = 20, so its alpha is number 21.
        const int first = part == Part::Bone ? _data.boneNumbers(index) : _data.slotNumbers(index);
        for (int channel = 0; channel < CHANNELS; ++channel) {
            std::vector<KeyFrame>& track = keys[size_t(channel)];
            // `valueAt()` walks the key frames in order. Those on the same frame keep the order of
            // the document, and the last of them wins once it is reached.
            std::ranges::stable_sort(track, {}, &KeyFrame::frame);
            // A track must have at least one key frame. A channel without any gets no track and
            // stays at rest.
            if (!track.empty())
                movement.tracks.push_back({first + channel, std::move(track)});
        }
    }

    // A missing ease means linear; "hold" gives no curve, which keeps the value until the next key
    // frame.
    Curve curveIn(const Value& entry) const {
        const Value ease = entry["ease"];
        if (ease.isNone())
            return _linear;
        return ease.asText() == "hold" ? nullptr : curveNamed(ease.asText());
    }

    ArmatureData _data;
    Places _bones;
    Places _slots;
    Curve _linear = curveNamed("linear");
};

} // namespace

ArmatureData readArmature(const Value& entry, double frameRate) {
    return ArmatureReader(entry, frameRate).take();
}

} // namespace eng
