/*
 * Loads the palette and the moves in the constructor; after that, textures() walks the
 * `pictures-*.json` lists and turns each entry into one texture, or into one per frame when it has
 * a move. The moves have to be read before any entry, because picture() looks names up in them and
 * hands out pointers into the map. Those pointers hold only as long as this object lives and
 * `_moves` stays unchanged.
 */
#include "packer/Art.h"

namespace packer {

namespace {

constexpr std::size_t FRAME_DIGITS = 4;

// A missing key gives a track made from `rest` alone. In the array, strings and numbers may mix:
// the last string names the curve, and the numbers become the values in their order.
Track readTrack(const Json& group, const char* key, double rest) {
    if (!group.HasMember(key))
        return Track(rest);
    std::string curve = "linear";
    std::vector<double> values;
    for (const Json& item : group[key].GetArray()) {
        if (item.IsString())
            curve = item.GetString();
        else
            values.push_back(item.GetDouble());
    }
    return Track(curve, std::move(values));
}

GroupMove readGroup(const char* name, const Json& group, int pictures) {
    // Without "in" a group is shown through the whole move: with 8 pictures that is 1 to 8, both
    // ends included.
    const bool always = !group.HasMember("in");
    return {.name = name,
            .first = always ? 1 : group["in"][0].GetInt(),
            .last = always ? pictures : group["in"][1].GetInt(),
            .phase = numberAt(group, "phase", 0),
            .x = readTrack(group, "x", 0),
            .y = readTrack(group, "y", 0),
            .r = readTrack(group, "r", 0),
            .s = readTrack(group, "s", 1),
            .sx = readTrack(group, "sx", 1),
            .sy = readTrack(group, "sy", 1),
            .a = readTrack(group, "a", 1)};
}

Move readMove(const Json& entry) {
    Move move{.pictures = entry["pictures"].GetInt(), .each = int(numberAt(entry, "each", 1))};
    for (const auto& group : entry["groups"].GetObject())
        move.groups.push_back(readGroup(group.name.GetString(), group.value, move.pictures));
    return move;
}

// Frame 0 of `potion` becomes `potion0001`.
std::string frameName(const std::string& sequence, int frame) {
    const std::string number = std::to_string(frame + 1);
    return sequence + std::string(FRAME_DIGITS - number.size(), '0') + number;
}

} // namespace

Art::Art(const Path& folder) : _folder(folder), _palette(readFile(folder / "palette.css")) {
    readJson(folder / "moves.json", [&](const Json& moves) {
        for (const auto& move : moves.GetObject())
            _moves.emplace(move.name.GetString(), readMove(move.value));
    });
}

std::vector<Texture> Art::textures() const {
    std::vector<Texture> textures;
    for (const Path& file : listFolder(_folder)) {
        if (!file.filename().string().starts_with("pictures-") || file.extension() != ".json")
            continue;
        readJson(file, [&](const Json& list) {
            for (const Json& entry : list.GetArray())
                addTextures(entry, textures);
        });
    }
    return textures;
}

void Art::addTextures(const Json& entry, std::vector<Texture>& textures) const {
    const Texture first{entry["name"].GetString(), textAt(entry, "atlas"), textAt(entry, "pack"), picture(entry),
                        entry.HasMember("panel")};
    const Move* move = first.picture.move;
    if (!move) {
        textures.push_back(first);
        return;
    }
    // With 3 pictures and `each` at 2 there are 6 frames, whose moments are 0, 0, 1, 1, 2, 2.
    // Frames of one moment differ in name only.
    for (int frame = 0; frame < move->pictures * move->each; ++frame) {
        Texture& texture = textures.emplace_back(first);
        texture.name = frameName(first.name, frame);
        texture.picture.moment = frame / move->each;
    }
}

Picture Art::picture(const Json& entry) const {
    const std::string move = textAt(entry, "moves");
    // Tested here so that the message can name the move, which at() below would not do.
    if (!move.empty() && !_moves.contains(move))
        throw std::runtime_error("there is no move " + move);
    return {.source = _folder / "svg" / entry["svg"].GetString(),
            .colour = textAt(entry, "class"),
            .part = textAt(entry, "part"),
            .view = textAt(entry, "view"),
            .width = entry["w"].GetInt(),
            .height = int(numberAt(entry, "h", 0)),
            .move = move.empty() ? nullptr : &_moves.at(move)};
}

} // namespace packer
