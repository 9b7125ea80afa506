#include "kit/Folders.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>

namespace {

namespace fs = std::filesystem;

/// A room may include itself and the rooms of lower floors.
const std::map<std::string, int> FLOORS = {
    {"engine", 0},   {"core", 1},       {"assets", 2},    {"state", 3},    {"ui", 4},      {"player", 5},
    {"rules", 6},    {"social", 7},     {"analytics", 8}, {"server", 9},   {"device", 10}, {"shell", 11},
    {"match3", 12},  {"widgets", 13},   {"level", 14},    {"maps", 14},    {"shop", 14},   {"mines", 14},
    {"friends", 14}, {"tutorials", 14}, {"offers", 14},   {"notices", 14}, {"app", 15}};

struct Include {
    fs::path file; ///< below src/
    std::string target;
    bool ours; ///< written in quotes
};

std::string roomOf(const fs::path& path) {
    return path.begin()->string();
}

std::vector<Include> allIncludes() {
    const fs::path root = kit::sourceFolder() + "/src";
    const std::string directive = "#include ";
    std::vector<Include> includes;
    for (const auto& entry : fs::recursive_directory_iterator(root)) {
        if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp")
            continue;
        std::ifstream source(entry.path());
        for (std::string line; std::getline(source, line);) {
            if (!line.starts_with(directive))
                continue;
            const size_t begin = directive.size() + 1;
            const std::string target = line.substr(begin, line.find_first_of("\">", begin) - begin);
            includes.push_back({entry.path().lexically_relative(root), target, line[begin - 1] == '"'});
        }
    }
    return includes;
}

TEST(Rooms, IncludeOnlyLowerRooms) {
    const std::vector<Include> includes = allIncludes();
    ASSERT_FALSE(includes.empty());
    for (const auto& [file, target, ours] : includes) {
        if (!ours)
            continue;
        const std::string from = roomOf(file);
        const std::string to = roomOf(target);
        ASSERT_TRUE(FLOORS.contains(from)) << file << " lies in no room";
        ASSERT_TRUE(FLOORS.contains(to)) << file << " must name " << target << " by its full path from src/";
        EXPECT_TRUE(from == to || FLOORS.at(to) < FLOORS.at(from)) << file << " includes " << target;
    }
}

TEST(Rooms, KeepLibrariesAndInternalsInsideTheEngine) {
    for (const Include& include : allIncludes()) {
        const bool library = !include.ours && include.target.find_first_of("./") != std::string::npos;
        const bool internal = include.ours && include.target.find("/detail/") != std::string::npos;
        const bool hidden =
            include.file.extension() == ".cpp" || include.file.string().find("/detail/") != std::string::npos;
        if (library || internal)
            EXPECT_TRUE(roomOf(include.file) == "engine" && hidden) << include.file << " includes " << include.target;
    }
}

} // namespace
