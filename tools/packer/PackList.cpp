/*
 * Expands the entries of the JSON inventory into a flat list of plans. An entry starts as a family
 * of one, and each variable of its pattern then replaces the family by a copy of every plan for
 * every value. A key read with [] has to be there, even if it is null, since RapidJSON's assertion
 * throws otherwise.
 */
#include "packer/PackList.h"

#include "packer/Json.h"

namespace packer {

namespace {

std::vector<std::string> valuesOf(const Json& variable) {
    std::vector<std::string> values;
    if (variable.HasMember("in")) {
        for (const Json& value : variable["in"].GetArray())
            values.emplace_back(value.GetString());
    } else {
        // Both ends count: from 1 to 3 gives "1", "2" and "3".
        for (int value = variable["from"].GetInt(); value <= variable["to"].GetInt(); ++value)
            values.push_back(std::to_string(value));
    }
    return values;
}

PackPlan filledIn(PackPlan plan, const std::string& place, const std::string& value) {
    const auto fill = [&](std::string& text) {
        // The search goes on behind the inserted value, so a value that contains the place itself
        // cannot make it endless.
        for (auto at = text.find(place); at != std::string::npos; at = text.find(place, at + value.size()))
            text.replace(at, place.size(), value);
    };
    fill(plan.name);
    fill(plan.file);
    for (std::string& atlas : plan.atlases)
        fill(atlas);
    return plan;
}

/// Levels load it, or else the start does, for them: then it has no layout.
bool isOfBoard(const Json& entry) {
    // Only the first moment in the list decides; with an empty list the pack is not of the board.
    const std::string_view moment = entry["load"].Empty() ? "" : entry["load"][0].GetString();
    return moment == "level" || (moment == "start" && entry["layouts"].Empty());
}

std::vector<PackPlan> familyOf(const Json& entry) {
    std::vector<PackPlan> family{{entry["name"].GetString(), textAt(entry, "file"), {}, isOfBoard(entry)}};
    for (const Json& atlas : entry["atlases"].GetArray())
        family.front().atlases.emplace_back(atlas.GetString());
    if (entry["pattern"].IsNull())
        return family;
    for (const auto& variable : entry["pattern"].GetObject()) {
        const std::string place = std::string("{") + variable.name.GetString() + "}";
        std::vector<PackPlan> members;
        // Variables multiply: with two values for the first and three for the second, one plan
        // becomes two, then six.
        for (const PackPlan& plan : family)
            for (const std::string& value : valuesOf(variable.value))
                members.push_back(filledIn(plan, place, value));
        family = std::move(members);
    }
    return family;
}

} // namespace

std::vector<PackPlan> readPackList(const Path& file) {
    std::vector<PackPlan> plans;
    readJson(file, [&](const Json& list) {
        for (const Json& entry : list["entries"].GetArray())
            for (PackPlan& plan : familyOf(entry))
                plans.push_back(std::move(plan));
    });
    return plans;
}

} // namespace packer
