/*
 * Reads the JSON lists anew at each call and keeps nothing but the path of the folder. An entry
 * with a pattern is spelt out into every name that its variables can form, and all these names
 * lead to the same entry.
 */
#include "Inventory.h"

#include "core/util/Texts.h"
#include "engine/formats/Json.h"

#include <filesystem>
#include <fstream>
#include <iterator>

namespace game {
namespace {

Value readJson(const std::filesystem::path& path) {
    std::ifstream file(path);
    // A file that cannot be opened reaches the parser as an empty text.
    return parseJson(std::string(std::istreambuf_iterator<char>(file), {}));
}

// Either the list under "in", or the whole numbers with both ends included: from 1 to 3 gives "1",
// "2" and "3", without leading zeros.
std::vector<std::string> valuesOf(const Value& variable) {
    std::vector<std::string> values;
    if (variable.has("in"))
        for (const Value& value : variable["in"].items())
            values.push_back(value.toText());
    else
        for (int number = variable["from"].toInt(); number <= variable["to"].toInt(); ++number)
            values.push_back(std::to_string(number));
    return values;
}

std::vector<std::string> namesOf(const Value& entry) {
    std::vector<std::string> names = {entry["name"].toText()};
    for (const Value::Entry& variable : entry["pattern"].entries())
        for (const std::string& name : std::exchange(names, {}))
            for (const std::string& value : valuesOf(variable.value))
                names.push_back(replaceAll(name, "{" + variable.key + "}", value));
    return names;
}

} // namespace

std::map<std::string, Value> Inventory::entries(const std::string& list) const {
    std::map<std::string, Value> entries;
    // When a name comes up twice, the later entry replaces the earlier one.
    for (const Value& entry : readJson(_folder + "/inventory/" + list + ".json")["entries"].items())
        for (const std::string& name : namesOf(entry))
            entries[name] = entry;
    return entries;
}

std::map<std::string, Value> Inventory::families() const {
    constexpr std::string_view PREFIX = "pictures-";
    std::map<std::string, Value> families;
    // The stem has neither folder nor extension, so pictures-hats.json gives the family "hats".
    for (const auto& file : std::filesystem::directory_iterator(_folder + "/art"))
        if (const std::string name = file.path().stem(); name.starts_with(PREFIX))
            families[name.substr(PREFIX.size())] = readJson(file.path());
    return families;
}

} // namespace game
