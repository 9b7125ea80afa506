#include "content/Inventory.h"

#include "engine/formats/Json.h"
#include "kit/Folders.h"

#include <fstream>
#include <regex>
#include <sstream>

namespace content {

using eng::Value;

namespace {

std::vector<std::string> valuesOf(const Value& variable) {
    std::vector<std::string> values;
    for (const Value& value : variable["in"].items())
        values.push_back(value.toText());
    for (int value = variable["from"].toInt(); variable.has("from") && value <= variable["to"].toInt(); ++value)
        values.push_back(std::to_string(value));
    return values;
}

std::string replaced(std::string text, const std::string& place, const std::string& value) {
    for (auto at = text.find(place); at != std::string::npos; at = text.find(place, at + value.size()))
        text.replace(at, place.size(), value);
    return text;
}

/// "Place{2..4}" stands for Place2, Place3 and Place4.
void addNames(const std::string& name, std::set<std::string>& names) {
    std::smatch range;
    if (!std::regex_search(name, range, std::regex(R"(\{(\d+)\.\.(\d+)\})"))) {
        names.insert(name);
        return;
    }
    for (int number = std::stoi(range[1]); number <= std::stoi(range[2]); ++number)
        names.insert(replaced(name, range[0], std::to_string(number)));
}

} // namespace

std::string readSource(const std::string& path) {
    std::ifstream file(kit::sourceFolder() + "/" + path, std::ios::binary);
    if (!file)
        throw std::runtime_error("cannot read " + path);
    std::ostringstream bytes;
    bytes << file.rdbuf();
    return bytes.str();
}

std::vector<Value> inventory(const std::string& kind) {
    std::vector<Value> entries;
    for (const Value& entry : eng::parseJson(readSource("content/inventory/" + kind + ".json"))["entries"].items())
        for (const Value& member : familyOf(entry))
            entries.push_back(member);
    return entries;
}

std::vector<Value> familyOf(const Value& entry) {
    std::vector<Value> family{entry};
    for (const auto& [name, variable] : entry["pattern"].entries()) {
        std::vector<Value> members;
        for (const Value& member : family)
            for (const std::string& value : valuesOf(variable))
                if (name != "o" || value != "H")
                    members.push_back(eng::parseJson(replaced(eng::writeJson(member), "{" + name + "}", value)));
        family = members;
    }
    return family;
}

bool neverShown(const Value& entry) {
    return entry["optional"].truthy() && entry["priority"].toInt() == 3;
}

std::set<std::string> knownGaps() {
    std::set<std::string> names;
    std::istringstream page(readSource("content/art/missing.md"));
    const std::regex quoted("`([^`]+)`");
    for (std::string line; std::getline(page, line);) {
        if (!line.starts_with('|'))
            continue;
        const std::string cell = line.substr(0, line.find('|', 1));
        for (std::sregex_iterator name(cell.begin(), cell.end(), quoted), end; name != end; ++name)
            addNames((*name)[1], names);
    }
    return names;
}

} // namespace content
